import { format, parseISO } from 'date-fns'
import { groupBy } from '@/helpers/lists'
import { dateLocale } from '@/locales/dateLocale'

interface Starting {
  /** "yyyy-MM-dd HH:mm:ss" */
  readonly start: string
}

const yearOf = ({ start }: Starting) => start.slice(0, 4)

/** How many appointments there are in each year, the latest year first. */
export function countByYear(appointments: readonly Starting[]): [year: string, count: number][] {
  return [...groupBy(appointments, yearOf)]
    .map(([year, { length }]): [string, number] => [year, length])
    .sort(([one], [other]) => other.localeCompare(one))
}

/** The appointments under the names of their months, the latest first; of one year alone when it is chosen. */
export function groupByMonth<Appointment extends Starting>(
  appointments: readonly Appointment[],
  chosenYear?: string | null,
): [month: string, appointments: Appointment[]][] {
  const shown = appointments
    .filter((one) => !chosenYear || yearOf(one) === chosenYear)
    .sort((one, other) => other.start.localeCompare(one.start))
  const locale = dateLocale()
  const pattern = chosenYear ? 'LLLL' : 'LLLL, yyyy'
  return [...groupBy(shown, ({ start }) => format(parseISO(start), pattern, { locale }))]
}
