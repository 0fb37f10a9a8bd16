import { defineStore } from 'pinia'
import { dayLength, timeText, type Span } from '@/helpers/wallClock'

/** A reservation in hand. One that is only being drawn has neither id nor instructor. */
export interface ReservationPeriod extends Span {
  id: number | null
  vehicleId: number
  teacherId: number | null
  teacherName: string | null
}

/** The last quarter of an hour at which something can end on its own day. */
const lastEnd = dayLength - 15

/** What is done with reservations, in the mode in which they can be drawn and moved. */
export const useVehiclesReservationStore = defineStore('vehiclesReservation', {
  state: () => ({
    reservationMode: false,
    tempReservationPeriod: null as ReservationPeriod | null,
    /** The vehicles to which the one in hand can be moved. */
    validVehiclesIds: [] as number[],
    /** Whether its new time or vehicle is being saved. */
    isSaving: (_id: number): boolean => false,
  }),
  actions: {
    letGo() {
      this.tempReservationPeriod = null
      this.validVehiclesIds = []
    },
  },
})

/** What ends at midnight is kept as ending a quarter before, on its own day; nothing remains of the last quarter. */
export const fixedEndTime = ({ from, to }: Span) =>
  to <= lastEnd ? timeText(to) : from < lastEnd ? timeText(lastEnd) : undefined
