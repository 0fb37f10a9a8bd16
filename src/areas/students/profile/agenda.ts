import { format, parseISO } from 'date-fns'
import { Locale } from '@/locales/Locale'

interface Starting {
  /** "yyyy-MM-dd HH:mm:ss" */
  readonly start: string
}

const yearOf = ({ start }: Starting) => start.slice(0, 4)

/** How many appointments there are in each year, the latest year first. */
export function countByYear(appointments: readonly Starting[]): [year: string, count: number][] {
  const counts = new Map<string, number>()
  for (const one of appointments) counts.set(yearOf(one), (counts.get(yearOf(one)) ?? 0) + 1)
  return [...counts].sort(([one], [other]) => other.localeCompare(one))
}

/** The appointments under the names of their months, the latest first; of one year alone when it is chosen. */
export function groupByMonth<Appointment extends Starting>(
  appointments: readonly Appointment[],
  chosenYear?: string | null,
): [month: string, appointments: Appointment[]][] {
  const months = new Map<string, Appointment[]>()
  for (const one of appointments.toSorted((one, other) => other.start.localeCompare(one.start))) {
    if (chosenYear && yearOf(one) !== chosenYear) continue
    const month = format(parseISO(one.start), chosenYear ? 'MMMM' : 'MMMM, yyyy', {
      locale: Locale.dateFnsLocale,
    })
    months.set(month, [...(months.get(month) ?? []), one])
  }
  return [...months]
}
