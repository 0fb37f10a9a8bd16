import { addDays, addWeeks, getISOWeek, getISOWeekYear, parseISO } from 'date-fns'
import type { AppointmentType } from '../src/entities/AppointmentEntity'
import {
  add,
  date,
  find,
  forbid,
  isStaff,
  missing,
  only,
  refuse,
  Refusal,
  require,
  type Answers,
  type Request,
} from './answers'
import { detailsOf, isDeletedForGood } from './appointment-details'
import { notifyAbout, notifyOfChange, notifyOfNew } from './appointment-notifications'
import {
  answerOf,
  checkLimits,
  filled,
  given,
  makeRoom,
  overlapping,
  tell,
  typeOf,
  withArchived,
} from './appointment-rules'
import { allAppointments, blank, idsOf, visibleTo, type Appointment } from './appointments'
import { now, timeOf } from './dates'
import { charge, costOf, giveBack, recharge, refund, takeAgain } from './payments/lessons'

/** The starts of an appointment's copies in the next weeks, but for the days that stay free. */
const startsOfCopies = ({ start }: Appointment, { copyForNrOfWeeks, exceptedDays = [] }: Request['body']) =>
  Array.from({ length: Math.min(Number(copyForNrOfWeeks ?? 0), 52) }, (_, week) =>
    timeOf(addWeeks(parseISO(start), week + 1)),
  ).filter((start) => !(exceptedDays as string[]).includes(start.slice(0, 10)))

/** Puts new appointments into the calendar, and names the open slots that have given way. */
function enter(request: Request, drafts: Appointment[]) {
  const overlapIds: number[] = []
  const items = drafts.map((draft) => {
    overlapIds.push(...makeRoom(request, draft))
    return add(allAppointments(request.school), draft)
  })
  for (const item of items) {
    charge(request, item)
    tell(request, 'AppointmentCreated', item)
    notifyOfNew(request, item)
  }
  return { items, overlapIds }
}

function create(request: Request, type: AppointmentType) {
  const { studentId, body, user } = request
  const createdAt = now()
  const draft = filled(request, type, { ...blank, createdAt, createdBy: user.fullName })
  if (type === 'PRACTICE') draft.status = 'ACCEPTED'
  if (studentId !== undefined) bookedByStudent(request, draft)
  else if (type === 'PRACTICE') checkBalance(request, draft)
  const copies = startsOfCopies(draft, body).map((start) => ({ ...draft, start }))
  const { items, overlapIds } = enter(request, [draft, ...copies])
  return { items: items.map((item) => answerOf(request, item)), overlapIds, teacherId: draft.teacherId }
}

/** Staff book whoever has no balance left only where the school allows it. */
function checkBalance({ school }: Request, lesson: Appointment) {
  const { quorvia, balance, fullName } = find(school.students, lesson.studentId)
  if (quorvia && balance <= 0 && !school.record.isNegativeBalanceAllowed)
    refuse({ studentsIds: `${fullName} hat kein Guthaben.` })
}

function bookedByStudent(request: Request, lesson: Appointment) {
  const { school, studentId, user } = request
  const student = find(school.students, studentId)
  const teacher = find(school.teachers, lesson.teacherId)
  if (user.type === 'elter' || lesson.type !== 'PRACTICE' || idsOf(lesson).some((id) => id !== studentId))
    forbid()
  if (!student.teachersIds.includes(teacher.id) || teacher.onlyPlaceholdersBooking)
    refuse({ teacherId: 'Bei diesem Fahrlehrer können Sie keine Termine anlegen.' })
  if (lesson.start < now()) refuse({ start: 'Der Termin liegt in der Vergangenheit.' })
  const { bookingLimitMax: weeks } = teacher
  if (weeks && lesson.start > timeOf(addWeeks(new Date(), weeks)))
    refuse({ start: `Termine sind bis ${weeks} Wochen im Voraus buchbar.` })
  checkLimits(request, lesson)
  if (!teacher.studentCanCreatePractice) lesson.status = 'REQUESTED'
}

/** Takes an appointment out of the calendar and gives the money back. */
function cancel(request: Request, one: Appointment) {
  Object.assign(one, { deletedAt: now(), deletedBy: request.user.fullName })
  if (one.status === 'REQUESTED') charge(request, one)
  else giveBack(request, one)
}

/** Some instructors offer the time of a cancelled lesson again. */
export function remove(request: Request, one: Appointment, event = 'AppointmentDeleted'): Appointment[] {
  const { school } = request
  cancel(request, one)
  tell(request, event, one)
  const isDeclined = event === 'PracticeRequestDeclined'
  const isWithdrawn = one.status === 'REQUESTED' && !isStaff(request)
  notifyAbout(request, isDeclined ? 'PracticeDeclinedNotification' : 'AppointmentDeletedNotification', one)
  const teacher = school.teachers.find(({ id }) => id === one.teacherId)
  if (one.type !== 'PRACTICE' || isWithdrawn || !teacher?.automaticPlaceholder || one.start < now()) return []
  const { start, duration, teacherId, teacherName } = one
  const slot = { ...blank, type: 'PLACEHOLDER' as const, start, duration, teacherId, teacherName }
  return [tell(request, 'AppointmentCreated', add(allAppointments(school), slot))]
}

/** Students can go back on what they have booked until some days before. */
export function checkNotice({ school }: Request, { start }: Appointment) {
  const { studentCanDeletePractice, nonDeletablePeriod } = school.record
  if (!studentCanDeletePractice || start <= timeOf(addDays(new Date(), nonDeletablePeriod ?? 0)))
    forbid('Dieser Termin kann nicht mehr abgesagt werden.')
}

