/*
 * Runs a table of lesson minutes through segmentsOf and compares the rounded fill of the bar's
 * segments and the number of whole lessons.
 */
import { expect, it } from 'vitest'
import { segmentsOf } from './segments'

it.each([
  // minutes, a lesson's length, required; the bar in percent, whole lessons
  [135, 45, 5, [100, 100, 100, 0, 0], 3],
  [145, 45, 5, [100, 100, 100, 22, 0], 3],
  [300, 45, 5, [100, 100, 100, 100, 100], 6],
  [0, 45, 4, [0, 0, 0, 0], 0],
  [180, 45, undefined, [100, 100, 100, 100], 4],
  [100, 45, null, [100, 100, 22], 2],
  [90, 45, 0, [], 2],
  [90, 0, 3, [0, 0, 0], 0],
])('%i minutes in lessons of %i, %s required', (total, length, required, bar, completed) => {
  const result = segmentsOf(total, length, required)
  // 145 minutes leave 10 of 45, which is 22.2 percent, so the table holds 22.
  expect(result.segments.map(({ percent }) => Math.round(percent))).toEqual(bar)
  expect(result.completed).toBe(completed)
})
