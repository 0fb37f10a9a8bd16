/*
 * Mounts the forms for confirming and requesting an appointment, and the facts about one, in a
 * browser with mocked services. Most tests render a form, act as the user would, and compare the
 * calls that reach the service with the expected body. The stores are emptied and filled again
 * before each test, with a student signed in, three licences and one teacher; a test that needs
 * another account or setting changes that before it renders. The ids in the bodies can be traced
 * to these records.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { holdsChanges } from '@/composables/work'
import { License, TeacherEntity } from '@/entities'
import { deleteAllEntities } from '@/entities/core'
import { ServiceError } from '@/services/answers'
import { AppointmentsApi, type AppointmentDetails } from '@/services/AppointmentsApi'
import { CalendarApi } from '@/services/CalendarApi'
import { EventsApi } from '@/services/EventsApi'
import { LicensesApi } from '@/services/LicensesApi'
import type { UserRecord } from '@/services/UserApi'
import { useAuthStore } from '@/stores/auth'
import { SchoolDataLoader } from '@/stores/SchoolDataLoader'
import AppointmentFacts from './AppointmentFacts.vue'
import AppointmentConfirmForm from './AppointmentConfirmForm.vue'
import AppointmentRequestForm from './AppointmentRequestForm.vue'

/**
 * Shaped like a successful answer of the services; the type never lets it stand in for the result
 * of any of them.
 */
const answer = (data: unknown) => ({ data, status: 200, headers: {} }) as never
/**
 * The ids follow the position: A is 1, B is 2 and B197 is 3.
 */
const licenses = ['A', 'B', 'B197'].map((name, index) => ({ id: index + 1, name }))
const slot: AppointmentDetails = {
  id: 9,
  type: 'PLACEHOLDER',
  start: '2030-03-05 10:00:00',
  duration: 45,
  teacherId: 2,
  cost: 0,
  refundedAmount: '0',
  notes: 'Pünktlich',
}
/**
 * Names its lesson type by lessonType, which the form has to turn into id 2 of the types loaded
 * below.
 */
const lesson: AppointmentDetails = {
  ...slot,
  type: 'PRACTICE',
  status: 'REQUESTED',
  isManualLesson: true,
  lessonType: 'lesson_type.night',
  primaryVehicleId: 7,
  secondaryVehicleId: 8,
}
const student = { id: 5, name: 'Mila Meyer', licensesIds: [2, 3], chosenLicense: 'B197' }

beforeEach(() => {
  deleteAllEntities()
  useAuthStore().$patch({
    authUser: { id: 5, type: 'student', licensesIds: [1, 2] } as unknown as UserRecord,
  })
  License.create(licenses)
  TeacherEntity.create([{ id: 2, licensesIds: [1, 2, 3], active: true }])
  vi.spyOn(SchoolDataLoader, 'load').mockResolvedValue(undefined as never)
  vi.spyOn(LicensesApi, 'load').mockResolvedValue(answer(licenses))
  // Not listed by order: night, with order 2, stands before normal, with order 1, and a theory
  // type leads with 0.
  vi.spyOn(EventsApi, 'lessonTypes').mockResolvedValue(
    answer([
      { id: 1, name: 'lesson_type.theory_lesson', eventTypeId: 'THEORY', order: 0 },
      { id: 2, name: 'lesson_type.night', eventTypeId: 'PRACTICE', order: 2 },
      { id: 3, name: 'lesson_type.normal', eventTypeId: 'PRACTICE', order: 1 },
    ]),
  )
})

const button = (name: string) => page.getByRole('button', { name, exact: true })
const licence = page.getByRole('combobox', { name: 'Category' })

it('confirms a request with what the student asked for, and shows at its field what is refused', async () => {
  const confirm = vi.spyOn(AppointmentsApi, 'confirm_practice_request')
  // A refusal may name the licence as license or as licenseId; the text must be shown in both
  // cases.
  confirm.mockRejectedValueOnce(new ServiceError(422, { errors: { license: ['Not taught here'] } }))
  confirm.mockRejectedValueOnce(new ServiceError(422, { errors: { licenseId: ['Not yet'] } }))
  confirm.mockRejectedValueOnce(new ServiceError(422, { errors: { lessonTypeId: ['No price'] } }))
  confirm.mockResolvedValue(answer({}))
  const reload = vi.fn(async () => true)
  await render(AppointmentConfirmForm, { props: { appointment: lesson, student, reload } })
  await expect.element(licence).toHaveValue('B197')
  for (const text of ['Not taught here', 'Not yet', 'No price']) {
    await button('Confirm').click()
    await expect.element(page.getByText(text)).toBeVisible()
  }
  // The box for the manual gearbox goes with the licence, and what stood in it too.
  ;(licence.element() as HTMLElement).focus()
  // The arrow key opens the list of licences, so that the option B can be clicked.
  await userEvent.keyboard('{ArrowDown}')
  await page.getByRole('option', { name: 'B', exact: true }).click()
  await button('Confirm').click()
  const body = { studentsIds: [5], lessonTypeId: 2, primaryVehicleId: 7, secondaryVehicleId: 8 }
  // The three refused attempts send the same body: the student has chosen B197, whose id is 3.
  const asked = [9, expect.objectContaining({ ...body, licenseId: 3, isManualLesson: true })]
  await expect
    .poll(() => confirm.mock.calls)
    .toEqual([
      asked,
      asked,
      asked,
      [9, expect.objectContaining({ ...body, licenseId: 2, isManualLesson: false, notes: 'Pünktlich' })],
    ])
  // A refusal must not reload: four attempts, one call.
  expect(reload).toHaveBeenCalledOnce()
})

