import type { AppointmentEntity, Reservation, ServiceAppointment, VehicleEntity } from '@/entities'
import type { Day } from '@/helpers/days'
import { dayLength, minuteOf, spanOf, type Span } from '@/helpers/wallClock'

/** What needs a vehicle, or holds it, in a part of the day. */
export interface Use extends Span {
  kind: 'lesson' | 'reservation' | 'service'
  id: number | null
  teacherId: number | null
  vehiclesIds: readonly (number | null)[]
}

/** The part of a period that lies on the day. */
export function partOf({ from, to }: { from: string; to: string }, day: Day): Span {
  return {
    from: from.slice(0, 10) < day ? 0 : minuteOf(from.slice(11)),
    to: to.slice(0, 10) > day ? dayLength : minuteOf(to.slice(11)),
  }
}

/** A lesson needs both of its vehicles. */
export function lessonUse(lesson: AppointmentEntity): Use {
  const { id, teacherId, primaryVehicleId, secondaryVehicleId } = lesson
  return {
    kind: 'lesson',
    id,
    teacherId,
    vehiclesIds: [primaryVehicleId, secondaryVehicleId],
    ...spanOf(lesson),
  }
}

export function reservationUse(reservation: Reservation, day: Day): Use {
  const { id, teacherId, vehicleId } = reservation
  return { kind: 'reservation', id, teacherId, vehiclesIds: [vehicleId], ...partOf(reservation, day) }
}

export function serviceUse(service: ServiceAppointment, day: Day): Use {
  const { id, vehicleId } = service
  return { kind: 'service', id, teacherId: null, vehiclesIds: [vehicleId], ...partOf(service, day) }
}

/** Instructors reserve a vehicle in order to teach in it. */
const isForLesson = (one: Use, other: Use) =>
  one.kind !== other.kind && one.teacherId !== null && one.teacherId === other.teacherId

/** Whether something else has the vehicle at that time. What only touches is free. */
export const checkForOverlaps = (use: Use, vehicleId: number, others: readonly Use[]) =>
  others.some(
    (other) =>
      other.vehiclesIds.includes(vehicleId) &&
      other.from < use.to &&
      use.from < other.to &&
      !(other.kind === use.kind && other.id === use.id) &&
      !isForLesson(use, other),
  )

/** Archived vehicles and those without a licence stand in no row. */
export const isInFleet = (vehicle: VehicleEntity | null): vehicle is VehicleEntity =>
  Boolean(vehicle && !vehicle.isDeleted && vehicle.licensesIds.length)

/** The vehicles that a lesson could have in place of its own. */
export function validVehicles(
  lesson: AppointmentEntity,
  vehicles: readonly VehicleEntity[],
  others: readonly Use[],
) {
  const use = lessonUse(lesson)
  return vehicles.filter(
    (vehicle) =>
      isInFleet(vehicle) &&
      vehicle.teachersIds.includes(lesson.teacherId!) &&
      vehicle.licensesIds.includes(lesson.licenseId!) &&
      !use.vehiclesIds.includes(vehicle.id) &&
      !checkForOverlaps(use, vehicle.id, others),
  )
}
