import { addDays, addMinutes, format, getISOWeek, getISOWeekYear, parseISO } from 'date-fns'
import type { AppointmentType, Participant } from '../src/entities/AppointmentEntity'
import { add, find, notFound, only, refuse, Refusal, require, type Answers, type Request } from './answers'
import {
  allAppointments,
  blank,
  hasFreeSeats,
  idOf,
  idsOf,
  shownToStaff,
  visibleTo,
  type Appointment,
} from './appointments'
import { detailsOf, isDeletedForGood } from './appointment-details'
import type { Student } from './people'
import { lessonTypes } from './reference-data'
import { broadcast } from './websocket'

const types: Record<string, AppointmentType> = {
  offtimes: 'OFFTIME',
  placeholders: 'PLACEHOLDER',
  practices: 'PRACTICE',
  specials: 'SPECIAL',
  theories: 'THEORY',
  simulators: 'SIMULATOR',
}

const typeOf = ({ params }: Request) => types[params.type ?? ''] ?? notFound()

/** Fields that a form may set; everything else of an appointment comes about by what is done with it. */
const writable = [
  ...['start', 'duration', 'notes', 'meetingPlace', 'teacherId', 'officeId', 'studentsIds', 'licenseId'],
  ...['lessonTypeId', 'isManualLesson', 'primaryVehicleId', 'secondaryVehicleId', 'allowedLicenses'],
  ...['notificationLicenses', 'hasMultipleRequestsAllowed', 'specialType', 'specialName', 'isWorkTime'],
  ...['simulatorName', 'roomSize', 'theoryTopicId'],
]

function needed({ type, specialType, group }: Appointment): string[] {
  switch (type) {
    case 'PRACTICE':
      return ['teacherId', 'licenseId', 'lessonTypeId']
    case 'THEORY':
      return ['lessonTypeId', group === 'exam' ? 'licenseId' : 'teacherId']
    case 'SIMULATOR':
      return ['lessonTypeId', 'officeId', 'simulatorName']
    case 'SPECIAL':
      return { STANDARD: ['teacherId', 'specialName'], PRETEST: ['officeId'], OFFICE: ['specialName'] }[
        specialType ?? 'STANDARD'
      ]
    default:
      return ['teacherId']
  }
}

const timeOf = (moment: Date) => format(moment, 'yyyy-MM-dd HH:mm:ss')
const endOf = ({ start, duration }: Appointment) => timeOf(addMinutes(parseISO(start), duration))
const isStaff = ({ studentId }: Request) => studentId === undefined
const forbid = (message = 'Dazu haben Sie keine Berechtigung.') => {
  throw new Refusal(403, message)
}

function tell(request: Request, event: string, appointment: Appointment) {
  const studentsCount = appointment.studentsIds.length
  const told = { ...shownToStaff(appointment), studentsCount }
  broadcast(request, `school-channel.${request.school.record.id}`, event, told)
  return appointment
}

/** The appointment of the address, if it is the user's to see. */
function given(request: Request, type?: AppointmentType): Appointment {
  const { id } = find(visibleTo(request), request.params.id)
  const appointment = find(allAppointments(request.school), id)
  return type && appointment.type !== type ? notFound() : appointment
}

/** What was archived keeps its page. */
const withArchived = (request: Request) =>
  find(visibleTo(request, allAppointments(request.school)), request.params.id)

/** As the user sees it now; who no longer takes part may not see it at all. */
const answerOf = (request: Request, appointment: Appointment) =>
  visibleTo(request).find(({ id }) => id === appointment.id) ?? {
    ...appointment,
    isSubscribed: false,
    isRequested: false,
  }

const cents = (sum: number) => Math.round(sum * 100) / 100

/** Euros for 45 minutes. */
export const lessonPrice = 65

