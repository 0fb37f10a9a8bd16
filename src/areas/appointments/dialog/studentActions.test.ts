/*
 * Checks which buttons studentActions offers for different appointments, when they are locked, and
 * which instructors ownTeachers lists. Before each test the clock is fixed, the stores and
 * entities are made anew, and a student with three instructors is signed in. The appointments are
 * opened through the store, because the code under test reads them from there and takes no
 * appointment as an argument.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { StudentEntity, TeacherEntity } from '@/entities'
import { deleteAllEntities } from '@/entities/core'
import type { UserRecord } from '@/services/UserApi'
import { useAppointmentsStore, type AppointmentForm } from '@/stores/appointments'
import { useAuthStore } from '@/stores/auth'
import { useSchoolStore } from '@/stores/school'
import { ownTeachers } from './rules/student'
import { studentActions } from './studentActions'

const [me, other] = [1, 2]
/**
 * The three differ in how they can be booked: the first lets students create lessons, the second
 * lacks that flag, and the third takes bookings by placeholder only. The tests on locking and on
 * the choice of instructors depend on this.
 */
const [direct, asked, slotsOnly] = [11, 12, 13]

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-03-27T10:00:00') })
  setActivePinia(createPinia())
  deleteAllEntities()
  const authUser = { id: me, type: 'student', teachersIds: [direct, asked, slotsOnly] }
  useAuthStore().$patch({ authUser: authUser as unknown as UserRecord })
  // The period counts in days of the calendar clock. From 10:00 on the 27th, a lesson at 10:01 on
  // the 29th can be deleted, although only 47 hours and a minute remain where the clocks go
  // forward in between.
  useSchoolStore().set({ studentCanDeletePractice: true, nonDeletablePeriod: 2 })
  StudentEntity.create([{ id: me }])
  TeacherEntity.create([
    { id: direct, active: true, studentCanCreatePractice: true },
    { id: asked, active: true },
    { id: slotsOnly, active: true, onlyPlaceholdersBooking: true },
  ])
})

/**
 * Unless the form says otherwise, the appointment is stored (id 9) and two weeks ahead, so that
 * neither the past nor the notice period gets in the way.
 */
function show(form: Partial<AppointmentForm>) {
  const appointments = useAppointmentsStore()
  appointments.showAppointmentModal({ id: 9, start: '2026-04-10 10:00:00', ...form })
  return studentActions()
}
const labels = (form: Partial<AppointmentForm>) => show(form).map(({ label }) => label.replace('btn.', ''))

const lesson: Partial<AppointmentForm> = { type: 'PRACTICE', status: 'ACCEPTED', studentsIds: [me] }
const theory = { type: 'THEORY', group: 'lesson' } as const

it.each<[string, Partial<AppointmentForm>, string[]]>([
  ['a new lesson', { id: null, type: 'PRACTICE' }, ['create']],
  ['the own lesson', lesson, ['delete']],
  ["somebody else's lesson", { ...lesson, studentsIds: [other] }, []],
  ['a lesson that was asked for', { ...lesson, status: 'REQUESTED' }, ['decline']],
  ['a lesson that has begun', { ...lesson, start: '2026-03-27 09:59:00' }, []],
  // The clocks change in between, and the notice is still two days.
  ['a lesson in two days and a minute', { ...lesson, start: '2026-03-29 10:01:00' }, ['delete']],
  ['a lesson a minute short of two days', { ...lesson, start: '2026-03-29 09:59:00' }, []],
  ['a slot', { type: 'PLACEHOLDER' }, ['book_placeholder']],
  ['a slot that was asked for', { type: 'PLACEHOLDER', isRequested: true }, ['abandon_placeholder']],
  ['theory', theory, ['attend_theory_lesson']],
  ['theory that is attended', { ...theory, isSubscribed: true }, ['abandon_theory_lesson']],
  ['a theory exam', { type: 'THEORY', group: 'exam', isSubscribed: true }, []],
  ['a free simulator', { type: 'SIMULATOR' }, ['book_simulation']],
  ['a booked simulator', { type: 'SIMULATOR', isSubscribed: true }, ['cancel_simulation']],
  ['one tomorrow', { type: 'SIMULATOR', isSubscribed: true, start: '2026-03-28 10:00:00' }, []],
])('with %s, students can do this: %3$j', (_, form, expected) => {
  // The comparison is exact, so an additional button or another order fails too.
  expect(labels(form)).toEqual(expected)
})

it('the school decides whether and until when lessons can be deleted, and parents do nothing', () => {
  // One minute ahead is well within the notice of two days, so it is the missing period alone that
  // allows the deletion below.
  const soon = { ...lesson, start: '2026-03-27 10:01:00' }
  useSchoolStore().set({ nonDeletablePeriod: null })
  expect(labels(soon)).toEqual(['delete'])
  useSchoolStore().set({ studentCanDeletePractice: false })
  expect(labels(soon)).toEqual([])
  // The patch merges into the signed-in user, so the id stays and just the type changes.
  useAuthStore().$patch({ authUser: { type: 'elter' }, parentSelectedStudentId: me })
  // A student would get "decline" for this request, as the table above shows.
  expect(labels({ ...lesson, status: 'REQUESTED' })).toEqual([])
})

it.each([
  ['PRACTICE', direct, true],
  ['PRACTICE', asked, false],
  ['PLACEHOLDER', direct, true],
  ['SIMULATOR', null, true],
] as const)(
  'who pays online and has no price list: %s with %s is locked: %s',
  (type, teacherId, isLocked) => {
    StudentEntity.update(me, { quorvia: true, priceCategoryId: null })
    // A lesson needs id null, since only "create" is locked for want of a price; the other two
    // types are booked from a stored appointment. Each row yields a single action.
    const [action] = show({ id: type === 'PRACTICE' ? null : 9, type, teacherId })
    expect(Boolean(action!.disabled)).toBe(isLocked)
  },
)

it('offers the instructors who take lessons, and names the one of a stored lesson', () => {
  const ids = (form: Partial<AppointmentForm>) => {
    show(form)
    return ownTeachers(useAppointmentsStore().currentAppointment).map(({ id }) => id)
  }
  // The third instructor is missing here because of onlyPlaceholdersBooking.
  expect(ids({ id: null })).toEqual([direct, asked])
  // Now two things speak against this instructor, yet the stored lesson must still be able to name
  // them.
  TeacherEntity.update(slotsOnly, { active: false })
  expect(ids({ teacherId: slotsOnly })).toEqual([direct, asked, slotsOnly])
})
