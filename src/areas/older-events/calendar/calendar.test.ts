/*
 * Checks which older events count as requests, and how an instructor's column selects, sorts and
 * places the events of a day.
 */
import { expect, it } from 'vitest'
import { LegacyEvent } from '@/entities/LegacyEvent'
import { TeacherEntity } from '@/entities/TeacherEntity'
import { checkIfEventsIsRequest } from './asAppointment'
import { TeacherColumn } from './TeacherColumn'

it.each([
  ['PRACTICE', { status: 'REQUESTED' }, true],
  ['PRACTICE', { status: 'ACCEPTED' }, false],
  ['PLACEHOLDER', { requests: [{ studentId: 1 }] }, true],
  ['PLACEHOLDER', { requests: [] }, false],
  ['SIMULATOR', { status: 'REQUESTED' }, false],
])('a %s with %j waits for an answer: %s', (eventType, typeEntity, isRequest) => {
  expect(checkIfEventsIsRequest(new LegacyEvent({ eventType, typeEntity }))).toBe(isRequest)
})

it("sets an instructor's events of a day side by side where they overlap", () => {
  const event = (id: number, start: string, teacherId = 1) =>
    new LegacyEvent({ id, teacherId, start: `${start}:00`, duration: 60, eventType: 'EVENT_LESSON' })
  // Events 3 and 4 must drop out, one for its day and one for its instructor. Event 2 starts
  // earlier than event 1 but is listed after it, which shows the sorting.
  const events = [
    event(1, '2026-03-05 09:30'),
    event(2, '2026-03-05 09:00'),
    event(3, '2026-03-06 09:00'),
    event(4, '2026-03-05 09:00', 2),
  ]
  const column = TeacherColumn(new TeacherEntity({ id: 1 }), events).eventsByDate('2026-03-05')
  // The grid begins at 05:00, so 09:00 is 240 minutes down, or 480 pixels, and 09:30 is 540.
  expect(column).toMatchObject([
    { event: { id: 2 }, width: 50, left: 0, top: 480, height: 120, end: '10:00', styleName: 'lesson-event' },
    { event: { id: 1 }, width: 50, left: 50, top: 540, height: 120, end: '10:30' },
  ])
})
