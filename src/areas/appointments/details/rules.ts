/*
 * Decides from type, status and time what an appointment is and what a user may do with it.
 * allowedActions is given the present moment and reads no clock or store, so the same input gives
 * the same actions. The small predicates tell requests and the kinds that are deleted instead of
 * archived; it relies on them to bar a removal and to choose between these two.
 */
import { addDays, isAfter, isBefore, parseISO } from 'date-fns'
import type { AppointmentDetails } from '@/services/AppointmentsApi'
import type { UserType } from '@/services/UserApi'

type Kind = { type?: string | null; status?: string | null }

export const isRequestedPractice = ({ type, status }: Kind) => type === 'PRACTICE' && status === 'REQUESTED'

/** These are not archived: nothing brings them back. */
export const isDeletedForGood = (one: Kind) =>
  one.type === 'OFFTIME' || one.type === 'PLACEHOLDER' || isRequestedPractice(one)

/** Students wait in it for an answer. */
export const canHaveRequests = (one: Kind) => one.type === 'PLACEHOLDER' || isRequestedPractice(one)

export type ExamType = 'theory_exam' | 'practice_exam' | 'mtl_exam'

/**
 * Several lesson types lead to the same exam; an appointment without a lesson type, or with an
 * ordinary one, gives undefined.
 */
const examTypes: Record<string, ExamType | undefined> = {
  'lesson_type.theory_exam': 'theory_exam',
  'lesson_type.theory_repeated_exam': 'theory_exam',
  'lesson_type.exam': 'practice_exam',
  'lesson_type.repeated_exam': 'practice_exam',
  'lesson_type.gratis_exam': 'practice_exam',
  'lesson_type.mtl_exam': 'mtl_exam',
}

/** The exam that the appointment is, if it is one. */
export const examTypeOf = ({ lessonType }: AppointmentDetails) => examTypes[lessonType ?? '']

/** What can be done with an appointment. */
export type DetailsAction = 'book' | 'abandon' | 'decline' | 'delete' | 'archive'

interface Circumstances {
  /** Of the account: parents only read along, also for a child. */
  userType: UserType | undefined
  school: { studentCanDeletePractice: boolean | null; nonDeletablePeriod: number | null }
  now: Date
}

export function allowedActions(
  appointment: AppointmentDetails,
  { userType, school, now }: Circumstances,
): DetailsAction[] {
  const { type, status, isRequested, isSubscribed } = appointment
  const start = parseISO(appointment.start)
  // A pending request bars teachers and administrators from removing the appointment.
  const isPending = isRequestedPractice(appointment) || (type === 'PLACEHOLDER' && isRequested)
  const isTaken = Boolean(appointment.students?.length)

  function canRemove() {
    switch (userType) {
      case 'student': {
        // With 2 days and a now of 27 March 10:00, the lesson must start after 29 March 10:00;
        // null counts as 0.
        const earliest = addDays(now, school.nonDeletablePeriod ?? 0)
        const isOwnLesson = type === 'PRACTICE' && status === 'ACCEPTED'
        return isOwnLesson && school.studentCanDeletePractice && isAfter(start, earliest)
      }
      case 'teacher':
        // Unlike administrators, teachers cannot remove what has already begun.
        return isAfter(start, now) && !isPending && status !== 'MISSED' && status !== 'MISSED_REFUNDED'
      case 'school-administrator':
        return !isPending && !(type === 'SIMULATOR' && isTaken)
      default:
        return false
    }
  }

  const actions: DetailsAction[] = []
  // A slot that starts at this very moment can still be booked, whereas canRemove asks teachers
  // for a strictly later start.
  if (type === 'PLACEHOLDER' && !isBefore(start, now)) {
    if (userType === 'student') actions.push(isSubscribed ? 'abandon' : 'book')
    else if (userType !== 'elter' && isTaken) actions.push('decline')
  }
  if (canRemove()) actions.push(isDeletedForGood(appointment) ? 'delete' : 'archive')
  return actions
}
