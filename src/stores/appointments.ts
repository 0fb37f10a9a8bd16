import { defineStore } from 'pinia'

export const useAppointmentsStore = defineStore('appointments', {
  state: () => ({
    /** The appointment types that the calendar shows. */
    activeEvents: [] as string[],
  }),
  actions: {
    assignEventTypes(types: readonly { id: string }[]) {
      this.activeEvents = types.map((type) => type.id)
    },
  },
})
