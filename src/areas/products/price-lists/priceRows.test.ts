/*
 * Checks the three flags that completion derives from the amounts. Without amounts all count as
 * free, because every() holds for an empty list, but nothing is asked, because no 0 is in it.
 */
import { expect, test } from 'vitest'
import { completion } from './priceRows'

test.each<[string, number[], ReturnType<typeof completion>]>([
  ['all free', [0, 0], { isCompleted: true, isAsked: true, canWait: false }],
  ['some free', [0, 65], { isCompleted: false, isAsked: true, canWait: true }],
  ['none free', [65, 70], { isCompleted: false, isAsked: false, canWait: true }],
  ['nothing left to save', [], { isCompleted: true, isAsked: false, canWait: false }],
])('%s: how saving prices begins', (_, amounts, expected) => {
  expect(completion(amounts)).toEqual(expected)
})
