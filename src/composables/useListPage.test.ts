import { expect, it, vi } from 'vitest'
import { createApp, effectScope, ref } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { Office } from '@/entities'
import { firstPage } from '@/helpers/PaginationState'
import { useListPage, type ListQuery } from './useListPage'

it('shows the stored rows in the order of the service, and asks for page 1 of other filters', async () => {
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [{ path: '/', component: {} }],
  })
  await router.push('/?page=3')
  const cities = ref(['Ulm'])
  const send = vi.fn(async (_: ListQuery) => ({
    status: 200,
    headers: {},
    data: {
      data: [2, 1].map((id) => ({ id, city: `Ort ${id}` })),
      pagination: { ...firstPage, lastPage: 9 },
    },
  }))
  const list = () => useListPage(send, Office, { filters: () => ({ cities: cities.value }) })
  const { rows, checked } = createApp({})
    .use(router)
    .runWithContext(() => effectScope().run(list)!)
  const shown = () => rows.value.map(({ city }) => city)
  await vi.waitFor(() => expect(shown()).toEqual(['Ort 2', 'Ort 1']))
  Office.update(2, { city: 'Bonn' })
  Office.delete(1)
  expect(shown()).toEqual(['Bonn'])

  checked.add(2)
  cities.value = ['Köln']
  await vi.waitFor(() => expect(send).toHaveBeenCalledTimes(2))
  expect(checked.size).toBe(0)
  const { page, ...asked } = send.mock.lastCall![0]
  expect([page, asked.cities, router.currentRoute.value.query.page]).toEqual([1, ['Köln'], '1'])
})
