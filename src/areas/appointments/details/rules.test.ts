/*
 * Runs allowedActions against a fixed now, so the result does not depend on the day of the run.
 * The table gives for each appointment the actions of an administrator, an instructor and a
 * student, joined with commas, where an empty text means none. The second test varies the settings
 * of the school.
 */
import { expect, it } from 'vitest'
import type { AppointmentDetails } from '@/services/AppointmentsApi'
import type { UserType } from '@/services/UserApi'
import { allowedActions } from './rules'

const now = new Date('2026-03-27T10:00:00')
/**
 * One minute ago, one day ahead and two weeks ahead. A notice of two days binds students until 29
 * March 10:00, so soon falls within it and later does not.
 */
const [past, soon, later] = ['2026-03-27 09:59:00', '2026-03-28 10:00:00', '2026-04-10 10:00:00']
const school = { studentCanDeletePractice: true, nonDeletablePeriod: 2 as number | null }

type Fields = Partial<AppointmentDetails>
const students = [{ id: 1, name: 'Mila Meyer' }]
const lesson: Fields = { type: 'PRACTICE', status: 'ACCEPTED', students }
const slot: Fields = { type: 'PLACEHOLDER' }
const asked: Fields = { ...slot, isRequested: true, students }
const simulator: Fields = { type: 'SIMULATOR' }

type Case = [what: string, Fields, admin: string, teacher: string, student: string]

// A request that waits for an answer blocks removal, which is why an asked slot shows decline
// without delete, and nothing at all once it is past.
it.each<Case>([
  ['a lesson', lesson, 'archive', 'archive', 'archive'],
  ['a lesson within the notice', { ...lesson, start: soon }, 'archive', 'archive', ''],
  ['a past lesson', { ...lesson, start: past }, 'archive', '', ''],
  ['a missed lesson', { ...lesson, status: 'MISSED' }, 'archive', '', ''],
  ['a refunded lesson', { ...lesson, status: 'MISSED_REFUNDED' }, 'archive', '', ''],
  ['a request for a lesson', { ...lesson, status: 'REQUESTED' }, '', '', ''],
  ['a free slot', slot, 'delete', 'delete', 'book'],
  ['a past slot', { ...slot, start: past }, 'delete', '', ''],
  ['a slot that others ask for', asked, 'decline', 'decline', 'book'],
  ['a slot that the student asks for', { ...asked, isSubscribed: true }, 'decline', 'decline', 'abandon'],
  ['a past slot with a request', { ...asked, start: past }, '', '', ''],
  ['an off-time', { type: 'OFFTIME' }, 'delete', 'delete', ''],
  ['theory', { type: 'THEORY', students }, 'archive', 'archive', ''],
  ['a free simulator', simulator, 'archive', 'archive', ''],
  ['a booked simulator', { ...simulator, students }, '', 'archive', ''],
])('%s lets administrators, instructors and students do what they may', (_, fields, ...expected) => {
  // The fields come last, so a row can replace the start, which otherwise lies beyond the notice.
  const appointment = { id: 9, start: later, duration: 45, ...fields } as AppointmentDetails
  const allowedTo = (userType: UserType) => allowedActions(appointment, { userType, school, now }).join()
  expect((['school-administrator', 'teacher', 'student'] as const).map(allowedTo)).toEqual(expected)
  // Parents get no action in any row.
  expect(allowedTo('elter')).toBe('')
})

it('the school decides whether and until when students give up a lesson', () => {
  const allowed = (start: string, rules: Partial<typeof school>) => {
    const appointment = { ...lesson, id: 9, start, duration: 45 } as AppointmentDetails
    return allowedActions(appointment, { userType: 'student', school: { ...school, ...rules }, now })
  }
  // null counts as no days of notice: tomorrow is allowed, a minute ago still is not.
  expect(allowed(soon, { nonDeletablePeriod: null })).toEqual(['archive'])
  expect(allowed(past, { nonDeletablePeriod: null })).toEqual([])
  expect(allowed(later, { studentCanDeletePractice: false })).toEqual([])
})
