/*
 * Checks which minutes an hour offers under its limits, and which minute a time gets when its hour
 * changes.
 */
import { expect, it } from 'vitest'
import { isAllowed, minutesOf, withHour, type TimeLimits } from './times'

const quarters = (minute: number) => minute % 15 === 0

// In the earliest hour the old minute is dropped even if it would fit: 11:45 moved to hour 10
// gives 10:30, not 10:45. With a start of 10:20 and quarters only, 10:30 is the first one left.
it.each<[what: string, time: string | null, hour: number, limits: TimeLimits, expected: string]>([
  ['a new time starts with the full hour', null, 11, {}, '11:00'],
  ['another hour keeps the minute', '11:45', 12, {}, '12:45'],
  ['the earliest hour starts with the earliest minute', '11:45', 10, { min: '10:30' }, '10:30'],
  ['also when not every minute is offered', null, 10, { min: '10:20', allowedMinutes: quarters }, '10:30'],
  ['a minute after the end gives way', '11:45', 22, { max: '22:30' }, '22:00'],
  [
    'minutes may depend on the hour',
    '11:45',
    12,
    { allowedMinutes: (minute, hour) => hour !== 12 || minute === 5 },
    '12:05',
  ],
])('%s', (_, time, hour, limits, expected) => {
  expect(withHour(time, hour, limits)).toBe(expected)
})

it('offers nothing in an hour that is not allowed', () => {
  expect(minutesOf(9, { allowedHours: [8, 10] })).toEqual([])
  expect(minutesOf(9, { min: '10:30' })).toEqual([])
  expect(isAllowed('10:45', { min: '10:30', allowedMinutes: [0, 45] })).toBe(true)
  // Minute 0 is in the list, but 10:00 lies before the start.
  expect(isAllowed('10:00', { min: '10:30', allowedMinutes: [0, 45] })).toBe(false)
})