function costOf({ school }: Request, { type, lessonTypeId, duration, studentsIds }: Appointment) {
  const isPaid = lessonTypes(school).find(({ id }) => id === lessonTypeId)?.payable === 'payable'
  const isBooked = ['PRACTICE', 'SIMULATOR'].includes(type) && studentsIds.length > 0
  return isPaid && isBooked ? cents((duration / 45) * lessonPrice) : 0
}

/** Who drives. */
const learner = ({ school }: Request, lesson: Appointment) => find(school.students, idsOf(lesson)[0])

/** Open requests only hold the money: they lower what is available, not the balance. */
function pay(request: Request, student: Student, amount: number, isHeld = false) {
  student.availableBalance = cents(student.availableBalance - amount)
  if (!isHeld) student.balance = cents(student.balance - amount)
  const { id: studentId, balance, availableBalance, userId } = student
  const change = { studentId, balance, availableBalance }
  // The own devices hear of it too: no answer brings the balance.
  const { school } = request
  broadcast({ school }, `school-channel.${school.record.id}`, 'StudentBalanceUpdated', change)
  broadcast({ school }, `user.${userId}`, 'StudentBalanceUpdated', change)
}

function overlapping({ school }: Request, one: Appointment) {
  const day = one.start.slice(0, 10)
  return allAppointments(school).filter(
    (other) =>
      other.start.startsWith(day) &&
      other.id !== one.id &&
      !other.deletedAt &&
      other.start < endOf(one) &&
      one.start < endOf(other),
  )
}

/** Open slots give way to what is put over them; students and vehicles can't be in two places. */
function makeRoom(request: Request, appointment: Appointment): number[] {
  const { type, teacherId, primaryVehicleId } = appointment
  const others = overlapping(request, appointment)
  const students = new Set(idsOf(appointment))
  if (
    type !== 'PLACEHOLDER' &&
    others.some((other) => other.type !== 'PLACEHOLDER' && idsOf(other).some((id) => students.has(id)))
  )
    refuse({ studentsIds: 'Der Fahrschüler hat zu dieser Zeit schon einen Termin.' })
  if (primaryVehicleId && others.some((other) => other.primaryVehicleId === primaryVehicleId))
    refuse({ primaryVehicleId: 'Das Fahrzeug ist zu dieser Zeit schon vergeben.' })
  const ofTeacher = others.filter((other) => teacherId && other.teacherId === teacherId)
  if (!isStaff(request) && ofTeacher.some((other) => other.type !== 'PLACEHOLDER'))
    refuse({ start: 'Der Fahrlehrer hat zu dieser Zeit schon einen Termin.' })
  const replaced = ofTeacher.filter((other) => other.type === 'PLACEHOLDER' && !other.isRequested)
  for (const other of replaced) {
    other.deletedAt = timeOf(new Date())
    // Not every answer names what it took away, so the own calendar hears of it too.
    tell({ ...request, socketId: undefined }, 'AppointmentDeleted', other)
  }
  return replaced.map(({ id }) => id)
}

/** What the form says, with the names and details that follow from it. */
function filled(request: Request, type: AppointmentType, before: Appointment): Appointment {
  const { school, body, user } = request
  const sent = Object.fromEntries(writable.filter((name) => name in body).map((name) => [name, body[name]]))
  const one: Appointment = { ...before, ...sent, type }
  one.group = lessonTypes(school).find(({ id }) => id === one.lessonTypeId)?.group ?? null
  require({ ...one }, 'start', 'duration', ...needed(one))
  const isForStudents = type === 'PRACTICE' || one.group === 'exam' || one.specialType === 'PRETEST'
  if (isForStudents && !one.studentsIds.length) refuse({ studentsIds: 'Dieses Feld muss ausgefüllt sein.' })
  if (user.type === 'teacher' && one.teacherId !== user.id && type !== 'SPECIAL') forbid()
  const participants = idsOf(one)
  const student = type === 'PRACTICE' ? find(school.students, participants[0]) : undefined
  const known = new Map(before.studentsIds.map((entry) => [idOf(entry), entry]))
  const attending = (id: number): Participant => {
    const entry = known.get(id)
    return typeof entry === 'object' ? entry : { id, isPresent: false, wasScannedWithQR: false }
  }
  return {
    ...one,
    studentsIds: type === 'THEORY' ? participants.map(attending) : one.studentsIds,
    studentId: student?.id ?? null,
    studentName: student?.fullName ?? '',
    teacherName: school.teachers.find(({ id }) => id === one.teacherId)?.fullName ?? null,
  }
}

