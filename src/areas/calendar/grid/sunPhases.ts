import { getTimes } from 'suncalc'
import type { Day } from '@/helpers/days'
import { minuteOf, type Minute } from '@/helpers/wallClock'

export interface SunTimes {
  sunrise?: Minute
  sunset?: Minute
}

interface Place {
  readonly lat: string
  readonly long: string
}

/** Appointments go by the clock of the school, all of which are in Germany, wherever the device is. */
const clock = new Intl.DateTimeFormat('de', { timeZone: 'Europe/Berlin', hour: '2-digit', minute: '2-digit' })

/** When the sun rises and sets at a place. A school without a position has no sun times, nor has a polar day. */
export function sunTimes(day: Day, { lat, long }: Place): SunTimes {
  if (!lat || !long) return {}
  const { sunrise, sunset } = getTimes(new Date(`${day}T12:00Z`), Number(lat), Number(long))
  const minuteAt = (moment: Date | null) => (moment ? minuteOf(clock.format(moment)) : undefined)
  return { sunrise: minuteAt(sunrise), sunset: minuteAt(sunset) }
}
