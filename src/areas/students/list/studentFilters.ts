import type { FilterValues } from '@/composables/useListFilters'

/** In the order in which the address names them. */
const noFilters = {
  office: null as string | null,
  licenses: [] as string[],
  teachers: [] as string[],
  priceCategory: null as string | null,
  createdAtDates: [] as string[],
  activityStatus: null as string | null,
  educationStatus: null as string | null,
  withoutAppointments: false,
  noBalance: false,
  automaticInvoicingDisabled: false,
  hasRedazIdoVurez: false,
}

/** The filters that the address applies; the address writes a list of one like a single value. */
export function filtersOf(applied: FilterValues): typeof noFilters {
  const known = Object.entries(noFilters).map(([name, none]) => {
    const value = applied[name] ?? none
    return [name, Array.isArray(none) ? [value].flat() : value]
  })
  return Object.fromEntries(known) as typeof noFilters
}
