import { dayLength, type Span } from '@/helpers/wallClock'

const percent = (minutes: number) => `${(minutes / dayLength) * 100}%`

/** A row is as wide as the day, however wide that is. */
export const placeOf = ({ from, to }: Span) => ({
  left: percent(from),
  width: percent(Math.min(to, dayLength) - from),
})
