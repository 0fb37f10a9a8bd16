import { getDay } from 'date-fns'
import { plusDays, startOf, type Day } from '@/helpers/days'

/** Weeks that are over are not copied. Here a week begins on Sunday, so that this week's can still be copied then. */
export function canBeCopied(day: Day, today: Day): boolean {
  return day >= plusDays(today, -getDay(startOf(today)))
}
