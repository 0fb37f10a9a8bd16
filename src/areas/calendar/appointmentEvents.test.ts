import { addDays, addWeeks } from 'date-fns'
import { beforeEach, expect, test } from 'vitest'
import { TeacherEntity } from '@/entities'
import { dateTimeOf } from '@/helpers/days'
import type { AppointmentEvent, BroadcastAppointment } from '@/realtime/events'
import { outcomeOf, type Viewer } from './appointmentEvents'

const viewers: Record<string, Viewer> = {
  administrator: { type: 'school-administrator', id: 1 },
  teacher: { type: 'teacher', id: 5 },
  colleague: { type: 'teacher', id: 6 },
  student: { type: 'student', id: 7, teachersIds: [5], licensesIds: [1] },
  parent: { type: 'elter', id: 7, teachersIds: [5], licensesIds: [1] },
}

type Fields = Partial<BroadcastAppointment>

const soon = dateTimeOf(addDays(new Date(), 3))
const late = dateTimeOf(addWeeks(new Date(), 3))
const slot: Fields = { type: 'PLACEHOLDER', teacherId: 5, start: soon, allowedLicenses: [1] }
const theory: Fields = {
  type: 'THEORY',
  group: 'lesson',
  teacherId: 5,
  roomSize: 2,
  studentsCount: 1,
  allowedLicenses: [1],
}
const exam: Fields = { type: 'THEORY', group: 'exam', teacherId: 5 }
const lesson: Fields = { type: 'PRACTICE', teacherId: 5, studentsIds: [8] }
const [mine, other] = [[{ id: 7 }], [{ id: 8 }]]

beforeEach(() => void TeacherEntity.create({ id: 5, bookingLimitMax: 2 }))

type Expected = 'shown' | 'gone' | 'unchanged' | object

test.each<[AppointmentEvent, string, object, Expected]>([
  ['AppointmentUpdated', 'administrator', lesson, 'shown'],
  ['AppointmentUpdated', 'teacher', lesson, 'shown'],
  ['AppointmentUpdated', 'colleague', lesson, 'gone'],
  ['AppointmentDeleted', 'student', lesson, 'gone'],
  ['PracticeRequestDeclined', 'parent', lesson, 'gone'],
  ['TheoryParticipantRemoved', 'colleague', theory, 'gone'],
  ['SimulatorSubscribed', 'teacher', { type: 'SIMULATOR', teacherId: 5 }, 'shown'],
  ['PlaceholderDeclined', 'teacher', { ...slot, studentsIds: other }, { isRequested: true }],
  ['PlaceholderDeclined', 'administrator', { ...slot, isRequested: true }, { isRequested: false }],

  // What the own instructors do takes their time; that of others is nothing to the student.
  ['AppointmentCreated', 'student', lesson, 'shown'],
  ['AppointmentCreated', 'student', { ...lesson, teacherId: 6 }, 'gone'],
  ['AppointmentCreated', 'student', { ...lesson, teacherId: 6, studentsIds: [7] }, 'shown'],
  ['AppointmentCreated', 'student', { type: 'SPECIAL', specialType: 'OFFICE', teacherId: 6 }, 'gone'],
  ['AppointmentCreated', 'student', { type: 'SPECIAL', specialType: 'PRETEST', teacherId: 5 }, 'gone'],

  ['AppointmentCreated', 'student', slot, { isRequested: false }],
  ['AppointmentCreated', 'parent', slot, { isRequested: false }],
  ['AppointmentCreated', 'student', { ...slot, start: late }, 'gone'],
  ['AppointmentCreated', 'student', { ...slot, allowedLicenses: [2] }, 'gone'],
  ['AppointmentCreated', 'student', { ...slot, teacherId: 6 }, 'gone'],
  ['AppointmentUpdated', 'student', { ...slot, isRequested: true, studentsIds: other }, 'unchanged'],
  [
    'AppointmentUpdated',
    'student',
    { ...slot, isRequested: true, studentsIds: other, hasMultipleRequestsAllowed: true },
    { isRequested: false },
  ],
  ['PlaceholderRequested', 'student', { ...slot, studentsIds: mine }, { isRequested: true }],
  ['PlaceholderRequested', 'student', { ...slot, studentsIds: other, isRequested: true }, 'gone'],
  [
    'PlaceholderRequested',
    'student',
    { ...slot, studentsIds: other, hasMultipleRequestsAllowed: true },
    { isRequested: false },
  ],
  ['PlaceholderDeclined', 'student', slot, { isRequested: false }],
  ['PlaceholderDeclined', 'student', { ...slot, teacherId: 6 }, 'gone'],

  ['AppointmentCreated', 'student', theory, { isSubscribed: false }],
  ['AppointmentCreated', 'student', { ...theory, allowedLicenses: [2] }, 'gone'],
  ['AppointmentCreated', 'student', { ...slot, allowedLicenses: null, studentsIds: null }, 'shown'],
  [
    'AppointmentCreated',
    'student',
    { ...theory, allowedLicenses: [2], studentsIds: mine },
    { isSubscribed: true },
  ],
  ['AppointmentUpdated', 'student', { ...theory, studentsCount: 2 }, 'unchanged'],
  ['TheoryParticipantAdded', 'student', { ...theory, studentsCount: 2 }, 'gone'],
  [
    'TheoryParticipantAdded',
    'student',
    { ...theory, studentsCount: 2, studentsIds: mine },
    { isSubscribed: true },
  ],
  ['TheoryParticipantRemoved', 'student', { ...theory, isSubscribed: true }, { isSubscribed: false }],
  ['TheoryParticipantRemoved', 'student', { ...theory, allowedLicenses: [2] }, 'gone'],
  ['TheoryParticipantRemoved', 'student', exam, 'gone'],
  ['AppointmentUpdated', 'student', exam, 'gone'],

  ['AppointmentUpdated', 'student', { type: 'SIMULATOR', studentsIds: [8] }, 'gone'],
  ['SimulatorSubscribed', 'student', { type: 'SIMULATOR', studentsIds: [8] }, 'gone'],
  ['SimulatorSubscribed', 'parent', { type: 'SIMULATOR', studentsIds: [7] }, { isSubscribed: true }],
  ['SimulatorUnsubscribed', 'student', { type: 'SIMULATOR', isSubscribed: true }, { isSubscribed: false }],
])('%s for a %s: %j is %j', (event, viewer, fields, expected) => {
  const appointment = { id: 1, ...fields }
  const outcome = outcomeOf(event, appointment, viewers[viewer]!)
  if (typeof expected === 'object') expect(outcome).toMatchObject({ id: 1, ...expected })
  else expect(outcome === null ? 'gone' : outcome ? 'shown' : 'unchanged').toBe(expected)
})

test('an instructor without a limit, or one who is not known, has slots at any time', () => {
  const far = { ...slot, id: 1, start: late }
  TeacherEntity.create({ id: 5, bookingLimitMax: 0 })
  expect(outcomeOf('AppointmentCreated', far, viewers.student!)).toMatchObject({ id: 1 })
  TeacherEntity.create([])
  expect(outcomeOf('AppointmentCreated', far, viewers.student!)).toMatchObject({ id: 1 })
})
