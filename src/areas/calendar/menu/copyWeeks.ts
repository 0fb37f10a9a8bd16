import { getDay } from 'date-fns'
import { plusDays, startOf, type Day } from '@/helpers/days'
import type { AppointmentRecord } from '@/services/AppointmentsApi'

/** Weeks that are over are not copied. Here a week begins on Sunday, so that this week's can still be copied then. */
export function canBeCopied(day: Day, today: Day): boolean {
  return day >= plusDays(today, -getDay(startOf(today)))
}

/** Whether all that can be copied of a week stands in the next one, too. The records are those of both weeks. */
export function isWeekCopied(
  records: readonly AppointmentRecord[],
  monday: Day,
  exceptedDays: readonly Day[],
): boolean {
  const next = plusDays(monday, 7)
  const slotOf = ({ type, start = '' }: AppointmentRecord, days = 0) =>
    `${type} ${plusDays(start.slice(0, 10), days)}${start.slice(10)}`
  const there = new Set(records.map((one) => slotOf(one)))
  const copies = records.filter(
    ({ start = '', isRequested }) =>
      start < next && !isRequested && !exceptedDays.includes(plusDays(start.slice(0, 10), 7)),
  )
  return copies.length > 0 && copies.every((one) => there.has(slotOf(one, 7)))
}
