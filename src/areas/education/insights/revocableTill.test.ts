import { afterEach, expect, test, vi } from 'vitest'
import { revocableTill } from './revocableTill'

afterEach(() => void vi.useRealTimers())

test.for([
  ['2025-03-01T18:00:00', '2025-03-01T18:00:01', '08.03.2025'],
  ['2025-03-01T18:00:00', '2025-03-08T23:59:59', '08.03.2025'],
  ['2025-03-01T18:00:00', '2025-03-09T00:00:00', undefined],
  // The clock goes forward within the week.
  ['2025-03-25T23:30:00', '2025-04-01T23:59:59', '01.04.2025'],
])('assigned at %s, at %s: %s', ([enabledAt, now, last]) => {
  vi.useFakeTimers({ now: new Date(now!) })
  expect(revocableTill(enabledAt!)).toBe(last)
})
