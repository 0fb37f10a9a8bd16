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
  const Real = Date
  const now = () => Real.now() + ahead
  globalThis.Date = new Proxy(Real, {
    construct: (_, values, maker) => Reflect.construct(Real, values.length ? values : [now()], maker) as Date,
    get: (_, name) => (name === 'now' ? now : (Reflect.get(Real, name) as unknown)),
  })
  Real.prototype.constructor = Date
}

moveClock(clockAhead)
