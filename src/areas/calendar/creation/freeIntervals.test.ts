import { expect, it } from 'vitest'
import { timeText } from '@/helpers/wallClock'
import { freeIntervals } from './freeIntervals'

const at = (time: string, duration: number) => ({ start: `2026-03-29 ${time}:00`, duration })

it.each([
  ['an empty day', [], ['00:00-00:00']],
  ['touching appointments', [at('08:00', 60), at('09:00', 60)], ['00:00-08:00', '10:00-00:00']],
  ['overlapping ones', [at('08:00', 90), at('09:00', 60)], ['00:00-08:00', '10:00-00:00']],
  ['one inside another', [at('08:00', 240), at('09:00', 60)], ['00:00-08:00', '12:00-00:00']],
  ['one until midnight', [at('22:00', 120)], ['00:00-22:00']],
  ['one past midnight', [at('23:00', 120)], ['00:00-23:00']],
])('%s leaves free what lies between', (_, events, expected) => {
  expect(freeIntervals(events).map(({ from, to }) => `${timeText(from)}-${timeText(to)}`)).toEqual(expected)
})

it('nothing is free before the first minute', () => {
  const intervals = freeIntervals([at('08:00', 60), at('12:00', 60)], 10 * 60)
  expect(intervals.map(({ from }) => timeText(from))).toEqual(['10:00', '13:00'])
})
