/*
 * Pins down the limits, weeks, sums and file names of work time at their edges, with fixed dates.
 */
import { expect, test } from 'vitest'
import { WorkTimeLimits, countedDays, lookOf, reportName, sumOf, weeksOf } from './workTime'

test.each([
  ['day', 'driving', 495],
  ['day', 'total', 600],
  ['week', 'driving', 2970],
  ['week', 'total', 3600],
] as const)('a %s of %s minutes is too long above %i', (span, figure, limit) => {
  // Zero minutes count as neither good nor bad, and the limit itself is still allowed; one minute
  // more is the first error.
  const looks = [0, 1, limit, limit + 1].map((minutes) => lookOf(minutes, WorkTimeLimits[span][figure]))
  expect(looks.map((look) => /error|success/.exec(look)?.[0])).toEqual([
    undefined,
    'success',
    'success',
    'error',
  ])
})

test('a week holds its Sunday, and of two months only the days of the one that is shown', () => {
  // March 2026 starts on a Sunday and ends on a Tuesday, so it touches six weeks, the first of
  // them with a single day of its own.
  const weeks = weeksOf('2026-03')
  expect(weeks.map((week) => `${week[0]} ${week[6]}`)).toEqual([
    '2026-02-23 2026-03-01',
    '2026-03-02 2026-03-08',
    '2026-03-09 2026-03-15',
    '2026-03-16 2026-03-22',
    '2026-03-23 2026-03-29',
    '2026-03-30 2026-04-05',
  ])
  // The index makes the totals differ: 100 on the 1st, 101 on the 8th and 102 on the 7th. The
  // second week therefore sums to 203.
  const march = Object.fromEntries(
    ['2026-03-01', '2026-03-08', '2026-03-07'].map((day, index) => [
      day,
      { drivingWorkedMinutes: 90, totalWorkedMinutes: 100 + index },
    ]),
  )
  expect(sumOf(march, weeks[0]!)).toEqual({ drivingWorkedMinutes: 90, totalWorkedMinutes: 100 })
  expect(sumOf(march, weeks[1]!)).toEqual({ drivingWorkedMinutes: 180, totalWorkedMinutes: 203 })
  // The order is that of the record's keys, not of the calendar.
  expect(countedDays(march, weeks[1]!)).toEqual(['2026-03-08', '2026-03-07'])
})

test.each([
  [['2026-03-12'], 'Tagesübersicht Ada Koch 12.03.2026.pdf'],
  [['2026-03-12', '2026-03-03', '2026-03-20'], 'Tagesübersicht Ada Koch 03.03.2026 20.03.2026.pdf'],
])('the report of %j is called %s', (days, name) => {
  expect(reportName('Ada Koch', days)).toBe(name)
})
