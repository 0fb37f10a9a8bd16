import { computed, type ComputedRef } from 'vue'
import { AppointmentEntity, Reservation, ServiceAppointment, VehicleEntity } from '@/entities'
import { isSameList } from '@/helpers/lists'
import { useVehiclesCalendarStore } from './useVehiclesCalendarStore'
import { isInFleet, lessonUse, reservationUse, serviceUse, type Use } from './vehicleUse'

const isShown = ({ type, group, status, primaryVehicleId }: AppointmentEntity) =>
  type === 'PRACTICE' &&
  group !== 'planned_exam' &&
  status === 'ACCEPTED' &&
  (primaryVehicleId === null || isInFleet(VehicleEntity.find(primaryVehicleId)))

/** The list stays the same one until its own rows change, so that a change elsewhere redraws nothing. */
const steady = <Row>(read: () => Row[]): ComputedRef<Row[]> =>
  computed((before) => {
    const rows = read()
    return before && isSameList(before, rows) ? before : rows
  })

/** What stands in a vehicle's row; without a vehicle, the lessons that wait for one. */
export function useDayRecords(vehicleId: number | null) {
  const calendar = useVehiclesCalendarStore()
  const lessonsBy = (field: 'primaryVehicleId' | 'secondaryVehicleId') =>
    AppointmentEntity.query().where('startDate', calendar.date).where(field, vehicleId).get()

  return {
    appointments: steady(() =>
      [...lessonsBy('primaryVehicleId'), ...(vehicleId ? lessonsBy('secondaryVehicleId') : [])]
        .filter(isShown)
        .sort((one, other) => one.start.localeCompare(other.start)),
    ),
    reservations: steady(() =>
      Reservation.query().where('vehicleId', vehicleId).where('date', calendar.date).get(),
    ),
    services: steady(() =>
      ServiceAppointment.query().where('vehicleId', vehicleId).where('date', calendar.date).get(),
    ),
  }
}

/** Whether a lesson of the day has a vehicle. */
export const hasDrivenVehicles = () =>
  AppointmentEntity.query()
    .where('startDate', useVehiclesCalendarStore().date)
    .where((lesson) => isShown(lesson) && lesson.primaryVehicleId !== null)
    .exists()

/** All that needs a vehicle on the day. Lessons that are not shown, such as missed ones, count against reservations. */
export function dayUses(use: 'lesson' | 'reservation'): Use[] {
  const { date } = useVehiclesCalendarStore()
  return [
    ...AppointmentEntity.query()
      .where('startDate', date)
      .where((lesson) => use === 'reservation' || isShown(lesson))
      .get()
      .map(lessonUse),
    ...Reservation.query()
      .where('date', date)
      .get()
      .map((reservation) => reservationUse(reservation, date)),
    ...ServiceAppointment.query()
      .where('date', date)
      .get()
      .map((service) => serviceUse(service, date)),
  ]
}