export function mayDelete(request: Request, one: Appointment) {
  if (isStaff(request)) return
  const isOwn = request.user.type === 'student' && idsOf(one).includes(request.studentId!)
  if (!isOwn || one.type !== 'PRACTICE') forbid()
  if (one.status !== 'REQUESTED') checkNotice(request, one)
}

/** What a copy doesn't take over. */
const { id, cost, refundedAmount, boughtAt, hasSignature, evaluation } = blank
const untouched = { id, cost, refundedAmount, boughtAt, hasSignature, evaluation }

const ofStaff = only(['school-administrator', 'teacher'], {
  'POST /appointments/:type/:id/restore': (request) => {
    const { id, deletedAt } = withArchived(request)
    const one = find(allAppointments(request.school), id)
    if (!deletedAt || isDeletedForGood(one))
      throw new Refusal(422, 'Dieser Termin kann nicht wiederhergestellt werden.')
    const students = idsOf(one)
    const overlapIds = overlapping(request, one)
      .filter(({ type }) => type !== 'PLACEHOLDER')
      .filter(
        (other) => other.teacherId === one.teacherId || idsOf(other).some((id) => students.includes(id)),
      )
      .map((other) => other.id)
    if (overlapIds.length)
      throw new Refusal(422, 'Zu dieser Zeit gibt es schon andere Termine.', {}, { params: { overlapIds } })
    makeRoom(request, one)
    one.deletedAt = null
    takeAgain(request, one)
    notifyAbout(request, 'AppointmentRestoredNotification', one)
    return tell(request, 'AppointmentRestored', one)
  },

  'PUT /appointments/:id/drag-n-drop': (request) => {
    const one = given(request)
    const moved = { ...one, start: date(request.body.start) ?? refuse({ start: missing }) }
    makeRoom(request, moved)
    one.start = moved.start
    notifyAbout(request, 'AppointmentUpdatedNotification', one)
    return tell(request, 'AppointmentUpdated', one)
  },

  'DELETE /appointments': (request) => {
    const ids = request.body.appointmentsIds as number[]
    const chosen = ids.map((id) => find(visibleTo(request), id))
    const created = chosen.flatMap(({ id }) => remove(request, find(allAppointments(request.school), id)))
    return { deleted: ids, created }
  },

  'POST /appointments/week-copy': (request) => {
    const { body } = request
    require(body, 'copyForNrOfWeeks', 'nrOfWeek', 'year')
    const week = visibleTo(request).filter(
      ({ type, teacherId, start, isRequested }) =>
        (body.eventTypes as string[]).includes(type) &&
        !isRequested &&
        (!body.teacherId || teacherId === body.teacherId) &&
        getISOWeek(parseISO(start)) === body.nrOfWeek &&
        getISOWeekYear(parseISO(start)) === body.year,
    )
    if (!week.length) throw new Refusal(422, 'In dieser Woche gibt es nichts zu kopieren.')
    const copies = week.flatMap((one) => {
      const copy = { ...one, ...untouched, status: one.status && ('ACCEPTED' as const) }
      return startsOfCopies(one, body).map((start) => ({ ...copy, start }))
    })
    return enter(request, copies)
  },

  'POST /appointments/practices/:id/missed': (request) => {
    const lesson = given(request, 'PRACTICE')
    if (lesson.start > now()) throw new Refusal(422, 'Der Termin hat noch nicht begonnen.')
    return tell(
      request,
      'AppointmentUpdated',
      Object.assign(lesson, { status: 'MISSED', hasSignature: false }),
    )
  },

  'POST /appointments/practices/:id/refund': (request) => {
    const lesson = given(request, 'PRACTICE')
    refund(request, lesson)
    return tell(request, 'AppointmentUpdated', lesson)
  },

  'GET /appointments/:id/signature': ({ school, params }) =>
    school.signatures[`appointment-${params.id}`] ?? '',

  'POST /appointments/:id/signature': (request) => {
    require(request.body, 'signature')
    const one = given(request)
    request.school.signatures[`appointment-${one.id}`] = String(request.body.signature)
    return tell(request, 'AppointmentUpdated', Object.assign(one, { hasSignature: true }))
  },
})

export const appointmentChanges: Answers = {
  ...ofStaff,

  'GET /appointments/:id': (request) => {
    const one = withArchived(request)
    return { ...detailsOf(request, one), cost: one.cost || costOf(request.school, one) }
  },

  'POST /appointments/:type': (request) => create(request, typeOf(request)),

  'PUT /appointments/:type/:id': (request) => {
    if (!isStaff(request)) forbid()
    const one = given(request)
    const changed = filled(request, typeOf(request), one)
    const overlapIds = makeRoom(request, changed)
    const before = { ...one }
    recharge(request, before, Object.assign(one, changed))
    tell(request, 'AppointmentUpdated', one)
    notifyOfChange(request, before, one)
    // Who has asked for a slot has asked for that one alone.
    const copy = { ...one, ...untouched, ...(one.isRequested && { isRequested: false, studentsIds: [] }) }
    const copies = enter(
      request,
      startsOfCopies(one, request.body).map((start) => ({ ...copy, start })),
    )
    return {
      items: [one, ...copies.items].map((item) => answerOf(request, item)),
      overlapIds: [...overlapIds, ...copies.overlapIds],
      teacherId: one.teacherId,
    }
  },

  'DELETE /appointments/:type/:id': (request) => {
    const one = given(request, typeOf(request))
    mayDelete(request, one)
    return { created: remove(request, one) }
  },
}
