import { defineStore } from 'pinia'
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
      const isFilled = (value: unknown) => (Array.isArray(value) ? value.length > 0 : value || value === 0)
      this.filters = Object.fromEntries(Object.entries(filters).filter(([, value]) => isFilled(value)))
      if (this.filters.startDates) this.datesFilterApplied = true
    },
  },
})
