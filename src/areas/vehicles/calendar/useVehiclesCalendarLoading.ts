import { watch } from 'vue'
import { loadReferenceData } from '@/composables/loadReferenceData'
import { useLoad } from '@/composables/useLoad'
import { AppointmentEntity, Reservation, ServiceAppointment, VehicleEntity } from '@/entities'
import type { Day } from '@/helpers/days'
import { AppointmentsApi } from '@/services/AppointmentsApi'
import { VehiclesApi } from '@/services/VehiclesApi'
import { useVehiclesCalendarStore } from './useVehiclesCalendarStore'

async function readDay(day: Day) {
  const window = { from: `${day} 00:00`, to: `${day} 23:59` }
  const [lessons, reservations, services] = await Promise.all([
    AppointmentsApi.load({ from: day, to: day, type: ['PRACTICE'] }),
    VehiclesApi.getAllVehiclesReservations(window),
    VehiclesApi.getAllVehiclesServices(window),
  ])
  return (
    lessons &&
    reservations &&
    services && {
      data: { lessons: lessons.data, reservations: reservations.data, services: services.data },
    }
  )
}

/** Reads the day that is shown, and the vehicles once. */
export function useVehiclesCalendarLoading() {
  const calendar = useVehiclesCalendarStore()
  void loadReferenceData('t', 'lt', 'l', 'lg')

  const vehicles = useLoad(VehiclesApi.load, (records) => VehicleEntity.create(records))
  void vehicles.load()

  const day = useLoad(readDay, ({ lessons, reservations, services }, date) => {
    // The calendar behind the dialog shows the same rows, and others.
    const ids = new Set(lessons.map(({ id }) => id))
    AppointmentEntity.delete(
      ({ id, type, startDate }) => type === 'PRACTICE' && startDate === date && !ids.has(id!),
    )
    AppointmentEntity.merge(lessons)
    Reservation.create(reservations)
    ServiceAppointment.create(services)
    calendar.loadedDate = date
  })
  watch(
    () => calendar.date,
    (date) => {
      calendar.stopAppointmentDragging()
      void day.load(date)
    },
    { immediate: true },
  )

  return { vehicles, day }
}
