/*
 * Plans services for a vehicle and settles conflicts with lessons. read compares the wanted time
 * with the lessons that use the vehicle and refuses, naming them, unless the office has listed
 * each for release. Released lessons lose the vehicle and their change is announced before the
 * service itself is stored. The overlap search is also used when availability is worked out.
 */
import { add, find, only, refuse, Refusal, remove, require, text, type Request } from '../answers'
import { notifyAbout } from '../appointment-notifications'
import { tell } from '../appointment-rules'
import { allAppointments, endOf, type Appointment } from '../appointments'
import { isSameTime, services, vehicleOf, type Period, type Service } from './services'
import { now } from '../dates'

const isDrivenIn = (vehicleId: number, { primaryVehicleId, secondaryVehicleId }: Appointment) =>
  primaryVehicleId === vehicleId || secondaryVehicleId === vehicleId

/**
 * Deleted lessons don't count, and a lesson that ends exactly when the period begins doesn't
 * overlap it.
 */
export const lessonsWith = ({ school }: Request, vehicleId: number, period: Period) =>
  allAppointments(school).filter(
    (one) =>
      !one.deletedAt && isDrivenIn(vehicleId, one) && isSameTime({ from: one.start, to: endOf(one) }, period),
  )

/** Without its first vehicle a lesson has no use for a second one. */
function takeVehicle(request: Request, vehicleId: number, lesson: Appointment) {
  // If the vehicle was the second one, the first stays; the second is cleared in both cases.
  if (lesson.primaryVehicleId === vehicleId) lesson.primaryVehicleId = null
  lesson.secondaryVehicleId = null
  // Announced after the change, so the lesson handed on already lacks the vehicle.
  tell(request, 'AppointmentUpdated', lesson)
  notifyAbout(request, 'AppointmentUpdatedNotification', lesson)
}

/** What the form says, once no lesson needs the vehicle in that time. */
function read(request: Request) {
  const { body, school } = request
  const vehicleId = vehicleOf(request)
  require(body, 'dateFrom', 'timeFrom', 'dateTo', 'timeTo')
  const period = { from: `${body.dateFrom} ${body.timeFrom}:00`, to: `${body.dateTo} ${body.timeTo}:00` }
  if (period.to <= period.from) refuse({ timeTo: 'Das Ende muss nach dem Anfang liegen.' })
  const given = (body.unassignVehicleFromAppointmentsIds ?? []) as number[]
  // With lessons 4 and 7 in the way and 4 given for release, 7 remains and the request is refused.
  const overlapIds = lessonsWith(request, vehicleId, period)
    .map(({ id }) => id)
    .filter((id) => !given.includes(id))
  if (overlapIds.length)
    throw new Refusal(422, 'Das Fahrzeug wird in dieser Zeit gefahren.', {}, { params: { overlapIds } })
  // This comes after all checks because it changes lessons and sends notices, which a later
  // refusal wouldn't undo.
  for (const id of given) takeVehicle(request, vehicleId, find(allAppointments(school), id))
  return { vehicleId, ...period, notes: text(body.notes) }
}

/**
 * isPast is worked out for each answer and isn't stored with the service.
 */
const listed = (service: Service) => ({
  ...service,
  labelFrom: service.from,
  labelTo: service.to,
  isPast: service.to < now(),
})

export const workshop = only(['school-administrator'], {
  'GET /vehicles/:id/services': (request) =>
    services(request.school)
      .filter(({ vehicleId }) => vehicleId === vehicleOf(request))
      .map(listed)
      .filter(({ isPast }) => !request.query.passed || isPast),
  'GET /vehicles/:id/services/:service': ({ school, params }) => {
    const { from, to, notes } = find(services(school), params.service)
    return { from, to, notes }
  },
  'POST /vehicles/:id/services': (request) => listed(add(services(request.school), read(request))),
  'PUT /vehicles/:id/services/:service': (request) => {
    // The service is looked up before read runs, since read may already take the vehicle from
    // lessons.
    const service = find(services(request.school), request.params.service)
    return listed(Object.assign(service, read(request)))
  },
  'DELETE /vehicles/:id/services/:service': ({ school, params }) => remove(services(school), params.service),
})
