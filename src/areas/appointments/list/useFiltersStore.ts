import { defineStore } from 'pinia'
import { filledIn } from '@/helpers/filters'
import type { AppointmentsFilters } from '@/services/AppointmentsApi'

/** What the list of all appointments is filtered by, also at the next visit. */
export const useFiltersStore = defineStore('appointmentsFilters', {
  state: () => ({
    filters: {} as AppointmentsFilters,
    datesFilterApplied: false,
  }),
  actions: {
    /** Keeps what was filled in. */
    applyFilters(filters: AppointmentsFilters) {
      this.filters = filledIn(filters)
      if (this.filters.startDates) this.datesFilterApplied = true
    },
  },
})