function create(request: Request, type: AppointmentType) {
  const { school, studentId, body, user } = request
  const createdAt = timeOf(new Date())
  const draft = filled(request, type, { ...blank, createdAt, createdBy: user.fullName })
  if (type === 'PRACTICE') draft.status = 'ACCEPTED'
  if (studentId !== undefined) bookedByStudent(request, draft)
  const skipped = body.exceptedDays as string[] | undefined
  const overlapIds: number[] = []
  const items: Appointment[] = []
  for (let week = 0; week <= Number(body.copyForNrOfWeeks ?? 0); week++) {
    const start = timeOf(addDays(parseISO(draft.start), week * 7))
    if (week && skipped?.includes(start.slice(0, 10))) continue
    const copy = { ...draft, start }
    overlapIds.push(...makeRoom(request, copy))
    items.push(add(allAppointments(school), copy))
  }
  for (const item of items) {
    settle(request, item)
    tell(request, 'AppointmentCreated', item)
  }
  return { items: items.map((item) => answerOf(request, item)), overlapIds, teacherId: draft.teacherId }
}

function bookedByStudent(request: Request, lesson: Appointment) {
  const { school, studentId, user } = request
  const student = find(school.students, studentId)
  const teacher = find(school.teachers, lesson.teacherId)
  if (user.type === 'elter' || lesson.type !== 'PRACTICE' || idsOf(lesson).some((id) => id !== studentId))
    forbid()
  if (!student.teachersIds.includes(teacher.id) || teacher.onlyPlaceholdersBooking)
    refuse({ teacherId: 'Bei diesem Fahrlehrer können Sie keine Termine anlegen.' })
  if (lesson.start < timeOf(new Date())) refuse({ start: 'Der Termin liegt in der Vergangenheit.' })
  const { isBalanceLimitEnabled, balanceLimitAmount } = school.record
  if (isBalanceLimitEnabled && student.availableBalance - costOf(request, lesson) < balanceLimitAmount)
    throw new Refusal(422, 'Ihr Guthaben reicht für diesen Termin nicht aus.')
  if (!teacher.studentCanCreatePractice) lesson.status = 'REQUESTED'
}

/** Charges what was booked, or holds the money of a lesson that was asked for. */
function settle(request: Request, lesson: Appointment) {
  const cost = costOf(request, lesson)
  if (cost === lesson.cost) return
  const student = learner(request, lesson)
  pay(request, student, cost - lesson.cost, lesson.status === 'REQUESTED')
  lesson.cost = cost
  if (lesson.status === 'REQUESTED') return
  Object.assign(lesson, { boughtAt: timeOf(new Date()), priceCategoryId: student.priceCategoryId })
}

function accept(request: Request, lesson: Appointment) {
  const student = learner(request, lesson)
  // What the request held is charged now.
  if (lesson.status === 'REQUESTED') student.availableBalance += lesson.cost
  Object.assign(lesson, { status: 'ACCEPTED', isRequested: false, cost: 0 })
  settle(request, lesson)
}

/** Takes an appointment out of the calendar and gives the money back. */
function cancel(request: Request, one: Appointment) {
  if (one.cost) pay(request, learner(request, one), one.refundedAmount - one.cost, one.status === 'REQUESTED')
  Object.assign(one, { deletedAt: timeOf(new Date()), cost: 0, refundedAmount: 0 })
}

