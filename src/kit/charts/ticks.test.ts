import { expect, it } from 'vitest'
import { ticks } from './ticks'

it.each([
  [0, [0, 1]],
  [3, [0, 1, 2, 3]],
  [12, [0, 5, 10, 15]],
  [75, [0, 20, 40, 60, 80]],
  [4000, [0, 1000, 2000, 3000, 4000]],
])('an axis for values up to %i has round numbers', (highest, expected) => {
  expect(ticks(highest)).toEqual(expected)
})
