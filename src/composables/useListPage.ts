import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { firstPage, type Paged } from '@/helpers/PaginationState'
import type { Answer } from '@/services/answers'
import { useListFilters } from './useListFilters'
import { useLoad } from './useLoad'

/** What a list asks the service for; filters and the order stand beside it under their own names. */
export interface ListQuery extends Record<string, unknown> {
  pagination: true
  perPage: number
  page: number
  searchText?: string
}

/** An entity type that a list's rows are stored in. */
interface Store<Row> {
  new (record: never): Row
  create(records: readonly object[]): readonly object[]
  findIn(keys: readonly (number | string)[]): readonly object[]
}

interface Options {
  /** The filters of a list that doesn't keep them in its address. */
  filters?: () => object
}

/**
 * A paged list that follows its address: the page, the filters and the order. What is sought is forgotten with the page.
 *
 *     const { rows, pages, search, busy, failed, load } = useListPage(StudentsApi.load, StudentEntity)
 *
 * With an entity type the rows are its stored ones, so that each change of a row shows at once.
 */
export function useListPage<Sent extends object, Row extends object = Sent>(
  send: (query: ListQuery) => Promise<Answer<Paged<Sent>> | false>,
  store?: Store<Row>,
  { filters }: Options = {},
) {
  const route = useRoute()
  const router = useRouter()
  const { appliedFiltersValues } = useListFilters()
  const sent = shallowRef<readonly object[]>([])
  const pages = shallowRef(firstPage)
  const searchText = ref<string>()

  const asked = computed(() => ({
    page: Math.max(1, parseInt(String(route.query.page)) || 1),
    ...(!filters && appliedFiltersValues.value),
  }))

  const {
    loading: busy,
    failed,
    load,
  } = useLoad(
    () =>
      send({
        pagination: true,
        perPage: 50,
        searchText: searchText.value,
        ...asked.value,
        ...filters?.(),
      }),
    ({ data, pagination = firstPage }) => {
      // The last page is gone when its only row was deleted.
      if (!data.length && asked.value.page > pagination.lastPage) return void turnTo(pagination.lastPage)
      sent.value = store ? store.create(data) : data
      pages.value = pagination
    },
  )
  watch(
    () => JSON.stringify(asked.value),
    () => void load(),
    { immediate: true },
  )
  watch(
    () => JSON.stringify([searchText.value, filters?.()]),
    () => void (asked.value.page > 1 ? turnTo(1) : load()),
  )

  const turnTo = (page: number) => router.replace({ query: { ...route.query, page } })

  let pause: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(pause))

  return {
    rows: computed(() => {
      const keys = sent.value.map((row) => (row as { id: number | string }).id)
      return (store ? store.findIn(keys) : sent.value) as readonly Row[]
    }),
    pages,
    busy,
    failed,
    load,
    /** Searches when the user pauses. */
    search(text: string) {
      clearTimeout(pause)
      pause = setTimeout(() => (searchText.value = text || undefined), 300)
    },
  }
}
