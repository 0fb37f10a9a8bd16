/** A time of day as "HH:mm". */
export type Time = string

export interface TimeLimits {
  min?: Time
  max?: Time
  allowedHours?: readonly number[] | ((hour: number) => boolean)
  /** The hour is the one just chosen. */
  allowedMinutes?: readonly number[] | ((minute: number, hour: number) => boolean)
}

const digits = (value: number) => String(value).padStart(2, '0')
const minutes = Array.from({ length: 60 }, (_, minute) => minute)

/** The minutes of an hour that can be picked. */
export function minutesOf(hour: number, { min, max, allowedHours, allowedMinutes }: TimeLimits): number[] {
  const isHourAllowed = typeof allowedHours === 'function' ? allowedHours(hour) : allowedHours?.includes(hour)
  if (isHourAllowed === false) return []
  return minutes.filter((minute) => {
    const time = `${digits(hour)}:${digits(minute)}`
    if ((min && time < min) || (max && time > max)) return false
    if (typeof allowedMinutes === 'function') return allowedMinutes(minute, hour)
    return allowedMinutes?.includes(minute) ?? true
  })
}

export function isAllowed(time: Time, limits: TimeLimits): boolean {
  const [hour = NaN, minute = NaN] = time.split(':').map(Number)
  return minutesOf(hour, limits).includes(minute)
}

/** The time after another hour was chosen: it keeps its minute where it can, and else starts with the hour's first. */
export function withHour(time: Time | null, hour: number, limits: TimeLimits): Time {
  const offered = minutesOf(hour, limits)
  const kept = Number(time?.slice(3, 5) ?? NaN)
  const isEarliestHour = limits.min?.startsWith(digits(hour))
  const minute = !isEarliestHour && offered.includes(kept) ? kept : (offered[0] ?? 0)
  return `${digits(hour)}:${digits(minute)}`
}
