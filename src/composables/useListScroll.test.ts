import { expect, it, vi } from 'vitest'
import { effectScope, reactive } from 'vue'
import { Office } from '@/entities'
import type { Paged } from '@/helpers/PaginationState'
import { question } from '@/helpers/questions'
import type { Answer } from '@/services/answers'
import { useListScroll } from './useListScroll'

it('brings each row once, newest first, whatever fails, comes or goes meanwhile', async () => {
  let stored = [1, 2, 3, 4, 5, 6, 7]
  const send = vi.fn(async ({ page }: { page: number }): Promise<Answer<Paged<{ id: number }>> | false> => {
    const data = stored.slice(3 * (page - 1), 3 * page).map((id) => ({ id }))
    const lastPage = Math.ceil(stored.length / 3)
    const pagination = { currentPage: page, lastPage, total: stored.length, from: null, to: null }
    return { status: 200, headers: {}, data: { data, pagination } }
  })
  const list = reactive(effectScope().run(() => useListScroll((query) => question(send(query)), Office))!)
  const ids = () => list.rows.map(({ id }) => id)
  const more = async () => {
    list.more()
    list.more()
    await vi.waitFor(() => expect(list.busy).toBe(false))
  }

  // It comes while the first page is on its way.
  list.put({ id: 0 })
  await vi.waitFor(() => expect(ids()).toEqual([0, 1, 2, 3]))
  stored = [0, ...stored]

  send.mockResolvedValueOnce(false)
  await more()
  expect([list.failed, ids()]).toEqual([true, [0, 1, 2, 3]])
  await more()
  expect([list.failed, ids()]).toEqual([false, [0, 1, 2, 3, 4, 5]])

  stored = stored.filter((id) => id !== 1)
  Office.delete(1)
  await more()
  expect(ids()).toEqual([0, 2, 3, 4, 5, 6])
  await more()
  await more()
  expect(ids()).toEqual([0, 2, 3, 4, 5, 6, 7])
  expect(send).toHaveBeenCalledTimes(5)
})
