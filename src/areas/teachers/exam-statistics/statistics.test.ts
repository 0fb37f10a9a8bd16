import { expect, test } from 'vitest'
import { previousMonth, yearOf } from './statistics'

test.each([
  ['2024-03-15', '2024-02-01', '2024-02-29'],
  ['2024-03-31', '2024-02-01', '2024-02-29'],
  ['2026-01-01', '2025-12-01', '2025-12-31'],
])('seen on %s, the month before goes from %s to %s', (today, ...month) => {
  expect(previousMonth(new Date(`${today}T12:00:00`))).toEqual(month)
})

test('a year has its months in their places; without exams nobody passed', () => {
  const year = yearOf([
    { month: '07', passed: 1, failed: 0 },
    { month: '03', passed: 1, failed: 1 },
  ])
  expect(year.passedByMonth).toEqual([0, 0, 1, 0, 0, 0, 1, 0, 0, 0, 0, 0])
  expect(year.failedByMonth.indexOf(1)).toBe(2)
  expect(year).toMatchObject({ passed: 2, failed: 1, total: 3, passRate: expect.closeTo(66.67, 2) as number })
  expect(yearOf([])).toMatchObject({ total: 0, passRate: 0 })
})