/** Some instructors offer the time of a cancelled lesson again. */
function remove(request: Request, one: Appointment, event = 'AppointmentDeleted'): Appointment[] {
  const { school } = request
  cancel(request, one)
  tell(request, event, one)
  const teacher = school.teachers.find(({ id }) => id === one.teacherId)
  if (one.type !== 'PRACTICE' || !teacher?.automaticPlaceholder || one.start < timeOf(new Date())) return []
  const { start, duration, teacherId, teacherName } = one
  const slot = { ...blank, type: 'PLACEHOLDER' as const, start, duration, teacherId, teacherName }
  return [tell(request, 'AppointmentCreated', add(allAppointments(school), slot))]
}

/** Students can go back on what they have booked until some days before. */
function checkNotice({ school }: Request, { start }: Appointment) {
  const { studentCanDeletePractice, nonDeletablePeriod } = school.record
  if (!studentCanDeletePractice || start <= timeOf(addDays(new Date(), nonDeletablePeriod ?? 0)))
    forbid('Dieser Termin kann nicht mehr abgesagt werden.')
}

function mayDelete(request: Request, one: Appointment) {
  if (isStaff(request)) return
  const isOwn = request.user.type === 'student' && idsOf(one).includes(request.studentId!)
  if (!isOwn || one.type !== 'PRACTICE') forbid()
  if (one.status !== 'REQUESTED') checkNotice(request, one)
}

