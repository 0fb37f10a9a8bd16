import { expect, test } from 'vitest'
import { dayOf, daysBetween, daysFromTo, periodText, plusDays, startOf } from './days'

test('days are counted right where the clock changes', () => {
  expect(plusDays('2026-03-28', 2)).toBe('2026-03-30')
  expect(plusDays('2026-10-26', -2)).toBe('2026-10-24')
  expect(daysBetween('2026-03-28', '2026-03-30')).toBe(2)
  expect(daysBetween('2026-10-24', '2026-10-26')).toBe(2)
  expect(daysFromTo('2026-10-24', '2026-10-26')).toEqual(['2026-10-24', '2026-10-25', '2026-10-26'])
  expect(daysFromTo('2026-10-26', '2026-10-24')).toEqual([])
})

test('a late evening belongs to its own day', () => {
  const evening = startOf('2026-07-01')
  evening.setHours(23, 59)
  expect(dayOf(evening)).toBe('2026-07-01')
})

test.each([
  [[], ''],
  [['2026-05-02'], '02.05.2026'],
  [['2026-05-10', '2026-05-02'], 'from 02.05.2026 to 10.05.2026'],
])('the period of %j', (days, text) => {
  expect(periodText(days)).toBe(text)
})
