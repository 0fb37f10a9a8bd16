/*
 * Tells staff for each vehicle whether it is free in a given time and, if not, what holds it and
 * until when. The route narrows the vehicles by licence, then holderOf looks at services,
 * reservations and lessons in that order and gives the first hit.
 */
import { list, only, type Request } from '../answers'
import { endOf } from '../appointments'
import { vehicles } from '../reference-data'
import { isSameTime, reservations, services, type Period } from './services'
import { lessonsWith } from './workshop'

/** What holds a vehicle in a time. The instructor for whom it is reserved can have it. */
function holderOf(request: Request, vehicleId: number, period: Period) {
  // Without a teacher in the query, Number gives NaN, which equals no id, so any reservation in
  // that time holds the vehicle. The excepted appointment keeps a lesson being edited from
  // blocking itself.
  const { exceptAppointmentId, teacher } = request.query
  const isHere = (one: Period & { vehicleId: number }) =>
    one.vehicleId === vehicleId && isSameTime(one, period)

  const service = services(request.school).find(isHere)
  if (service) return { reason: 'service', teacherId: null, end: service.to }
  const reservation = reservations(request.school).find(
    (one) => isHere(one) && one.teacherId !== Number(teacher),
  )
  if (reservation) return { reason: 'reservation', teacherId: reservation.teacherId, end: reservation.to }
  const lesson = lessonsWith(request, vehicleId, period).find(({ id }) => id !== Number(exceptAppointmentId))
  return lesson && { reason: 'overlap', teacherId: lesson.teacherId, end: endOf(lesson) }
}

/** What staff ask while they plan a lesson. */
export const availability = only(['school-administrator', 'teacher'], {
  'GET /vehicles/available-status': (request) => {
    const { from, to, licenses } = request.query
    // With no licences asked for, every vehicle that isn't deleted passes the filter.
    const asked = list(Number)(licenses)
    return vehicles(request.school)
      .filter(({ deletedAt, licensesIds }) => !deletedAt && asked.every((id) => licensesIds.includes(id)))
      .map(({ id }) => {
        const holder = holderOf(request, id, { from: `${from}:00`, to: `${to}:00` })
        // Spreading an undefined holder adds nothing, so a free vehicle has just its id and
        // isAvailable.
        return { id, isAvailable: !holder, ...holder }
      })
  },
})
