import { expect, it } from 'vitest'
import { timeText } from '@/helpers/wallClock'
import { sunTimes } from './sunPhases'

// The device may be far away.
process.env.TZ = 'America/New_York'

const hamburg = { lat: '53.5503', long: '9.9927' }

// The days on which the clock changes are the ones that elapsed minutes get wrong.
it.each([
  ['2026-12-23', '08:35', '16:03'],
  ['2026-03-28', '06:04', '18:47'],
  ['2026-03-29', '07:01', '19:49'],
  ['2026-06-21', '04:50', '21:53'],
  ['2026-10-25', '07:06', '17:00'],
])('the sun of %s', (day, rise, set) => {
  const { sunrise, sunset } = sunTimes(day, hamburg)
  const minutes = (text: string) => Number(text.slice(0, 2)) * 60 + Number(text.slice(3))
  // Tables and formulas differ by a minute or two.
  expect(Math.abs(sunrise! - minutes(rise)), timeText(sunrise!)).toBeLessThanOrEqual(3)
  expect(Math.abs(sunset! - minutes(set)), timeText(sunset!)).toBeLessThanOrEqual(3)
})

it('a school without a position has no sun times, nor has a polar night', () => {
  expect(sunTimes('2026-06-21', { lat: '', long: '' })).toEqual({})
  expect(sunTimes('2026-12-23', { lat: '78.2', long: '15.6' })).toEqual({
    sunrise: undefined,
    sunset: undefined,
  })
})
