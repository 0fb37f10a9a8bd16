import { format } from 'date-fns'
import { weekOf } from '@/helpers/CalendarDateRange'
import { startOf, type Day } from '@/helpers/days'
import { dateLocale } from '@/locales/dateLocale'

/** The week or month of a day, as "09 - 15 December", "30 December - 05 January" or "December 2024". */
export function workTimePeriod(range: 'week' | 'month', day: Day): string {
  const text = (one: Day, pattern: string) => format(startOf(one), pattern, { locale: dateLocale() })
  if (range === 'month') return text(day, 'LLLL yyyy')
  const week = weekOf(day)
  const [monday, sunday] = [week[0]!, week.at(-1)!]
  const isOneMonth = monday.slice(0, 7) === sunday.slice(0, 7)
  return `${text(monday, isOneMonth ? 'dd' : 'dd MMMM')} - ${text(sunday, 'dd MMMM')}`
}
