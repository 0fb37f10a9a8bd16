import { expect, test } from 'vitest'
import { createApp } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { formatFilters, parseFilters, useAppliedFilters } from './useListFilters'

test('filters come back from the address as they were set', () => {
  const values = { teacher: '5', license: ['1', '2'], unpaid: true, name: 'Ada (B)' } as const
  const query = formatFilters({ ...values, open: false, from: '', rooms: [] })
  expect(query).toBe('teacher(5);license(1,2);unpaid;name(Ada (B));')
  expect(parseFilters(query)).toEqual(values)
})

test.each([
  ['/', { days: ['2026-12-24'], users: [], type: 'ALL' }],
  ['/?filters=users(3);type(THEORY);', { days: [], users: [3], type: 'THEORY' }],
])('the filters above a list of %s are %j, and stay in its address', async (address, expected) => {
  const router = createRouter({ history: createMemoryHistory(), routes: [{ path: '/', component: {} }] })
  await router.push(address)
  const open = () =>
    createApp({})
      .use(router)
      .runWithContext(() => useAppliedFilters({ days: ['2026-12-24'], users: [] as number[], type: 'ALL' }))
  const { filters, keep } = open()
  expect(filters).toEqual(expected)
  Object.assign(filters, { days: [], users: [4, 5] })
  await keep()
  expect(open().filters).toEqual({ ...expected, days: [], users: [4, 5] })
})
