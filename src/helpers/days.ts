import { addDays, differenceInCalendarDays, format, isValid, parseISO } from 'date-fns'

/**
 * Calendar days of the place where the user is, as "yyyy-MM-dd". A day is no moment: counting in hours goes wrong on the
 * two days a year that have 23 and 25 of them, and universal time on every evening.
 */
export type Day = string

export const today = (): Day => dayOf(new Date())

/** For what comes from outside, such as the device's storage. */
export const isDay = (text: string): boolean => /^\d{4}-\d\d-\d\d$/.test(text) && isValid(parseISO(text))

export const dayOf = (moment: Date): Day => format(moment, 'yyyy-MM-dd')

/** A moment as the service keeps it, on the clock of the place. */
export const dateTimeOf = (moment: Date): string => format(moment, 'yyyy-MM-dd HH:mm:ss')

/** The first moment of the day. */
export const startOf = (day: Day): Date => parseISO(day)

export const plusDays = (day: Day, count: number): Day => dayOf(addDays(startOf(day), count))

export const daysBetween = (from: Day, to: Day): number =>
  differenceInCalendarDays(startOf(to), startOf(from))

/** Every day from the first to the last. */
export const daysFromTo = (from: Day, to: Day): Day[] =>
  Array.from({ length: Math.max(0, daysBetween(from, to) + 1) }, (_, index) => plusDays(from, index))

/** "24.12.2026"; empty for no or no readable day. */
export function dayText(day: Day | null | undefined): string {
  const date = day ? parseISO(day) : undefined
  return date && isValid(date) ? format(date, 'dd.MM.yyyy') : ''
}
