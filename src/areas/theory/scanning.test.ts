/*
 * Checks both edges of the scanning time to the second: 17:30 and 20:00 themselves still count.
 */
import { expect, it } from 'vitest'
import { isScanTime } from './scanning'

it.each([
  ['17:29:59', false],
  ['17:30:00', true],
  ['20:00:00', true],
  ['20:00:01', false],
])('a lesson from 18:00 to 19:30 is open for scanning at %s: %s', (time, expected) => {
  const lesson = { start: '2026-03-27 18:00:00', duration: 90 }
  expect(isScanTime(lesson, new Date(`2026-03-27T${time}`))).toBe(expected)
})
