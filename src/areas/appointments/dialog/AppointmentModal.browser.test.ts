/*
 * Opens the appointment dialog in a browser on the real appointments store, with API calls mocked
 * where a test needs their answer. One group checks for each type that merely opening a dialog
 * leaves the payload alone; the others work on duration, notes, vehicle or student and look at the
 * screen and the store. openPractice stores a practice lesson for a teacher and opens it. The
 * order matters: account and entities are in place before showAppointmentModal, and that comes
 * before the render.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { config, render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { createMemoryHistory, createRouter } from 'vue-router'
import {
  AppointmentEntity,
  EventType,
  LessonType,
  License,
  StudentEntity,
  TeacherEntity,
  VehicleEntity,
} from '@/entities'
import type { AppointmentType } from '@/entities/AppointmentEntity'
import { deleteAllEntities } from '@/entities/core'
import type { UserRecord } from '@/services/UserApi'
import { t, tCount } from '@/locales/I18n'
import { AppointmentsApi } from '@/services/AppointmentsApi'
import { StudentsApi } from '@/services/StudentsApi'
import { VehiclesApi } from '@/services/VehiclesApi'
import { AppointmentPayloadFields } from '@/stores/appointmentPayload'
import { useAppointmentsStore } from '@/stores/appointments'
import { useAuthStore } from '@/stores/auth'
import AppointmentModal from './AppointmentModal.vue'
import StudentAppointmentModal from './StudentAppointmentModal.vue'

/**
 * Taken from the payload table, so a type added there is tested here without further change.
 */
const types = Object.keys(AppointmentPayloadFields) as AppointmentType[]

/** All that an appointment can hold, none of it what a form would choose by itself. */
const full = {
  start: '2030-03-05 10:10:00',
  duration: 50,
  teacherId: 2,
  studentsIds: [2],
  licenseId: 2,
  lessonTypeId: 2,
  isManualLesson: true,
  allowedLicenses: [2],
  notificationLicenses: [1],
  hasMultipleRequestsAllowed: true,
  primaryVehicleId: 7,
  secondaryVehicleId: 8,
  roomSize: 12,
  theoryTopicId: 3,
  simulatorName: 'Simulator 2',
  officeId: 2,
  specialName: 'Anmeldung',
  specialType: 'OFFICE' as const,
  isWorkTime: true,
  meetingPlace: 'Am Hafen',
  notes: 'Pünktlich',
}
/**
 * Leaves all but the time open, so a default that the form writes by itself would show.
 */
const bare = { start: '2030-03-05 10:10:00', duration: 50 }

beforeEach(() => {
  deleteAllEntities()
  config.global.plugins.push(
    createRouter({
      history: createMemoryHistory(),
      routes: [{ path: '/', component: { render: () => null } }],
    }),
  )
  vi.spyOn(StudentsApi, 'studentProgress').mockResolvedValue(false)
  EventType.create(types.map((id) => ({ id, bodyColor: '#00695C' })))
  License.create([1, 2].map((id) => ({ id, forPractice: true, forTheory: true, forSimulation: id === 1 })))
  // Two lesson types for each type of appointment: the first gets the ids 1 and 2, the next 3 and
  // 4. The lessonTypeId 2 of a full record thus belongs to the first type alone.
  LessonType.create(
    types.flatMap((eventTypeId, index) => [
      { id: index * 2 + 1, eventTypeId, order: index * 2 },
      { id: index * 2 + 2, eventTypeId, order: index * 2 + 1 },
    ]),
  )
  // Teacher 2 and student 2, whom a full record names, are inactive and hold licence 1, not the
  // licence 2 of the record. A form that tidied up such values on opening would change what is
  // stored.
  TeacherEntity.create([1, 2].map((id) => ({ id, lessonDuration: 45, licensesIds: [1], active: id === 1 })))
  StudentEntity.create([1, 2].map((id) => ({ id, licensesIds: [1], teachersIds: [1], active: id === 1 })))
})

it.each(
  types.flatMap((type) => [
    ...['school-administrator', 'teacher'].map((user) => ({ type, user, what: 'a bare', record: bare })),
    ...['school-administrator', 'teacher', 'student'].map((user) => ({
      type,
      user,
      what: 'a full',
      record: full,
    })),
  ]),
)('$what $type that $user only looks at stays as it is stored', async ({ type, user, record }) => {
  useAuthStore().$patch({ authUser: { id: 2, type: user } as unknown as UserRecord })
  AppointmentEntity.insert({ ...record, id: 9, type })
  const store = useAppointmentsStore()
  store.showAppointmentModal(AppointmentEntity.find(9)!)
  // Read before the render, or a change made on mounting would be on both sides of the comparison.
  const stored = store.payload('update')
  await render(user === 'student' ? StudentAppointmentModal : AppointmentModal)
  await expect.element(page.getByRole('dialog')).toBeVisible()
  expect(store.payload('update')).toEqual(stored)
})

/**
 * Stores lesson 9 with the given start, opens it, and returns a finder that takes the key of a
 * button text. The tests with btn.missed pass a start in January 2026, the others one in 2030.
 */
async function openPractice(start: string) {
  useAuthStore().$patch({ authUser: { id: 2, type: 'teacher' } as unknown as UserRecord })
  // The lessonTypeId of the full record may belong to another type, so one for practice is looked
  // up.
  const lessonTypeId = LessonType.query().where('eventTypeId', 'PRACTICE').first()!.id
  LessonType.update(lessonTypeId, { canBeMissed: true })
  AppointmentEntity.insert({ ...full, id: 9, type: 'PRACTICE', status: 'ACCEPTED', start, lessonTypeId })
  useAppointmentsStore().showAppointmentModal(AppointmentEntity.find(9)!)
  await render(AppointmentModal)
  return (name: string) => page.getByRole('button', { name: t(name), exact: true })
}

