/*
 * Checks groupByDay with four movements given out of order, their amounts partly numbers and
 * partly strings.
 */
import { expect, it } from 'vitest'
import { StudentHistoryEntry } from '@/entities'
import { groupByDay } from './days'

const entry = (id: number, createdAt: string, moneyAmount: number | string) =>
  new StudentHistoryEntry({ id, createdAt, moneyAmount: moneyAmount as number })

it('the newest day and movement come first, and each day says what came in and what went out', () => {
  // Entries 1 and 3 share a moment, so the higher id puts 3 first.
  const days = groupByDay([
    entry(1, '2026-05-01 10:00:00', '25.00'),
    entry(2, '2026-05-02 08:00:00', 0.1),
    entry(3, '2026-05-01 10:00:00', -25),
    entry(4, '2026-05-02 09:00:00', '0.2'),
  ])
  // 0.1 + 0.2 must give exactly 0.3, which plain floating-point addition misses.
  expect(days.map(({ date, entries, ...sums }) => [date, entries.map(({ id }) => id), sums])).toEqual([
    ['02.05.2026', [4, 2], { income: 0.3, expenses: 0 }],
    ['01.05.2026', [3, 1], { income: 25, expenses: -25 }],
  ])
})
