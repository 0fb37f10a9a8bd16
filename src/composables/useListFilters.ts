import { computed, reactive } from 'vue'
import { useRoute, useRouter } from 'vue-router'

type FilterValue = string | string[] | true
export type FilterValues = Record<string, FilterValue>

/** The terms of a query such as `teacher(5);license(1,2);unpaid;`. */
export function parseFilters(query: string): FilterValues {
  const terms: FilterValues = {}
  for (const term of query.split(';').filter(Boolean)) {
    const opening = term.indexOf('(')
    const key = opening < 0 ? term : term.slice(0, opening)
    if (key in terms) continue
    const value = term.slice(opening + 1).replace(/\)[^)]*$/, '')
    terms[key] = opening < 0 ? true : value.includes(',') ? value.split(',') : value
  }
  return terms
}

/** The query text of filter values; what is not set is left out. */
export function formatFilters(values: Record<string, unknown>): string {
  return Object.entries(values)
    .filter(([, value]) => value && !(Array.isArray(value) && !value.length))
    .map(([key, value]) => (value === true ? `${key};` : `${key}(${[value].flat().join(',')});`))
    .join('')
}

/** The filters and the order of a list, kept in its address: a reload and a copied link show the same list. */
export function useListFilters() {
  const route = useRoute()
  const router = useRouter()
  const appliedFilters = computed(() => parseFilters(String(route.query.filters ?? '')))
  const appliedSorting = computed(() => (route.query.sort_type as string | undefined) ?? null)
  return {
    appliedFilters,
    appliedSorting,
    appliedFiltersValues: computed(() => ({ ...appliedFilters.value, sort_type: appliedSorting.value })),
    formatFilters,
    /** Another choice of items begins at its first page. */
    applyFilters: (values: Record<string, unknown>) =>
      router.replace({
        query: { ...route.query, filters: formatFilters(values) || undefined, page: undefined },
      }),
  }
}

/**
 * The filters above a list, which its address has once they are applied: Back and a reload show the same list. They begin as
 * given where the address has none.
 */
export function useAppliedFilters<Filters extends object>(initial: Filters) {
  const { appliedFilters, applyFilters } = useListFilters()
  const read = (text: unknown) => (/^\d+$/.test(String(text)) ? Number(text) : text)
  const valueOf = ([name, value]: [string, unknown]) => {
    const applied = appliedFilters.value[name]
    if (!Array.isArray(value)) return [name, read(applied ?? null)]
    return [name, applied === undefined ? [] : [applied].flat().map(read)]
  }
  const isApplied = Object.keys(appliedFilters.value).length > 0
  const filters = reactive(
    isApplied ? Object.fromEntries(Object.entries(initial).map(valueOf)) : { ...initial },
  ) as Filters
  return { filters, keep: () => applyFilters({ ...filters } as Record<string, unknown>) }
}
