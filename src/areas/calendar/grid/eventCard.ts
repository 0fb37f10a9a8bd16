import { participantId, type AppointmentEntity } from '@/entities/AppointmentEntity'
import { License } from '@/entities/License'
import { StudentEntity } from '@/entities/StudentEntity'
import type { VehicleEntity } from '@/entities/VehicleEntity'
import { missedIcon } from '@/entities/missedLessons'
import type { Day } from '@/helpers/days'
import { t, tCount } from '@/locales/I18n'
import { useAuthStore } from '@/stores/auth'
import { spanOf, timeText } from '@/helpers/wallClock'

/** A sign on a box, with its meaning for those who cannot see it. */
export interface Sign {
  icon: string
  label: string
}

const signs = (list: (Sign | false | '' | null | undefined)[]) =>
  list.filter((sign): sign is Sign => Boolean(sign))

const lessonTypeLabel = ({ lessonType }: AppointmentEntity) => (lessonType ? tCount(lessonType.name, 1) : '')

function eventLabel(event: AppointmentEntity) {
  const { type, specialType, license, eventTypeTranslation } = event
  if (type === 'PRACTICE')
    return [license?.name, lessonTypeLabel(event).toUpperCase()].filter(Boolean).join(' — ')
  if (type === 'THEORY' || type === 'SIMULATOR') return lessonTypeLabel(event)
  if (type !== 'SPECIAL' || !specialType) return eventTypeTranslation
  return `${eventTypeTranslation} (${t(`label.${specialType.toLowerCase()}`)})`
}

function theoryTopicLabel({ type, group, theoryTopic }: AppointmentEntity) {
  if (type !== 'THEORY' || group !== 'lesson' || !theoryTopic) return ''
  return `${t('form.topic')} ${theoryTopic.orderIndex}: ${theoryTopic.title}`
}

/** Who asks for a placeholder, and for which licence. */
function requestedPlaceholderStudents({ type, isRequested, studentsIds }: AppointmentEntity): string[] {
  if (type !== 'PLACEHOLDER' || !isRequested) return []
  return studentsIds.map((request) => {
    const license = typeof request === 'number' ? null : License.find(request.licenseId)
    return [license?.name, StudentEntity.find(participantId(request))?.fullName].filter(Boolean).join(' - ')
  })
}

function isPassedExam({ id, group, licenseId }: AppointmentEntity, student: StudentEntity | null) {
  if (!student || !['exam', 'mtl_exam'].includes(group ?? '')) return false
  const progress = student.progress.find((one) => one.id === licenseId)?.pivot
  return progress?.practice_exam_event_id === id || progress?.mtl_exam_event_id === id
}

/** Lines that have something to say, as one text. */
export const linesOf = (...lines: (string | false | null | undefined)[]) => lines.filter(Boolean).join('\n')

/** What a box says of an appointment beyond when it is and who teaches. */
interface Details {
  /** Who is taught, where it is one student. */
  student: string
  isStudentDeleted: boolean
  /** Text before an icon that stands in it, and what the icon belongs to. */
  before: string
  icon?: string
  after: string
  small: string
  vehicles: VehicleEntity[]
  /** Theory and special appointments are held for a group, which is counted. */
  hasParticipants: boolean
  achievements: Sign[]
  states: Sign[]
}

const blocked = (): Details => ({
  student: '',
  isStudentDeleted: false,
  before: t('label.blocked_time'),
  after: '',
  small: '',
  vehicles: [],
  hasParticipants: false,
  achievements: [],
  states: [],
})

function details(event: AppointmentEntity, isStudent: boolean): Details {
  const { type, status, group, studentsIds, specialName, meetingPlace } = event
  const [first] = studentsIds
  const student = first === undefined ? null : StudentEntity.find(participantId(first))
  const isPractice = type === 'PRACTICE'
  const isRequested = (isStudent && event.isRequested) || (isPractice && status === 'REQUESTED')
  const missed = isPractice && missedIcon(status)
  const topic = theoryTopicLabel(event)
  const topicIcon = event.theoryTopic?.type === 'basic' ? 'mdi-alpha-g-box' : 'mdi-alpha-z-box'
  return {
    // A colleague's new student is known by the appointment alone.
    student:
      isStudent || type === 'THEORY' || type === 'SPECIAL' ? '' : (student?.fullName ?? event.studentName),
    isStudentDeleted: Boolean(student?.isDeleted),
    before: topic && eventLabel(event),
    icon: topic ? topicIcon : isPractice && event.isManualB197 ? 'mdi-alpha-s-box' : undefined,
    after: topic || linesOf(eventLabel(event), type === 'SPECIAL' ? specialName : null),
    small: linesOf(meetingPlace, ...(isStudent ? [] : requestedPlaceholderStudents(event))),
    vehicles: [event.primaryVehicle, event.secondaryVehicle].filter((vehicle) => vehicle !== null),
    hasParticipants:
      !isStudent &&
      ((type === 'THEORY' && group === 'lesson') ||
        (['THEORY', 'SPECIAL'].includes(type) && studentsIds.length > 0)),
    achievements: signs([
      event.hasSignature && { icon: 'mdi-signature-freehand', label: t('label.signature') },
      isPassedExam(event, student) && { icon: 'mdi-check-decagram', label: t('eventStatus.passed_exam') },
    ]),
    states: signs([
      isStudent &&
        event.isSubscribed &&
        group !== 'exam' && { icon: 'mdi-check-circle', label: t('eventStatus.ACCEPTED') },
      isRequested && { icon: 'mdi-help-circle', label: t('eventStatus.REQUESTED') },
      !isStudent &&
        type === 'SIMULATOR' &&
        studentsIds.length > 0 && { icon: 'mdi-account-circle', label: t('label.participants') },
      !isStudent && missed && { icon: missed, label: t(`eventStatus.${status}`) },
    ]),
  }
}

/** What boxes and cards say of an appointment to the signed-in user. */
export function eventCard(event: AppointmentEntity) {
  const { actsAsStudent, authUser } = useAuthStore()
  const { isBlocked, teacher } = event
  const { from, to } = spanOf(event)
  return {
    isBlocked,
    teacher,
    start: timeText(from),
    end: timeText(to),
    /** Instructors see their own appointments alone. */
    teacherFullName: authUser?.type === 'teacher' ? undefined : teacher?.fullName,
    ...(isBlocked ? blocked() : details(event, actsAsStudent)),
  }
}

export type EventCard = ReturnType<typeof eventCard>

/** What has begun stays, unless nobody is concerned. */
export function canBeMultiDeleted(event: AppointmentEntity, today: Day): boolean {
  const { type, startDate, isRequested, studentsIds } = event
  if (startDate > today) return true
  if (type === 'PLACEHOLDER') return !isRequested
  return type === 'OFFTIME' || (type === 'SIMULATOR' && !studentsIds.length)
}
