import { expect, test } from 'vitest'
import { paginationIntervals } from './paginationIntervals'

test.each([
  [1, 1, '1'],
  [8, 15, '1 2 3 4 5 6 7 8 9 10 11 12 13 14 15'],
  [8, 16, '1 2 3 / 7 8 9 / 14 15 16'],
  [1, 20, '1 2 3 / 18 19 20'],
  [2, 20, '1 2 3 / 18 19 20'],
  [5, 20, '1 2 3 4 5 6 / 18 19 20'],
  [6, 20, '1 2 3 / 5 6 7 / 18 19 20'],
  [14, 20, '1 2 3 / 13 14 15 / 18 19 20'],
  [15, 20, '1 2 3 / 14 15 16 18 19 20'],
  [19, 20, '1 2 3 / 18 19 20'],
  [20, 20, '1 2 3 / 18 19 20'],
])('page %i of %i offers %s', (page, last, groups) => {
  expect(
    paginationIntervals(page, last)
      .map((group) => group.join(' '))
      .join(' / '),
  ).toBe(groups)
})

test('pages are counted from 1', () => {
  expect(() => paginationIntervals(0, 0)).toThrow('currentPage must be')
  expect(() => paginationIntervals(1, 0)).toThrow('totalNrOfPages must be')
})
