/*
 * Checks sorting by dotted numbers, part by part.
 */
import { expect, test } from 'vitest'
import { sortByDottedNumber } from './lists'

test('dotted numbers stand in the order of their parts, and what cannot be read comes last', () => {
  const numbers = ['x.1', '2.1a', '1.10', '2.1', '1b', '1.9', '1', '1a', '', '2.1b']
  const sorted = sortByDottedNumber(
    numbers.map((number) => ({ number })),
    'number',
  )
  // The first part decides before the second, so 1a follows 1.10; unreadable ones keep their given
  // order.
  expect(sorted.map(({ number }) => number)).toEqual([
    '1',
    '1.9',
    '1.10',
    '1a',
    '1b',
    '2.1',
    '2.1a',
    '2.1b',
    'x.1',
    '',
  ])
})
