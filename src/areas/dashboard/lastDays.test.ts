import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { lastDays } from './lastDays'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

test.each([
  ['2024-03-10T12:00', 7, '2024-03-03'],
  ['2024-03-01T12:00', 30, '2024-01-31'],
  ['2027-01-03T23:59', 7, '2026-12-27'],
  // The clock goes forward on 29 March, and back on 25 October.
  ['2026-04-05T00:30', 7, '2026-03-29'],
  ['2026-10-26T23:30', 14, '2026-10-12'],
])('at %s the last %i days begin on %s', (now, days, from) => {
  vi.setSystemTime(new Date(now))
  expect(lastDays.datesRange(days)).toEqual({ from, to: now.slice(0, 10) })
})
