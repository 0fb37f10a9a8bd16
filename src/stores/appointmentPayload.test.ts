/*
 * Holds which fields of a form are sent for a type and action, and which changes cost a lesson its
 * evaluation. The second part needs stored rows, since the check looks up the lesson type and the
 * appointment by id.
 */
import { addDays } from 'date-fns'
import { beforeEach, expect, test } from 'vitest'
import { AppointmentEntity, LessonType } from '@/entities'
import { dateTimeOf } from '@/helpers/days'
import { appointmentPayload, updateClearsEvaluation } from './appointmentPayload'

test('a write sends what its type and action allow, whatever the form holds', () => {
  const form = {
    id: 5,
    start: 's',
    meetingPlace: '',
    officeId: null,
    studentsIds: [1, { id: 2 }],
    evaluation: {},
    roomSize: 8,
  }
  // `id`, `evaluation` and `roomSize` are not in the list for this write and fall away. The empty
  // string and the null stay, and the student record is reduced to its id.
  expect(appointmentPayload(form, 'SPECIAL', 'create')).toEqual({
    start: 's',
    meetingPlace: '',
    officeId: null,
    studentsIds: [1, 2],
  })
  expect(appointmentPayload(form, 'THEORY', 'create')).toHaveProperty('studentsIds')
  expect(appointmentPayload(form, 'THEORY', 'update')).toEqual({
    id: 5,
    start: 's',
    officeId: null,
    roomSize: 8,
  })
  expect(appointmentPayload(form, 'PRACTICE', 'confirm')).toEqual(
    appointmentPayload(form, 'PRACTICE', 'create'),
  )
  // Off time has no list for `confirm`, so its body is empty.
  expect(appointmentPayload(form, 'OFFTIME', 'confirm')).toEqual({})
})

const past = dateTimeOf(addDays(new Date(), -2))
const lesson = { id: 1, type: 'PRACTICE' as const, start: past, licenseId: 1, lessonTypeId: 1 }

beforeEach(() => {
  // Appointment 2 has no evaluation to lose, and lesson type 4 is left out on purpose: two rows
  // below need just that.
  AppointmentEntity.create([{ ...lesson, evaluation: { id: 9 } }, { id: 2 }])
  LessonType.create([
    { id: 1, group: 'normal', payable: 'payable' },
    { id: 2, group: 'exam', payable: 'payable' },
    { id: 3, group: 'normal', payable: 'no_cost' },
  ])
})

test.each([
  ['stays as it is', {}, false],
  ['moves into the future', { start: dateTimeOf(addDays(new Date(), 2)) }, true],
  ['gets another licence', { licenseId: 2 }, true],
  ['becomes an exam', { lessonTypeId: 2 }, true],
  ['becomes free', { lessonTypeId: 3 }, true],
  ['has a lesson type that is not known', { lessonTypeId: 4 }, false],
  ['has no evaluation', { id: 2, licenseId: 2 }, false],
  ['is no driving lesson', { type: 'THEORY', licenseId: 2 }, false],
])('a lesson that %s loses its evaluation: %j %s', (_, change, expected) => {
  expect(updateClearsEvaluation(lesson, { ...lesson, ...change })).toBe(expected)
})
