/**
 * All stories happen on one and the same day, whatever the day is: at the beginning of a month, a year or summer time a school
 * looks another way. The service, the stories and their pages move their clocks alike; from then on these run as usual.
 */
const morning = Date.parse('2026-12-16T10:00:00+01:00')

// The process that starts all others decides, and they inherit it.
process.env.CLOCK_AHEAD ??= String(morning - Date.now())

/** Milliseconds. */
export const clockAhead = Number(process.env.CLOCK_AHEAD)

/** Pages run it, too, so it uses nothing from here. */
export function moveClock(ahead: number) {
  const { now } = Date
  Date.now = () => now() + ahead
  globalThis.Date = new Proxy(Date, {
    construct: (date, values, maker) =>
      Reflect.construct(date, values.length ? values : [date.now()], maker) as Date,
  })
  Date.prototype.constructor = Date
}

moveClock(clockAhead)
