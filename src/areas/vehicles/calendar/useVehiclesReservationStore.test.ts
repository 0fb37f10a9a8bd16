/*
 * Pins the ends at the edge of the day: midnight becomes 23:45, unless the reservation begins
 * there.
 */
import { expect, it } from 'vitest'
import { minuteOf } from '@/helpers/wallClock'
import { fixedEndTime } from './useVehiclesReservationStore'

it.each([
  ['21:00', '23:30', '23:30'],
  ['22:00', '24:00', '23:45'],
  ['23:45', '24:00', undefined],
])('a reservation from %s to %s is kept with the end %s', (from, to, end) => {
  expect(fixedEndTime({ from: minuteOf(from), to: minuteOf(to) })).toBe(end)
})
