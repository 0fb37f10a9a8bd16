import { getTimes } from 'suncalc'
import { startOf, type Day } from '@/helpers/days'
import { minuteOfDay, type Minute } from '@/helpers/wallClock'

export interface SunTimes {
  sunrise?: Minute
  sunset?: Minute
}

interface Place {
  readonly lat: string
  readonly long: string
}

/** When the sun rises and sets at a place. A school without a position has no sun times, nor has a polar day. */
export function sunTimes(day: Day, { lat, long }: Place): SunTimes {
  if (!lat || !long) return {}
  const noon = startOf(day)
  noon.setHours(12)
  const { sunrise, sunset } = getTimes(noon, Number(lat), Number(long))
  return {
    sunrise: sunrise ? minuteOfDay(sunrise) : undefined,
    sunset: sunset ? minuteOfDay(sunset) : undefined,
  }
}
