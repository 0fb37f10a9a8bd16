import { endOfMonth, format, startOfISOWeek } from 'date-fns'
import { dayOf, dayText, daysFromTo, plusDays, startOf, type Day } from '@/helpers/days'
import { dateLocale } from '@/locales/dateLocale'
import type { WorkedMinutes, WorkedTime } from '@/services/TeachersApi'

/** A day in a pattern with words in it. */
export const inWords = (day: Day, pattern: string) => format(startOf(day), pattern, { locale: dateLocale() })

/** Minutes that nobody should exceed; they are the same for every school. */
export const WorkTimeLimits = {
  day: { driving: 495, total: 600 },
  week: { driving: 2970, total: 3600 },
}

/** How a figure looks beside its limit. */
export function lookOf(minutes: number, limit: number): string {
  if (!minutes) return 'text-medium-emphasis'
  return minutes > limit ? 'text-error font-weight-bold' : 'text-success'
}

/** The weeks that a month "yyyy-MM" touches, each from Monday to Sunday. */
export function weeksOf(month: string): Day[][] {
  const first = startOf(`${month}-01`)
  const weeks: Day[][] = []
  for (
    let monday = dayOf(startOfISOWeek(first));
    monday <= dayOf(endOfMonth(first));
    monday = plusDays(monday, 7)
  )
    weeks.push(daysFromTo(monday, plusDays(monday, 6)))
  return weeks
}

/** Those of the days that the service has counted. */
export const countedDays = (worked: WorkedTime, days: readonly Day[]): Day[] =>
  Object.keys(worked).filter((day) => days.includes(day))

export function sumOf(worked: WorkedTime, days: readonly Day[]): WorkedMinutes {
  const sum = (name: keyof WorkedMinutes) =>
    days.reduce((minutes, day) => minutes + (worked[day]?.[name] ?? 0), 0)
  return {
    drivingWorkedMinutes: sum('drivingWorkedMinutes'),
    totalWorkedMinutes: sum('totalWorkedMinutes'),
  }
}

/** Overall minutes are no sum of the others: either of them makes a day of work. */
export const hasWorked = ({ drivingWorkedMinutes, totalWorkedMinutes }: WorkedMinutes) =>
  drivingWorkedMinutes > 0 || totalWorkedMinutes > 0

/** Named after its first and its last day, in whatever order they were chosen. */
export function reportName(fullName: string, days: readonly Day[]): string {
  const [first, ...others] = days.toSorted().map(dayText)
  return `${['Tagesübersicht', fullName, first, ...others.slice(-1)].join(' ')}.pdf`
}
