/*
 * Finds what stands in the way of using vehicles, both for one lesson and for the whole school in
 * a span of time. Services block a vehicle for everyone, reservations for everyone but the teacher
 * who made them. Both questions rest on the overlap test isSameTime.
 */
import { only, type Request } from '../answers'
import { endOf, type Appointment } from '../appointments'
import type { School } from '../school'
import { isSameTime, reservations, services, type Period } from './services'

/** Whether a lesson can't have its vehicle: who reserved it may drive it. */
export function isHeldFromLesson(school: School, lesson: Appointment) {
  const period = { from: lesson.start, to: endOf(lesson) }
  // A lesson without a first vehicle has null here, which matches no vehicle, so nothing holds it.
  const isInWay = (one: Period & { vehicleId: number }) =>
    one.vehicleId === lesson.primaryVehicleId && isSameTime(one, period)
  return (
    services(school).some(isInWay) ||
    reservations(school).some((one) => isInWay(one) && one.teacherId !== lesson.teacherId)
  )
}

/**
 * Ending at second 59 takes in the last minute: a window to 11:00 still catches a reservation that
 * starts at 11:00:00.
 */
const windowOf = ({ query }: Request): Period => ({ from: `${query.from}:00`, to: `${query.to}:59` })

/** What holds any vehicle of the school in a time. */
export const held = only(['school-administrator'], {
  'GET /vehicles/reservations': (request) =>
    reservations(request.school).filter((one) => isSameTime(one, windowOf(request))),
  'GET /vehicles/services': (request) => {
    const { from, to } = windowOf(request)
    // Times are cut to the window while the labels keep the real ones: a service from 08:00 to
    // 12:00, asked for from 10:00 to 11:00, gives 10:00:00 to 11:00:59.
    return services(request.school)
      .filter((one) => isSameTime(one, { from, to }))
      .map((one) => ({
        ...one,
        labelFrom: one.from,
        labelTo: one.to,
        from: one.from > from ? one.from : from,
        to: one.to < to ? one.to : to,
      }))
  },
})
