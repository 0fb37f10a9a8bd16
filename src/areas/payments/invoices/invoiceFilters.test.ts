/*
 * Checks how an address becomes filters, how these become a query and how many of them count as
 * set.
 */
import { expect, test, vi } from 'vitest'
import { countOf, filtersIn, noFilters, queryOf } from './invoiceFilters'

const month = { startDate: '2026-12-01 00:00:00', endDate: '2026-12-24 23:59:59' }

// The count follows the keys of the query: the default has startDate, endDate and isCanceled,
// which makes 3. Unreadable values are dropped, which leaves isCanceled alone and a count of 1.
test.each<[string, unknown, object, count: number]>([
  ['no address', undefined, { ...month, isCanceled: 0 }, 3],
  ['only open ones', { isPaid: '0' }, { isPaid: 0, isCanceled: 0 }, 2],
  [
    'everything',
    { ...month, isPaid: '1', isCanceled: '1', hasUser: '0' },
    { ...month, isPaid: 1, isCanceled: 1, hasUser: 0 },
    5,
  ],
  ['what nobody can read', { startDate: 'x', isPaid: 'maybe' }, { isCanceled: 0 }, 1],
])('%s', (_, address, asked, count) => {
  // Half past midnight in summer and winter alike, when universal time still has yesterday.
  vi.setSystemTime(new Date(2026, 11, 24, 0, 30))
  const filters = filtersIn(address)
  expect(queryOf(filters)).toEqual(asked)
  expect(countOf(filters)).toBe(count)
})

// One date still fills both startDate and endDate, so countOf has to take one off again.
test('a single day is a period of its own, and counts once', () => {
  const filters = { ...noFilters, dates: ['2026-12-05'] }
  expect(queryOf(filters)).toEqual({ startDate: '2026-12-05 00:00:00', endDate: '2026-12-05 23:59:59' })
  expect(countOf(filters)).toBe(1)
})
