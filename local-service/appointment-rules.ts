import { isSameDay, isSameISOWeek, parseISO } from 'date-fns'
import type { AppointmentType, Participant } from '../src/entities/AppointmentEntity'
import { spanOf } from '../src/helpers/wallClock'
import {
  date,
  find,
  flag,
  forbid,
  form,
  isStaff,
  list,
  missing,
  notFound,
  number,
  refuse,
  require,
  Refusal,
  text,
  type Request,
} from './answers'
import {
  allAppointments,
  idOf,
  idsOf,
  isDriven,
  shownToStaff,
  visibleTo,
  type Appointment,
} from './appointments'
import { now } from './dates'
import { checkPrice } from './products/prices'
import { lessonTypes } from './reference-data'
import { isHeldFromLesson } from './vehicles/held'
import { broadcast } from './websocket'

const types: Record<string, AppointmentType> = {
  offtimes: 'OFFTIME',
  placeholders: 'PLACEHOLDER',
  practices: 'PRACTICE',
  specials: 'SPECIAL',
  theories: 'THEORY',
  simulators: 'SIMULATOR',
}

export const typeOf = ({ params }: Request) => types[params.type ?? ''] ?? notFound()

/** Fields that a form may set; everything else of an appointment comes about by what is done with it. */
const writable = {
  start: date,
  duration: number,
  notes: text,
  meetingPlace: text,
  teacherId: number,
  officeId: number,
  studentsIds: list((id) => id),
  licenseId: number,
  lessonTypeId: number,
  isManualLesson: flag,
  primaryVehicleId: number,
  secondaryVehicleId: number,
  allowedLicenses: list(Number),
  notificationLicenses: list(Number),
  hasMultipleRequestsAllowed: flag,
  specialType: text,
  specialName: text,
  isWorkTime: flag,
  simulatorName: text,
  roomSize: number,
  theoryTopicId: text,
}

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

export function tell(request: Request, event: string, appointment: Appointment) {
  appointment.isAvailableForEvaluation = isDriven(appointment)
  const studentsCount = appointment.studentsIds.length
  const told = { ...shownToStaff(appointment), studentsCount }
  broadcast(request, `school-channel.${request.school.record.id}`, event, told)
  return appointment
}

/** The appointment of the address, if it is the user's to see. */
export function given(request: Request, type?: AppointmentType): Appointment {
  const { id } = find(visibleTo(request), request.params.id)
  const appointment = find(allAppointments(request.school), id)
  return type && appointment.type !== type ? notFound() : appointment
}

/** What was archived keeps its page. */
export const withArchived = (request: Request) =>
  find(visibleTo(request, allAppointments(request.school)), request.params.id)

/** As the user sees it now; who no longer takes part may not see it at all. */
export const answerOf = (request: Request, appointment: Appointment) =>
  visibleTo(request).find(({ id }) => id === appointment.id) ?? {
    ...appointment,
    isSubscribed: false,
    isRequested: false,
  }

export function overlapping({ school }: Request, one: Appointment) {
  const day = one.start.slice(0, 10)
  const { from, to } = spanOf(one)
  return allAppointments(school).filter(
    (other) =>
      other.start.startsWith(day) &&
      other.id !== one.id &&
      !other.deletedAt &&
      spanOf(other).from < to &&
      from < spanOf(other).to,
  )
}

/** Open slots give way to what is put over them; students and vehicles can't be in two places. */
export function makeRoom(request: Request, appointment: Appointment): number[] {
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
  if (isHeldFromLesson(request.school, appointment))
    refuse({ primaryVehicleId: 'Das Fahrzeug ist zu dieser Zeit reserviert oder in der Werkstatt.' })
  const ofTeacher = others.filter((other) => teacherId && other.teacherId === teacherId)
  if (!isStaff(request) && ofTeacher.some((other) => other.type !== 'PLACEHOLDER'))
    refuse({ start: 'Der Fahrlehrer hat zu dieser Zeit schon einen Termin.' })
  const replaced = ofTeacher.filter((other) => other.type === 'PLACEHOLDER' && !other.isRequested)
  for (const other of replaced) {
    other.deletedAt = now()
    tell(request, 'AppointmentDeleted', other)
  }
  return replaced.map(({ id }) => id)
}

