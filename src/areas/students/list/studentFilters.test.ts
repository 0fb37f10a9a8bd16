import { expect, test } from 'vitest'
import { formatFilters, parseFilters } from '@/composables/useListFilters'
import { filtersOf } from './studentFilters'

test.for([
  ['noBalance;teachers(4);', 'teachers(4);noBalance;'],
  ['licenses(3,7);activityStatus(active);noBalance;', 'licenses(3,7);activityStatus(active);noBalance;'],
  ['unknown(1);createdAtDates(2026-05-02);', 'createdAtDates(2026-05-02);'],
  ['', ''],
])('%s is written as %s', ([given, written]) => {
  const filters = filtersOf(parseFilters(given!))
  expect(formatFilters(filters)).toBe(written)
  for (const list of [filters.licenses, filters.teachers, filters.createdAtDates])
    expect(Array.isArray(list)).toBe(true)
})
