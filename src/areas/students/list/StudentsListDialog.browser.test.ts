import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { createMemoryHistory, createRouter } from 'vue-router'
import { StudentEntity } from '@/entities/StudentEntity'
import { t } from '@/locales/I18n'
import { StudentsApi, type StudentRecord } from '@/services/StudentsApi'
import StudentsLabel from './StudentsLabel.vue'

test('students that could not be loaded are not told as none, and only the missing ones are asked for', async () => {
  StudentEntity.create({ id: 1, fullName: 'Ada' })
  const send = vi.spyOn(StudentsApi, 'load').mockResolvedValueOnce(false)
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [{ path: '/students/:id?', name: 'students.student', component: {} }],
  })
  await router.push('/students')
  await render(StudentsLabel, { props: { studentsIds: [1, 2] }, global: { plugins: [router] } })
  await page.getByRole('button').click()
  await expect.element(page.getByRole('link', { name: 'Ada' })).toBeVisible()
  await expect.element(page.getByText(t('messages.loading_failed'))).toBeVisible()

  const data = [{ id: 2, fullName: 'Ben' }] as StudentRecord[]
  send.mockResolvedValueOnce({ status: 200, headers: {}, data } as never)
  await page.getByRole('button', { name: t('btn.try_again') }).click()
  await expect.element(page.getByRole('link', { name: 'Ben' })).toBeVisible()
  expect(send.mock.calls).toEqual(Array(2).fill([{ studentsIds: [2] }]))
  await expect.element(page.getByText(t('messages.loading_failed'))).not.toBeInTheDocument()
})
