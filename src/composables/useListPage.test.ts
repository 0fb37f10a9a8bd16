import { expect, it, vi } from 'vitest'
import { createApp, effectScope, ref } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { Office } from '@/entities'
import { firstPage } from '@/helpers/PaginationState'
import { question } from '@/helpers/questions'
import { useListPage, type ListQuery } from './useListPage'

async function onPage<List>(address: string, list: () => List) {
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [{ path: '/', component: {} }],
  })
  await router.push(address)
  const app = createApp({}).use(router)
  return { router, list: app.runWithContext(() => effectScope().run(list)!) }
}

it('shows the stored rows in the order of the service, and asks for page 1 of other filters', async () => {
  const cities = ref(['Ulm'])
  const send = vi.fn(async (_: ListQuery) => ({
    status: 200,
    headers: {},
    data: {
      data: [2, 1].map((id) => ({ id, city: `Ort ${id}` })),
      pagination: { ...firstPage, lastPage: 9 },
    },
  }))
  const { router, list } = await onPage('/?page=3', () =>
    useListPage(send, Office, { filters: () => ({ cities: cities.value }) }),
  )
  const { rows, checked } = list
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

it('keeps what was saved while an older list was on its way', async () => {
  let answer: (list: object[]) => void = () => {}
  const send = () =>
    question(new Promise<object[]>((resolve) => (answer = resolve))).then((data) => ({
      status: 200,
      headers: {},
      data,
    }))
  const { list } = await onPage('/', () => useListPage(send))
  list.put({ id: 2 })
  answer([{ id: 1 }])
  await vi.waitFor(() => expect(list.rows.value).toEqual([{ id: 2 }, { id: 1 }]))
})