it('a lesson of no minutes is not saved', async () => {
  // The question serves as a probe: it must not come for 0 minutes, and must come once for 45.
  const question = vi.spyOn(window, 'confirm').mockReturnValue(false)
  const button = await openPractice('2030-03-05 10:10:00')
  const duration = page.getByLabelText(t('form.duration'), { exact: true })
  await duration.fill('0')
  await button('btn.update').click()
  await expect.element(duration).toHaveFocus()
  await expect.element(duration).toBeInvalid()
  expect(question).not.toHaveBeenCalled()
  await duration.fill('45')
  await button('btn.update').click()
  await expect.poll(() => question.mock.calls.length).toBe(1)
})

it('the first digit of a duration can be corrected', async () => {
  await openPractice('2030-03-05 10:10:00')
  const duration = page.getByLabelText(t('form.duration'), { exact: true })
  await duration.click()
  // Deletes the 5 of 50. The caret has to stay before the 0 that remains, or the 6 would give 06
  // and not 60.
  await userEvent.keyboard('{Home}{Delete}')
  await expect.element(duration).toHaveValue('0')
  await userEvent.keyboard('6')
  await expect.element(duration).toHaveValue('60')
  expect(useAppointmentsStore().currentAppointment.duration).toBe(60)
})

it('saving sends what the user has written, and else what others have made of the lesson', async () => {
  vi.spyOn(window, 'confirm').mockReturnValue(true)
  // The answer brings the old notes, which must not overwrite the ones just written.
  vi.spyOn(AppointmentsApi, 'set_missed_status').mockResolvedValue({
    status: 200,
    headers: {},
    data: { id: 9, status: 'MISSED', notes: full.notes },
  })
  const button = await openPractice('2026-01-13 10:00:00')
  const notes = page.getByLabelText(t('form.text'), { exact: true })
  await notes.fill('Nicht erschienen')
  // Somebody else moves the lesson while the dialog is open. The start, which the user has not
  // touched, follows: 14:00 plus 50 minutes is 14:50.
  AppointmentEntity.update(9, { start: '2026-01-13 14:00:00' })
  await expect.element(page.getByText('14:00 - 14:50')).toBeVisible()
  await button('btn.missed').click()
  await expect.element(button('btn.missed')).not.toBeInTheDocument()
  await expect.element(notes).toHaveValue('Nicht erschienen')
  expect(useAppointmentsStore().payload('update')).toMatchObject({
    start: '2026-01-13 14:00:00',
    notes: 'Nicht erschienen',
  })
})

it('a vehicle can be chosen also when nobody knows which are free', async () => {
  // With false there is no word on which vehicles are free, and the choice has to come from the
  // stored ones.
  vi.spyOn(VehiclesApi, 'getVehiclesWithStatus').mockResolvedValue(false)
  VehicleEntity.create([
    { id: 7, name: 'Golf' },
    { id: 9, name: 'Polo' },
    { id: 10, name: 'Käfer', deletedAt: '2026-01-01' },
  ])
  await openPractice('2030-03-05 10:10:00')
  await page.getByLabelText(t('form.primary_vehicle'), { exact: true }).click()
  await expect.element(page.getByRole('option', { name: 'Polo' })).toBeVisible()
  // Golf and Polo; Käfer carries a deletedAt and is not offered.
  expect(page.getByRole('option').elements()).toHaveLength(2)
})

it('a lesson is not told missed while it is being archived', async () => {
  vi.spyOn(window, 'confirm').mockReturnValue(true)
  // A promise that never settles keeps the archiving under way while the other button is checked.
  const archive = vi.spyOn(AppointmentsApi, 'delete').mockReturnValue(new Promise(() => {}))
  const button = await openPractice('2026-01-13 10:00:00')
  await button('btn.archive').click()
  await expect.poll(() => archive.mock.calls.length).toBe(1)
  await expect.element(button('btn.missed')).toBeDisabled()
})

it.each(['{Enter}', '{Tab}'])(
  'a student is found by name and %s, and why a lesson is barred is said',
  async (key) => {
    useAuthStore().$patch({ authUser: { id: 1, type: 'teacher' } as unknown as UserRecord })
    const student = { licensesIds: [1], teachersIds: [1], active: true, educationStatus: 'learning' }
    StudentEntity.create([
      { ...student, id: 1, fullName: 'Mia Neumann' },
      { ...student, id: 2, fullName: 'Anna Klein', quorvia: true, priceCategoryId: 1 },
      { ...student, id: 3, fullName: 'Ida Weiß', educationStatus: 'registered' },
    ])
    LessonType.create([{ id: 1, eventTypeId: 'PRACTICE', group: 'normal', payable: 'payable' }])
    useAppointmentsStore().showAppointmentModal({ ...bare, type: 'PRACTICE' })
    await render(AppointmentModal)
    const field = page.getByRole('combobox', { name: tCount('label.student_plurable', 1) })
    // The reminder belongs to Ida, the one whose educationStatus is registered and not learning.
    await field.fill('ida')
    await expect.element(page.getByText(t('messages.reminder_to_set_education'))).toBeVisible()
    await field.fill('kl')
    await expect.element(page.getByRole('option', { name: 'Anna Klein' })).toBeVisible()
    // Either key takes the option found, so the store holds id 2 and the field the full name, not
    // the typed kl.
    await userEvent.keyboard(key)
    await expect.element(field).toHaveValue('Anna Klein')
    expect(useAppointmentsStore().currentAppointment.studentsIds).toEqual([2])
    // Anna has price category 1, for which the test stores no price, while the lesson type is
    // payable.
    await expect.element(page.getByText(t('label.missing_prices'))).toBeVisible()
  },
)
