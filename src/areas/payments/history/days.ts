import type { StudentHistoryEntry } from '@/entities/StudentHistoryEntry'
import { groupBy } from '@/helpers/lists'
import { sumOf } from '@/helpers/money'

interface HistoryDay {
  /** "dd.MM.yyyy" */
  date: string
  entries: StudentHistoryEntry[]
  income: number
  /** 0 or less. */
  expenses: number
}

/** The movements of each day, the newest first, with what came in and what went out. */
export function groupByDay(entries: readonly StudentHistoryEntry[]): HistoryDay[] {
  const sorted = entries.toSorted(
    (one, other) => other.createdAt.localeCompare(one.createdAt) || other.id - one.id,
  )
  return [...groupBy(sorted, ({ formattedDate }) => formattedDate)].map(([date, entries]) => {
    const amounts = entries.map(({ moneyAmount }) => moneyAmount ?? 0)
    return {
      date,
      entries,
      income: sumOf(amounts.filter((amount) => amount > 0)),
      expenses: sumOf(amounts.filter((amount) => amount < 0)),
    }
  })
}