it('offers for a slot the first practice lesson, and meets the student at the place of the request', async () => {
  // Two students ask for the slot. The entry with id 5 belongs to the one being confirmed, so Am
  // Hafen wins over Am Markt, and also over Am Bahnhof of the slot itself.
  const requests = [
    { id: 4, meetingPlace: 'Am Markt' },
    { id: 5, meetingPlace: 'Am Hafen' },
  ]
  vi.spyOn(CalendarApi, 'get').mockResolvedValue(answer({ id: 9, studentsIds: requests }))
  const confirm = vi.spyOn(AppointmentsApi, 'confirm_placeholder_request').mockResolvedValue(answer({}))
  const appointment = { ...slot, meetingPlace: 'Am Bahnhof' }
  await render(AppointmentConfirmForm, { props: { appointment, student, reload: async () => true } })
  // Among the practice types normal has the lowest order, so its id 3 is sent below.
  await expect.element(page.getByRole('combobox', { name: 'Lesson type' })).toHaveValue('Normal')
  // What the form fills in by itself does not count as a change by the user.
  expect(holdsChanges()).toBe(false)
  await button('Confirm').click()
  const lesson = { studentsIds: [5], lessonTypeId: 3, meetingPlace: 'Am Hafen' }
  await expect.poll(() => confirm.mock.calls).toEqual([[9, expect.objectContaining(lesson)]])
})

// The student holds A and B, so without a limit the first, id 1, is asked for, while a slot for B
// gives 2. Bodies are compared whole: a lesson type or gearbox must not be sent unless the teacher
// lets students create lessons.
it.each([
  ['the licence alone', false, { allowedLicenses: null }, { licenseId: 1 }],
  ['a licence that the slot is for', false, { allowedLicenses: ['B'] }, { licenseId: 2 }],
  [
    'the place of the slot too',
    false,
    { meetingPlace: 'Am Hafen' },
    { licenseId: 1, meetingPlace: 'Am Hafen' },
  ],
  [
    'the whole lesson',
    true,
    { meetingPlace: 'Am Hafen' },
    { licenseId: 1, lessonTypeId: null, meetingPlace: 'Am Hafen', isManualLesson: false },
  ],
])('a student asks with %s', async (_, studentCanCreatePractice, fields, body) => {
  TeacherEntity.update(2, { studentCanCreatePractice })
  // Cleared so that calls of an earlier row cannot count.
  const ask = vi.spyOn(AppointmentsApi, 'make_placeholder_request').mockClear().mockResolvedValue(answer({}))
  await render(AppointmentRequestForm, {
    props: { appointment: { ...slot, ...fields }, reload: async () => true },
  })
  await expect.element(licence).not.toHaveValue('')
  expect(holdsChanges()).toBe(false)
  await button('Request').click()
  await expect.poll(() => ask.mock.calls).toEqual([[9, body]])
})

it('can still be used when the licences could not be loaded', async () => {
  vi.spyOn(LicensesApi, 'load').mockRejectedValue(new ServiceError(403, { message: 'Not now' }))
  await render(AppointmentRequestForm, { props: { appointment: slot, reload: async () => true } })
  await expect.element(button('Request')).toBeEnabled()
})

it('says of an empty theory lesson that nobody comes, not how many could', async () => {
  useAuthStore().$patch({ authUser: { id: 1, type: 'school-administrator' } as unknown as UserRecord })
  // Nobody is entered and there is room for 20, which reads 0/20.
  const theory: AppointmentDetails = { ...slot, type: 'THEORY', students: [], roomSize: 20 }
  await render(AppointmentFacts, {
    props: { appointment: theory, reload: async () => true, declined: vi.fn() },
    global: { stubs: ['router-link'] },
  })
  await expect.element(page.getByText('0/20')).toBeVisible()
})
