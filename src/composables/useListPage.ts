import { computed, onScopeDispose, ref, shallowReactive, shallowRef, watch } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { firstPage, type Paged } from '@/helpers/PaginationState'
import { write } from '@/helpers/questions'
import type { Answer } from '@/services/answers'
import { useListFilters } from './useListFilters'
import { useLoad } from './useLoad'
import { useRows, type Stored } from './useRows'

/** What a list asks the service for; filters and the order stand beside it under their own names. */
export interface ListQuery extends Record<string, unknown> {
  pagination: true
  perPage: number
  page: number
  searchText?: string
}

type Id = number | string

interface Options {
  /** The filters of a list that doesn't keep them in its address. */
  filters?: () => object
  /** What is ticked outlasts another page and a reload. */
  keepsChecked?: boolean
}

/**
 * A paged list that follows its address: the page, the filters and the order. What is sought is forgotten with the page.
 *
 *     const list = reactive(useListPage(StudentsApi.load, StudentEntity))
 *
 * With an entity type the rows are stored ones, so that each change of a row shows at once. Short lists may come without
 * pages.
 */
export function useListPage<Sent extends object, Row extends object = Sent>(
  send: (query: ListQuery) => Promise<Answer<Paged<Sent> | Sent[]> | false>,
  type?: Stored<Row>,
  { filters, keepsChecked = false }: Options = {},
) {
  const route = useRoute()
  const router = useRouter()
  const { appliedFiltersValues } = useListFilters()
  const stored = type && useRows(type)
  const plain = shallowRef<readonly Row[]>([])
  const rows = computed(() => stored?.list ?? plain.value)
  const pages = shallowRef(firstPage)
  const searchText = ref<string>()
  const checked = shallowReactive(new Set<Id>())
  const idOf = (row: object) => (row as { id: Id }).id

  const asked = computed(() => ({
    page: Math.max(1, parseInt(String(route.query.page)) || 1),
    ...(!filters && appliedFiltersValues.value),
  }))

  const {
    loading: busy,
    failed,
    load: read,
    refresh,
  } = useLoad(
    () => {
      const query = { searchText: searchText.value, ...asked.value, ...filters?.() }
      return send({ pagination: true, perPage: 50, ...query })
    },
    (answer) => {
      const { data, pagination = firstPage } = Array.isArray(answer) ? { data: answer } : answer
      // The last page is gone when its only row was deleted.
      if (!data.length && asked.value.page > pagination.lastPage) return void turnTo(pagination.lastPage)
      if (stored) stored.show(type.merge(data) as Row[])
      else write(plain, () => (plain.value = data as object[] as Row[]))
      pages.value = pagination
    },
  )
  function load() {
    if (!keepsChecked) checked.clear()
    return read()
  }
  // The same filters in another order are the same list.
  watch(
    () => JSON.stringify(Object.entries(asked.value).sort()),
    () => void load(),
    { immediate: true },
  )
  // Filters that are applied once more show the list as it is now.
  watch([searchText, () => filters?.()], () => void (asked.value.page > 1 ? turnTo(1) : load()))

  const turnTo = (page: number) => router.replace({ query: { ...route.query, page } })

  let pause: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(pause))

  return {
    rows,
    pages,
    busy,
    failed,
    load,
    refresh,
    /** The ids of the rows that are ticked. */
    checked,
    /** Takes in a record that was saved: in its place, or as the first when it is new. */
    put(record: Sent) {
      if (stored) return stored.add(type.merge([record]) as Row[])
      write(plain, () => {
        const isKnown = plain.value.some((row) => idOf(row) === idOf(record))
        plain.value = isKnown
          ? plain.value.map((row) => (idOf(row) === idOf(record) ? { ...row, ...record } : row))
          : [record as object as Row, ...plain.value]
      })
    },
    /** Searches when the user pauses. */
    search(text: string) {
      clearTimeout(pause)
      pause = setTimeout(() => (searchText.value = text.trim() || undefined), 300)
    },
  }
}
