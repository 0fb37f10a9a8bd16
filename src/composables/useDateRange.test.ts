import { expect, it } from 'vitest'
import { periodText, useDateRange } from './useDateRange'

it.each([
  [[], '', null, null],
  [['2024-05-02'], '02.05.2024', '2024-05-02 00:00:00', '2024-05-02 23:59:59'],
  [
    ['2024-05-10', '2024-05-02'],
    'from 02.05.2024 to 10.05.2024',
    '2024-05-02 00:00:00',
    '2024-05-10 23:59:59',
  ],
])('%j', (days, text, start, end) => {
  const range = useDateRange()
  range.date.value = days
  expect([range.formattedDates.value, range.startDate.value, range.endDate.value]).toEqual([text, start, end])
  expect(range.date.value).toEqual(days)
})

it.each([
  [[], ''],
  [['2026-05-02'], '02.05.2026'],
  [['2026-05-10', '2026-05-02'], 'from 02.05.2026 to 10.05.2026'],
])('the period of %j', (days, text) => {
  expect(periodText(days)).toBe(text)
})
