/*
 * Checks day arithmetic across clock changes and late in the evening.
 */
import { expect, test } from 'vitest'
import { dayOf, daysBetween, daysFromTo, plusDays, startOf } from './days'

// With European summer time these spans last 47 and 49 hours, so dividing by 24 would miss the 2.
test('days are counted right where the clock changes', () => {
  expect(plusDays('2026-03-28', 2)).toBe('2026-03-30')
  expect(plusDays('2026-10-26', -2)).toBe('2026-10-24')
  expect(daysBetween('2026-03-28', '2026-03-30')).toBe(2)
  expect(daysBetween('2026-10-24', '2026-10-26')).toBe(2)
  expect(daysFromTo('2026-10-24', '2026-10-26')).toEqual(['2026-10-24', '2026-10-25', '2026-10-26'])
  // A reversed range is empty, not an error.
  expect(daysFromTo('2026-10-26', '2026-10-24')).toEqual([])
})

test('a late evening belongs to its own day', () => {
  const evening = startOf('2026-07-01')
  evening.setHours(23, 59)
  expect(dayOf(evening)).toBe('2026-07-01')
})
