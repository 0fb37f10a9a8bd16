import { expect, test } from 'vitest'
import { formatFilters, parseFilters } from './useListFilters'

test('filters come back from the address as they were set', () => {
  const values = { teacher: '5', license: ['1', '2'], unpaid: true, name: 'Ada (B)' } as const
  const query = formatFilters({ ...values, open: false, from: '', rooms: [] })
  expect(query).toBe('teacher(5);license(1,2);unpaid;name(Ada (B));')
  expect(parseFilters(query)).toEqual(values)
})
