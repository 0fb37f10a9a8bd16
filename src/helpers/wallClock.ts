/**
 * Minutes since midnight as the clock on the wall shows them. Elapsed time would put every box of the two days on which the
 * clock changes an hour off.
 */
export type Minute = number

export const dayLength: Minute = 24 * 60

/** What lies between two times of one day; a lesson past midnight ends after the day does. */
export interface Span {
  from: Minute
  to: Minute
}

/** From "HH:mm", whatever follows it. */
export const minuteOf = (time: string): Minute => Number(time.slice(0, 2)) * 60 + Number(time.slice(3, 5))

/** "HH:mm"; the end of a day is its 00:00. */
export function timeText(minute: Minute): string {
  const pad = (count: number) => String(count).padStart(2, '0')
  return `${pad(Math.floor(minute / 60) % 24)}:${pad(minute % 60)}`
}

/** The minute that the clock shows now, or at another moment. */
export const minuteOfDay = (moment = new Date()): Minute => moment.getHours() * 60 + moment.getMinutes()

interface Timed {
  /** "yyyy-MM-dd HH:mm:ss" */
  readonly start: string
  /** Minutes. */
  readonly duration: number | null
}

export function spanOf({ start, duration }: Timed): Span {
  const from = minuteOf(start.slice(11))
  return { from, to: from + (duration ?? 0) }
}
