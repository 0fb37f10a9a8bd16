import { computed, ref } from 'vue'
import { firstPage, type Paged } from '@/helpers/PaginationState'
import type { Answer } from '@/services/answers'
import { useLoad } from './useLoad'
import { useRows, type Stored } from './useRows'

/**
 * A list that grows at its end, newest first:
 *
 *     const list = reactive(useListScroll(NotificationsApi.load, Notification))
 *
 * `more` brings the next page, also after one that failed. With this below the rows it runs when their end is in sight:
 *
 *     <div :key="list.rows.length" v-intersect="(isSeen: boolean) => isSeen && list.more()" />
 */
export function useListScroll<Sent extends object, Row extends object>(
  send: (query: { pagination: true; page: number }) => Promise<Answer<Paged<Sent>> | false>,
  type: Stored<Row>,
) {
  const stored = useRows(type)
  let perPage = 1
  const hasMore = ref(true)

  const {
    loading: busy,
    failed,
    load,
  } = useLoad(
    (page: number) => send({ pagination: true, page }),
    ({ data, pagination = firstPage }, page) => {
      const rows = type.merge(data) as Row[]
      if (page === 1) stored.show(rows)
      else stored.more(rows)
      perPage = Math.max(perPage, data.length)
      hasMore.value = pagination.currentPage < pagination.lastPage
    },
    { again: [1] },
  )

  function more() {
    // Rows that came or went since have moved those that follow from page to page.
    if (hasMore.value && !busy.value) void load(Math.floor(stored.list.length / perPage) + 1)
  }
  more()

  return {
    rows: computed(() => stored.list),
    busy,
    failed,
    hasMore,
    more,
    /** Begins anew, with other filters. */
    restart: () => load(1),
    /** Takes in a record that has just come: it stands first. */
    put: (record: Sent) => stored.add(type.merge([record]) as Row[]),
  }
}
