import { addWeeks, isWithinInterval, parseISO } from 'date-fns'
import { TeacherEntity } from '@/entities'
import { AppointmentEntity, takesPart } from '@/entities/AppointmentEntity'
import type { AppointmentEvent, BroadcastAppointment } from '@/realtime/events'
import type { AppointmentRecord } from '@/services/AppointmentsApi'
import type { UserRecord } from '@/services/UserApi'

export type Viewer = Pick<UserRecord, 'type' | 'id' | 'teachersIds' | 'licensesIds'>

/** With all fields of an appointment: the service leaves out what is empty, or sends null. */
const complete = ({ studentsCount, ...record }: BroadcastAppointment) => ({
  ...new AppointmentEntity(record),
  studentsCount,
})
type Told = ReturnType<typeof complete>

/** The row that the user's calendar shows from now on, null for none; undefined leaves it as it is. */
type Outcome = AppointmentRecord | null | undefined

/** One broadcast goes to all: what it means for this user is settled here. */
export function outcomeOf(event: AppointmentEvent, record: BroadcastAppointment, viewer: Viewer): Outcome {
  const appointment = complete(record)
  if (event === 'AppointmentDeleted' || event === 'PracticeRequestDeclined') return null
  if (viewer.type === 'student' || viewer.type === 'elter') return forStudent(event, appointment, viewer)
  if (viewer.type === 'teacher' && appointment.teacherId !== viewer.id) return null
  if (event !== 'PlaceholderDeclined') return appointment
  return { ...appointment, isRequested: appointment.studentsIds.length > 0 }
}

function forStudent(event: AppointmentEvent, appointment: Told, student: Viewer): Outcome {
  const { type, studentsIds, isRequested, hasMultipleRequestsAllowed } = appointment
  const isMine = takesPart(student.id, appointment)
  const shown = {
    ...appointment,
    ...(type === 'PLACEHOLDER' && { isRequested: isMine }),
    ...((type === 'THEORY' || type === 'SIMULATOR') && { isSubscribed: isMine }),
  }
  if (isMine) return shown
  if (isClosedTo(student, appointment)) return null

  const isFull = type === 'THEORY' && !hasFreeSeats(appointment)
  const isTaken = type === 'PLACEHOLDER' && isRequested && !hasMultipleRequestsAllowed
  const isExam = type === 'THEORY' && appointment.group === 'exam'
  switch (event) {
    case 'PlaceholderRequested':
      return hasMultipleRequestsAllowed ? shown : null
    case 'TheoryParticipantAdded':
    case 'TheoryParticipantRemoved':
      return isFull || isExam ? null : shown
    case 'SimulatorSubscribed':
      return null
    case 'AppointmentCreated':
    case 'AppointmentUpdated':
    case 'AppointmentRestored': {
      // The student may have been taken out of it.
      if (isExam || (type === 'SIMULATOR' && studentsIds.length)) return null
      return isFull || isTaken ? undefined : shown
    }
    default:
      return shown
  }
}

const hasFreeSeats = ({ roomSize, studentsCount = 0 }: Told) => !roomSize || roomSize > studentsCount

/** What others do is shown for the own instructors alone, and offers only to those who may take them. */
function isClosedTo({ teachersIds, licensesIds }: Viewer, appointment: Told): boolean {
  const { type, group, teacherId, specialType, allowedLicenses } = appointment
  const isOwnTeacher = teachersIds?.includes(teacherId!)
  const hasLicense = allowedLicenses.some((id) => licensesIds?.includes(id))
  if (type === 'PLACEHOLDER')
    return !isOwnTeacher || !isWithinBookingLimit(appointment) || (allowedLicenses.length > 0 && !hasLicense)
  if (type === 'THEORY') return group === 'lesson' && hasFreeSeats(appointment) && !hasLicense
  if (type === 'SPECIAL' && specialType === 'PRETEST') return true
  return type !== 'SIMULATOR' && !isOwnTeacher
}

function isWithinBookingLimit({ teacherId, start }: Told) {
  const weeks = TeacherEntity.find(teacherId)?.bookingLimitMax
  const now = new Date()
  return !weeks || isWithinInterval(parseISO(start), { start: now, end: addWeeks(now, weeks) })
}
