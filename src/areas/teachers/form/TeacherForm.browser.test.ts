import { beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { TeacherEntity } from '@/entities/TeacherEntity'
import { t } from '@/locales/I18n'
import { TeachersApi, type TeacherRecord } from '@/services/TeachersApi'
import type { UserRecord } from '@/services/UserApi'
import { useAuthStore } from '@/stores/auth'
import TeacherForm from './TeacherForm.vue'

const answer = (data: unknown) => ({ data, status: 200, headers: {} }) as never

const teacher: TeacherRecord = {
  id: 7,
  userId: 70,
  fullName: 'Ada Koch',
  firstName: 'Ada',
  lastName: 'Koch',
  email: 'ada@example.com',
  active: true,
  color: '#00838F',
  licensesIds: [1, 3],
  vehiclesIds: [4, 5],
  lessonDuration: 45,
  onlyPlaceholdersBooking: true,
  showStudentsAllTeachersEvents: true,
  automaticPlaceholder: true,
}

const choices = { offices: [], licenses: {}, vehicles: {} }

beforeEach(() => {
  useAuthStore().authUser = { id: 1, type: 'school-administrator' } as UserRecord
})

test('a new instructor is sent with what was filled in, and without the switches that are off', async () => {
  const create = vi.spyOn(TeachersApi, 'create').mockResolvedValue(answer(teacher))
  await render(TeacherForm, { props: { choices } })
  await page.getByLabelText(t('form.email')).fill('ada@example.com')
  await page.getByLabelText(t('form.first_name')).fill('Ada')
  await page.getByRole('button', { name: t('btn.save') }).click()
  await expect.poll(() => create.mock.calls.length).toBe(1)
  expect([...create.mock.calls[0]![0]].sort()).toEqual([
    ['active', 'true'],
    ['color', '#EEEEEE'],
    ['email', 'ada@example.com'],
    ['firstName', 'Ada'],
    ['lessonDuration', '30'],
  ])
  await expect.poll(() => TeacherEntity.find(7)?.fullName).toBe('Ada Koch')
})

test('an edited one keeps the vehicles that the form does not show, and what others changed meanwhile', async () => {
  vi.spyOn(TeachersApi, 'loadItem').mockResolvedValue(answer({ ...teacher, lessonDuration: 60 }))
  const update = vi.spyOn(TeachersApi, 'update').mockResolvedValue(answer(teacher))
  await render(TeacherForm, { props: { choices, teacher } })
  await page.getByLabelText(t('form.active')).click()
  await page.getByRole('tab', { name: t('label.appointments_settings') }).click()
  await page.getByLabelText(t('settings.teacher.only_placeholders')).click()
  await page.getByRole('button', { name: t('btn.save') }).click()
  await expect.poll(() => update.mock.calls.length).toBe(1)
  expect([...update.mock.calls[0]![1]].sort()).toEqual([
    ['_method', 'PUT'],
    ['automaticPlaceholder', 'true'],
    ['color', '#00838F'],
    ['email', 'ada@example.com'],
    ['firstName', 'Ada'],
    ['lastName', 'Koch'],
    ['lessonDuration', '60'],
    ['licensesIds[]', '1'],
    ['licensesIds[]', '3'],
    ['user_id', '70'],
    ['vehiclesIds[]', '4'],
    ['vehiclesIds[]', '5'],
  ])
})
