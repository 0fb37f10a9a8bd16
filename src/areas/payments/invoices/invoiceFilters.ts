import { isDay, today, type Day } from '@/helpers/days'
import { filledIn } from '@/helpers/filters'

const choices = ['isManuallyCreated', 'isPaid', 'isCanceled', 'hasUser'] as const
export type Choice = (typeof choices)[number]

/** 1 for yes, 0 for no, null for both. */
export type InvoiceFilters = Record<Choice, 0 | 1 | null> & { dates: readonly Day[] }

export const noFilters: InvoiceFilters = {
  isManuallyCreated: null,
  isPaid: null,
  isCanceled: null,
  hasUser: null,
  dates: [],
}

/** What the list begins with: the filters of its address, or this month. Cancelled invoices are asked for by name. */
export function filtersIn(address: unknown): InvoiceFilters {
  if (typeof address !== 'object' || !address)
    return { ...noFilters, isCanceled: 0, dates: [`${today().slice(0, 7)}-01`, today()] }
  const given = address as Record<string, unknown>
  const chosen = choices
    .filter((name) => ['0', '1'].includes(String(given[name])))
    .map((name) => [name, Number(given[name])])
  const dates = [given.startDate, given.endDate].map((moment) => String(moment).slice(0, 10)).filter(isDay)
  return { ...noFilters, isCanceled: 0, ...Object.fromEntries(chosen), dates }
}

/** As the address and the service take them: what is not set is left out. */
export function queryOf({ dates, ...chosen }: InvoiceFilters) {
  const [first, last = first] = dates.toSorted()
  return {
    ...(first && { startDate: `${first} 00:00:00`, endDate: `${last} 23:59:59` }),
    ...filledIn(chosen),
  }
}

/** A period counts as two, a single day as one. */
export const countOf = (filters: InvoiceFilters) =>
  Object.keys(queryOf(filters)).length - Number(filters.dates.length === 1)
