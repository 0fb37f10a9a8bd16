import { plusDays, type Day } from '@/helpers/days'
import { dayLength, minuteOf, timeText } from '@/helpers/wallClock'
import type { Time } from '@/kit/form/times'

/** The minutes at which periods begin and end. */
export const quarters = [0, 15, 30, 45]

/** The earliest end of what begins then; "24:00" is the end of the day, which no clock offers. */
export function quarterAfter(time: Time): Time {
  const end = minuteOf(time) + 15
  return end < dayLength ? timeText(end) : '24:00'
}

/** The end of a period of one day, after its start was changed. Where the day has no room for it, there is none. */
export function endOfDayPeriod(timeFrom: Time | null, timeTo: Time | null): Time | null {
  if (!timeFrom || !timeTo || timeFrom < timeTo) return timeTo
  const end = quarterAfter(timeFrom)
  return end === '24:00' ? null : end
}

export interface Period {
  dateFrom: Day | null
  timeFrom: Time | null
  dateTo: Day | null
  timeTo: Time | null
}

/** The end of a period over days, after its start or its last day was changed: it never lies before the start. */
export function endOfPeriod({
  dateFrom,
  timeFrom,
  dateTo,
  timeTo,
}: Period): Pick<Period, 'dateTo' | 'timeTo'> {
  if (!dateFrom || !dateTo) return { dateTo, timeTo }
  const lastDay = dateTo < dateFrom ? dateFrom : dateTo
  if (!timeFrom || !timeTo || `${dateFrom} ${timeFrom}` <= `${lastDay} ${timeTo}`)
    return { dateTo: lastDay, timeTo }
  const end = quarterAfter(timeFrom)
  return end === '24:00'
    ? { dateTo: plusDays(dateFrom, 1), timeTo: '00:00' }
    : { dateTo: dateFrom, timeTo: end }
}

/** What a form takes over of what others have saved since it began: a period as a whole, if the user has not touched it. */
export function latestValues<Values extends object>(
  now: Values,
  { before, form, period }: { before: Values; form: Values; period: readonly (keyof Values)[] },
): Values {
  if (period.every((name) => form[name] === before[name])) return now
  return { ...now, ...Object.fromEntries(period.map((name) => [name, before[name]])) }
}
