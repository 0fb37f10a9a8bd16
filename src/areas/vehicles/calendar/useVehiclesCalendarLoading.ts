/*
 * Fills the entities that the calendar shows: the vehicles once at setup, and the lessons,
 * reservations and services again for each date that the store takes on. A day's records are put
 * in place before loadedDate is set, because the store's isKnown compares it with the chosen date.
 */
import { watch } from 'vue'
import { loadReferenceData } from '@/composables/loadReferenceData'
import { useLoad } from '@/composables/useLoad'
import { AppointmentEntity, Reservation, ServiceAppointment, VehicleEntity } from '@/entities'
import type { Day } from '@/helpers/days'
import { AppointmentsApi } from '@/services/AppointmentsApi'
import { together } from '@/services/together'
import { VehiclesApi } from '@/services/VehiclesApi'
import { useVehiclesCalendarStore } from './useVehiclesCalendarStore'

function readDay(day: Day) {
  const window = { from: `${day} 00:00`, to: `${day} 23:59` }
  return together({
    lessons: AppointmentsApi.load({ from: day, to: day, type: ['PRACTICE'] }),
    reservations: VehiclesApi.getAllVehiclesReservations(window),
    services: VehiclesApi.getAllVehiclesServices(window),
  })
}

/** Reads the day that is shown, and the vehicles once. */
export function useVehiclesCalendarLoading() {
  const calendar = useVehiclesCalendarStore()
  void loadReferenceData('t', 'lt', 'l', 'lg')

  const vehicles = useLoad(VehiclesApi.load, (records) => {
    // It brings none that are archived, which old lessons still name.
    const archived = VehicleEntity.all().filter(({ isDeleted }) => isDeleted)
    VehicleEntity.create([...archived, ...records])
  })
  void vehicles.load()

  const day = useLoad(readDay, ({ lessons, reservations, services }, date) => {
    // The calendar behind the dialog shows the same rows, and others.
    const ids = new Set(lessons.map(({ id }) => id))
    // Drops lessons of this day that the answer no longer has, such as one moved to another day.
    // Lessons of other days and other types stay, which is also why the new ones are merged.
    AppointmentEntity.delete(
      ({ id, type, startDate }) => type === 'PRACTICE' && startDate === date && !ids.has(id),
    )
    AppointmentEntity.merge(lessons)
    Reservation.create(reservations)
    ServiceAppointment.create(services)
    calendar.loadedDate = date
  })
  watch(
    () => calendar.date,
    (date) => {
      // The lesson in hand belongs to the day that is being left.
      calendar.stopAppointmentDragging()
      void day.load(date)
    },
    { immediate: true },
  )

  return { vehicles, day }
}