/** What the form says, with the names and details that follow from it. */
export function filled(request: Request, type: AppointmentType, before: Appointment): Appointment {
  const { school, body, user } = request
  const named = Object.entries(writable).filter(([name]) => name in body)
  const sent = form(body, Object.fromEntries(named)) as Partial<Appointment>
  const one: Appointment = { ...before, ...sent, type }
  one.group = lessonTypes(school).find(({ id }) => id === one.lessonTypeId)?.group ?? null
  require({ ...one }, 'start', 'duration', ...needed(one))
  if ('studentsIds' in sent && one.studentsIds.some((id) => typeof id !== 'number'))
    refuse({ studentsIds: 'Teilnehmer werden mit ihren Nummern genannt.' })
  const isForStudents = type === 'PRACTICE' || one.group === 'exam' || one.specialType === 'PRETEST'
  if (isForStudents && !one.studentsIds.length) refuse({ studentsIds: missing })
  if (user.type === 'teacher' && one.teacherId !== user.id && type !== 'SPECIAL') forbid()
  const participants = idsOf(one)
  const student = type === 'PRACTICE' ? find(school.students, participants[0]) : undefined
  if (student && one.lessonTypeId !== before.lessonTypeId) checkPrice(school, student, one)
  const known = new Map(before.studentsIds.map((entry) => [idOf(entry), entry]))
  const attending = (id: number): Participant => {
    const entry = known.get(id)
    return typeof entry === 'object' ? entry : { id, isPresent: false, wasScannedWithQR: false }
  }
  return {
    ...one,
    studentsIds: type === 'THEORY' || type === 'SIMULATOR' ? participants.map(attending) : one.studentsIds,
    studentId: student?.id ?? null,
    studentName: student?.fullName ?? '',
    teacherName: school.teachers.find(({ id }) => id === one.teacherId)?.fullName ?? null,
  }
}

/** What the school lets a student book with the own balance, in a day and in a week. Staff may go beyond it. */
export function checkLimits({ school, studentId }: Request, lesson: Appointment) {
  const student = find(school.students, studentId)
  const { isBalanceLimitEnabled, balanceLimitAmount } = school.record
  if (student.quorvia && isBalanceLimitEnabled && student.availableBalance < balanceLimitAmount)
    throw new Refusal(422, 'Ihr Guthaben reicht für diesen Termin nicht aus.')
  const { maxLessonsAmountPerWeek, maxLessonsAmountPerDay, maxLessonsDurationPerDay } = student
  const booked = allAppointments(school).filter(
    (one) =>
      one.id !== lesson.id &&
      !one.deletedAt &&
      one.group !== 'exam' &&
      (one.isRequested || ['REQUESTED', 'ACCEPTED'].includes(one.status ?? '')) &&
      idsOf(one).includes(studentId!),
  )
  const minutesWith = (isCounted: (start: Date, chosen: Date) => boolean) =>
    booked
      .filter(({ start }) => isCounted(parseISO(start), parseISO(lesson.start)))
      .reduce((minutes, { duration }) => minutes + duration, lesson.duration)
  const [ofDay, ofWeek] = [minutesWith(isSameDay), minutesWith(isSameISOWeek)]
  const ofLesson = school.record.normalLessonDuration || 45
  if (ofWeek / ofLesson > (maxLessonsAmountPerWeek || Infinity))
    throw new Refusal(422, `Mehr als ${maxLessonsAmountPerWeek} Fahrstunden pro Woche sind nicht möglich.`)
  if (ofDay / ofLesson > (maxLessonsAmountPerDay || Infinity))
    throw new Refusal(422, `Mehr als ${maxLessonsAmountPerDay} Fahrstunden pro Tag sind nicht möglich.`)
  if (ofDay > (maxLessonsDurationPerDay || Infinity))
    throw new Refusal(422, `Mehr als ${maxLessonsDurationPerDay} Fahrminuten pro Tag sind nicht möglich.`)
}
