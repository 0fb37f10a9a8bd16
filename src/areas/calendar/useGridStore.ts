import { defineStore } from 'pinia'
import type { AppointmentForm } from '@/stores/appointments'

/** The box of a drawn appointment until it is created. The service's ids are numbers, so that none can be this one. */
export const previewId = 'AAAAAA'

const closedMenu = () => ({
  x: 0,
  y: 0,
  visible: false,
  tempAppointment: {} as Partial<AppointmentForm>,
})

/** What the user is about to do in the grid. It ends with the page. */
export const useGridStore = defineStore('calendarGrid', {
  state: () => ({
    /** A new appointment is being drawn. */
    shadowAppointment: false,
    /** A box is being moved. */
    draggedEvent: false,
    /** The choice of what a drawn appointment becomes. */
    eventCreationMenu: closedMenu(),

    /** Appointments are being marked, to be deleted together. */
    multiDeleteStatus: false,
    multiDeleteEvents: [] as number[],
  }),

  actions: {
    eventCreationMenuOff() {
      this.eventCreationMenu = closedMenu()
    },

    multiDeleteStatusToggle() {
      this.multiDeleteStatus = !this.multiDeleteStatus
      this.multiDeleteEvents = []
    },
    multiDeleteToggle(id: number) {
      if (this.multiDeleteEvents.includes(id)) this.multiDeleteRemove(id)
      else this.multiDeleteEvents.push(id)
    },
    multiDeleteRemove(id: number) {
      this.multiDeleteEvents = this.multiDeleteEvents.filter((one) => one !== id)
    },
  },
})