const staff = only(['school-administrator', 'teacher'], {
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
    if (one.status === 'ACCEPTED' || one.type === 'SIMULATOR') settle(request, one)
    return tell(request, 'AppointmentRestored', one)
  },

  'PUT /appointments/:id/drag-n-drop': (request) => {
    const one = given(request)
    const moved = { ...one, start: String(request.body.start) }
    makeRoom(request, moved)
    const isPast = moved.start < timeOf(new Date())
    const isAvailableForEvaluation = isPast && one.type === 'PRACTICE' && one.status === 'ACCEPTED'
    return tell(
      request,
      'AppointmentUpdated',
      Object.assign(one, { start: moved.start, isAvailableForEvaluation }),
    )
  },

  'DELETE /appointments': (request) => {
    const ids = request.body.appointmentsIds as number[]
    const chosen = ids.map((id) => find(visibleTo(request), id))
    const created = chosen.flatMap(({ id }) => remove(request, find(allAppointments(request.school), id)))
    return { deleted: ids, created }
  },

  'POST /appointments/week-copy': (request) => {
    const { school, body } = request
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
    const items: Appointment[] = []
    const overlapIds: number[] = []
    for (let distance = 1; distance <= Number(body.copyForNrOfWeeks); distance++)
      for (const one of week) {
        const start = timeOf(addDays(parseISO(one.start), distance * 7))
        if ((body.exceptedDays as string[]).includes(start.slice(0, 10))) continue
        const copy = { ...one, start }
        overlapIds.push(...makeRoom(request, { ...copy, id: 0 }))
        items.push(add(allAppointments(school), copy))
      }
    for (const item of items) tell(request, 'AppointmentCreated', item)
    return { items, overlapIds }
  },

  'PUT /appointments/placeholders/:id/confirm': (request) => {
    const slot = given(request, 'PLACEHOLDER')
    const lesson = filled(request, 'PRACTICE', slot)
    makeRoom(request, lesson)
    Object.assign(slot, lesson, { status: 'ACCEPTED', isRequested: false })
    settle(request, slot)
    return tell(request, 'PlaceholderConfirmed', slot)
  },
  'PUT /appointments/practices/:id/confirm': (request) => {
    const lesson = given(request, 'PRACTICE')
    const confirmed = filled(request, 'PRACTICE', lesson)
    makeRoom(request, confirmed)
    accept(request, Object.assign(lesson, confirmed))
    return tell(request, 'PracticeRequestConfirmed', lesson)
  },

  'POST /appointments/practices/:id/missed': (request) => {
    const lesson = given(request, 'PRACTICE')
    if (lesson.start > timeOf(new Date())) throw new Refusal(422, 'Der Termin hat noch nicht begonnen.')
    return tell(
      request,
      'AppointmentUpdated',
      Object.assign(lesson, { status: 'MISSED', hasSignature: false }),
    )
  },
  'POST /appointments/practices/:id/refund': (request) => {
    const lesson = given(request, 'PRACTICE')
    const student = learner(request, lesson)
    const { useJoker } = request.body
    if (!['MISSED', 'MISSED_PARTIALLY_REFUNDED'].includes(lesson.status ?? ''))
      throw new Refusal(422, 'Nur versäumte Fahrstunden werden erstattet.')
    const cost = lesson.cost || costOf(request, lesson)
    const open = cost - lesson.refundedAmount
    const amount = useJoker ? open : Number(request.body.amount)
    if (useJoker && !student.joker) throw new Refusal(422, 'Der Joker ist schon verbraucht.')
    if (!(amount > 0) || amount > open + 0.005)
      refuse({ amount: 'Dieser Betrag kann nicht erstattet werden.' })
    pay(request, student, -amount)
    if (useJoker) student.joker = false
    const isWhole = open - amount < 0.005
    const status = useJoker ? 'JOKER_REFUNDED' : isWhole ? 'MISSED_REFUNDED' : 'MISSED_PARTIALLY_REFUNDED'
    Object.assign(lesson, { status, cost, refundedAmount: cents(lesson.refundedAmount + amount) })
    return tell(request, 'AppointmentUpdated', lesson)
  },

  'PUT /appointments/theories/:id/confirm': (request) => {
    const theory = given(request, 'THEORY')
    const [id] = request.body.studentsIds as number[]
    const wasScannedWithQR = Boolean(request.body.wasScannedWithQR)
    theory.studentsIds = theory.studentsIds.map((one) =>
      id !== undefined && idOf(one) === id ? { id, isPresent: true, wasScannedWithQR } : one,
    )
    return tell(request, 'AppointmentUpdated', theory)
  },
  'DELETE /insights/appointment/:id/evaluation': (request) => {
    Object.assign(given(request), { evaluation: null })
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

/** Whom a request is about. Students act for themselves; parents only read along. */
function participants({ user, studentId, body }: Request): number[] {
  const ids = (body.studentsIds as number[] | undefined) ?? []
  if (user.type === 'elter' || (studentId !== undefined && ids.some((id) => id !== studentId))) forbid()
  return studentId === undefined ? ids : [studentId]
}

const participant = (request: Request): number => participants(request)[0] ?? notFound()

export const calendar: Answers = {
  ...staff,

  'GET /calendar': (request) => {
    const { from = '', to = '9999', teachers } = request.query
    return visibleTo(request).filter(
      ({ start, teacherId }) =>
        start.slice(0, 10) >= String(from) &&
        start.slice(0, 10) <= String(to) &&
        (!Array.isArray(teachers) || teacherId === null || teachers.includes(String(teacherId))),
    )
  },
  'GET /calendar/:id': (request) => find(visibleTo(request), request.params.id),
  'GET /appointments/:id': (request) => {
    const one = withArchived(request)
    return { ...detailsOf(request, one), cost: one.cost || costOf(request, one) }
  },

  'POST /appointments/:type': (request) => create(request, typeOf(request)),
  'PUT /appointments/:type/:id': (request) => {
    if (!isStaff(request)) forbid()
    const one = given(request)
    const changed = filled(request, typeOf(request), one)
    const overlapIds = makeRoom(request, changed)
    Object.assign(one, changed)
    if (one.status === 'ACCEPTED' || one.type === 'SIMULATOR') settle(request, one)
    tell(request, 'AppointmentUpdated', one)
    return { items: [answerOf(request, one)], overlapIds, teacherId: one.teacherId }
  },
  'DELETE /appointments/:type/:id': (request) => {
    const one = given(request, typeOf(request))
    mayDelete(request, one)
    return { created: remove(request, one) }
  },

  'POST /appointments/placeholders/:id/request': (request) => {
    const id = participant(request)
    const slot = given(request, 'PLACEHOLDER')
    if (slot.isRequested && !slot.hasMultipleRequestsAllowed)
      throw new Refusal(422, 'Dieser Termin wurde gerade vergeben.')
    const { licenseId, meetingPlace } = request.body as { licenseId: number; meetingPlace: string }
    const others = slot.studentsIds.filter((one) => idOf(one) !== id)
    slot.studentsIds = [...others, { id, licenseId, meetingPlace }]
    slot.isRequested = true
    tell(request, 'PlaceholderRequested', slot)
    return answerOf(request, slot)
  },
  'DELETE /appointments/placeholders/:id/decline': (request) => {
    if (request.user.type === 'elter') forbid()
    const slot = given(request, 'PLACEHOLDER')
    slot.studentsIds = slot.studentsIds.filter((one) => !isStaff(request) && idOf(one) !== request.studentId)
    slot.isRequested = slot.studentsIds.length > 0
    tell(request, 'PlaceholderDeclined', slot)
    return answerOf(request, slot)
  },
  'DELETE /appointments/practices/:id/decline': (request) => {
    const lesson = given(request, 'PRACTICE')
    if (lesson.status !== 'REQUESTED') throw new Refusal(422, 'Der Termin ist keine Anfrage mehr.')
    mayDelete(request, lesson)
    return { deleted: [lesson.id], created: remove(request, lesson, 'PracticeRequestDeclined') }
  },

  'POST /appointments/theories/:id/subscribe': (request) => {
    // Students no longer see a lesson that has just filled up, but learn why they can't join.
    const lesson = find(allAppointments(request.school), request.params.id)
    const joining = participants(request).filter((one) => !idsOf(lesson).includes(one))
    if (joining.length && !hasFreeSeats(lesson)) throw new Refusal(422, 'Es ist kein Platz mehr frei.')
    const theory = given(request, 'THEORY')
    const wasScannedWithQR = Boolean(request.body.wasScannedWithQR)
    for (const id of joining) {
      if (!hasFreeSeats(theory)) throw new Refusal(422, 'Es ist kein Platz mehr frei.')
      theory.studentsIds = [...theory.studentsIds, { id, isPresent: wasScannedWithQR, wasScannedWithQR }]
    }
    tell(request, 'TheoryParticipantAdded', theory)
    return answerOf(request, theory)
  },
  'DELETE /appointments/theories/:id/unsubscribe': (request) => {
    const leaving = participants(request)
    const theory = given(request, 'THEORY')
    theory.studentsIds = theory.studentsIds.filter((one) => !leaving.includes(idOf(one)))
    tell(request, 'TheoryParticipantRemoved', theory)
    return answerOf(request, theory)
  },
  'POST /appointments/simulators/:id/subscribe': (request) => {
    const id = participant(request)
    const session = given(request, 'SIMULATOR')
    if (session.studentsIds.length) throw new Refusal(422, 'Dieser Termin wurde gerade vergeben.')
    const { licenseId, lessonTypeId } = request.body as { licenseId: number; lessonTypeId: number }
    Object.assign(session, { studentsIds: [id], licenseId, lessonTypeId })
    settle(request, session)
    tell(request, 'SimulatorSubscribed', session)
    return answerOf(request, session)
  },
  'DELETE /appointments/simulators/:id/unsubscribe': (request) => {
    if (request.user.type === 'elter') forbid()
    const session = given(request, 'SIMULATOR')
    if (!isStaff(request)) checkNotice(request, session)
    if (session.cost) pay(request, learner(request, session), -session.cost)
    Object.assign(session, { studentsIds: [], licenseId: null, cost: 0 })
    tell(request, 'SimulatorUnsubscribed', session)
    return answerOf(request, session)
  },
}
