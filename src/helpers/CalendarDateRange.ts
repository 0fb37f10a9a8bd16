import { endOfISOWeek, format, startOfISOWeek } from 'date-fns'
import { dateLocale, dayAndMonth } from '@/locales/dateLocale'
import { dayOf, daysFromTo, plusDays, startOf, type Day } from './days'
import { getHoliday, isHoliday } from './PublicHolidays'

export const calendarLayouts = ['LAYOUT_DAY', 'LAYOUT_THREE_DAYS', 'LAYOUT_WEEK'] as const
export type CalendarLayout = (typeof calendarLayouts)[number]

/** A day as the head of its column shows it. */
export interface CalendarDay {
  /** "07" */
  date: string
  month: string
  /** "Mo." */
  dayName: string
  /** "Montag, 7. Dezember" */
  fullDate: string
  class: string
  /** The day that the user chose. */
  selectedDate: boolean
  originalDate: Day
  holidayName: string | undefined
}

/** The week from Monday to Sunday that holds the day. */
export function weekOf(day: Day): Day[] {
  return daysFromTo(dayOf(startOfISOWeek(startOf(day))), dayOf(endOfISOWeek(startOf(day))))
}

/** The days that a layout shows around the chosen one. */
export function calendarRange(day: Day, layout: CalendarLayout): Day[] {
  if (layout === 'LAYOUT_DAY') return [day]
  if (layout === 'LAYOUT_THREE_DAYS') return daysFromTo(day, plusDays(day, 2))
  return weekOf(day)
}

/** Today has begun: as a holiday it counts as past. */
function cssClass(day: Day, now: Day, regions: readonly string[]): string {
  if (isHoliday(day, regions)) return day <= now ? 'past-day holiday' : 'holiday'
  if (day === now) return 'today'
  return day < now ? 'past-day' : ''
}

export function calendarDays(
  day: Day,
  layout: CalendarLayout,
  regions: readonly string[],
  now: Day,
): CalendarDay[] {
  const locale = dateLocale()
  return calendarRange(day, layout).map((one) => ({
    date: one.slice(8),
    month: one.slice(5, 7),
    dayName: format(startOf(one), 'EE', { locale }),
    fullDate: format(startOf(one), `EEEE, ${dayAndMonth('MMMM')}`, { locale }),
    class: cssClass(one, now, regions),
    selectedDate: one === day,
    originalDate: one,
    holidayName: getHoliday(one, regions),
  }))
}
