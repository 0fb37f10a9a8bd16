/*
 * Lets the office reserve vehicles for instructors. Creating and changing share read, which checks
 * the whole request before anything is stored: the school must use reservations, the instructor
 * must drive the vehicle, and the time must be in order and free.
 */
import { add, find, forbid, only, refuse, remove, require, type Request } from '../answers'
import { isSameTime, reservations, vehicleOf } from './services'

function read({ school, body, params }: Request) {
  if (!school.record.isVehicleReservationsEnabled) forbid()
  require(body, 'teacherId', 'date', 'timeFrom', 'timeTo')
  const { id: teacherId, fullName: teacherName, vehiclesIds } = find(school.teachers, body.teacherId)
  // Date and times are joined into the form in which periods are stored, so that they can be
  // compared as text.
  const sent = {
    vehicleId: Number(params.id),
    teacherId,
    teacherName,
    from: `${body.date} ${body.timeFrom}:00`,
    to: `${body.date} ${body.timeTo}:00`,
  }
  if (!vehiclesIds.includes(sent.vehicleId))
    refuse({ teacherId: `${teacherName} fährt dieses Fahrzeug nicht.` })
  if (sent.to <= sent.from) refuse({ timeTo: 'Das Ende muss nach dem Anfang liegen.' })
  // When changing, the reservation's own id is left out so it can't clash with itself; when
  // creating, that id is NaN and excludes none. Times that merely touch are fine: 10:00 to 11:00
  // and 11:00 to 12:00 don't overlap.
  const isTaken = reservations(school).some(
    (one) =>
      one.vehicleId === sent.vehicleId && one.id !== Number(params.reservation) && isSameTime(one, sent),
  )
  if (isTaken) refuse({ timeFrom: 'Das Fahrzeug ist zu dieser Zeit schon reserviert.' })
  return sent
}

export const reserving = only(['school-administrator'], {
  'GET /vehicles/:id/reservations': (request) => {
    const { from = '', to } = request.query
    // A reservation must lie wholly within the asked days: it starts on or after the first and
    // ends on or before the last. Either bound may be missing.
    return reservations(request.school).filter(
      (one) =>
        one.vehicleId === vehicleOf(request) &&
        one.from.slice(0, 10) >= String(from) &&
        (!to || one.to.slice(0, 10) <= String(to)),
    )
  },
  'GET /vehicles/:id/reservations/:reservation': ({ school, params }) =>
    find(reservations(school), params.reservation),
  'POST /vehicles/:id/reservations': (request) => add(reservations(request.school), read(request)),
  'PUT /vehicles/:id/reservations/:reservation': (request) =>
    Object.assign(find(reservations(request.school), request.params.reservation), read(request)),
  'DELETE /vehicles/:id/reservations/:reservation': ({ school, params }) =>
    remove(reservations(school), params.reservation),
})
