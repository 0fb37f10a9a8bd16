import { parseISO } from 'date-fns'
import { t } from '@/locales/I18n'
import { Entity, belongsTo, boolean, text, value, type Field } from './core'
import { EventType } from './EventType'
import { LessonType } from './LessonType'
import { License } from './License'
import { id, ids, key, optional } from './shared'
import { TheoryTopic } from './TheoryTopic'
import { VehicleEntity } from './VehicleEntity'
import { Timed } from './times'
import { viewer } from './viewer'

export type AppointmentType = 'OFFTIME' | 'PLACEHOLDER' | 'PRACTICE' | 'THEORY' | 'SPECIAL' | 'SIMULATOR'

export type PracticeStatus =
  | 'REQUESTED'
  | 'ACCEPTED'
  | 'DECLINED'
  | 'MISSED'
  | 'MISSED_PARTIALLY_REFUNDED'
  | 'MISSED_REFUNDED'
  | 'JOKER_REFUNDED'

/** Someone who takes part: an id, or a record that carries it. */
export type Participant =
  | number
  | {
      id: number
      licenseId?: number
      meetingPlace?: string
      isPresent?: boolean
      wasScannedWithQR?: boolean
    }

export const participantId = (participant: Participant): number =>
  typeof participant === 'number' ? participant : participant.id

export const takesPart = (
  studentId: number | null | undefined,
  { studentsIds = [] }: { studentsIds?: Participant[] },
) => studentsIds.some((participant) => participantId(participant) === studentId)

export const appointmentTypes = {
  OFFTIME: 'OFFTIME',
  PLACEHOLDER: 'PLACEHOLDER',
  PRACTICE: 'PRACTICE',
  THEORY: 'THEORY',
  SPECIAL: 'SPECIAL',
  SIMULATOR: 'SIMULATOR',
} as const

/** Students see placeholders as something to book. */
export function eventTypeTranslation(type: string): string {
  const isOffer = type === 'PLACEHOLDER' && viewer.type === 'student'
  return t(isOffer ? 'event_type.student.PLACEHOLDER' : `event_type.${type}`)
}

/** A calendar entry of any type. */
export class AppointmentEntity extends Entity(
  'appointments',
  {
    id: key(),
    type: text() as Field<AppointmentType>,
    /** "yyyy-MM-dd HH:mm:ss" */
    start: text(),
    /** Minutes; the product of the next two where several lessons are booked at once. */
    duration: optional<number>(),
    lessonDuration: optional<number>(),
    lessonsAmount: optional<number>(),
    teacherId: id(),
    teacher: belongsTo('teachers', 'teacherId'),
    teacherName: optional(),
    studentId: id(),
    student: belongsTo('students', 'studentId'),
    studentsIds: value<Participant[]>([]),
    studentName: text(),
    lessonTypeId: id(),
    group: optional(),
    isManualLesson: optional<boolean>(),
    status: optional<PracticeStatus>(),
    licenseId: id(),
    /** Licences that may request the placeholder or attend the theory. */
    allowedLicenses: ids(),
    notificationLicenses: ids(),
    hasMultipleRequestsAllowed: optional<boolean>(),
    isRequested: boolean(),
    primaryVehicleId: id(),
    secondaryVehicleId: id(),
    hasSignature: optional<boolean>(),
    roomSize: value<number>(0),
    /** The signed-in student takes part. */
    isSubscribed: optional<boolean>(),
    theoryTopicId: optional<number | string>(),
    simulatorName: optional(),
    officeId: id(),
    specialName: optional(),
    /** Older records have none. */
    specialType: value<'STANDARD' | 'PRETEST' | 'OFFICE' | null>('STANDARD'),
    isWorkTime: optional<boolean>(),
    meetingPlace: optional(),
    notes: text(),
    deletedAt: optional(),
    inProgress: boolean(),
    evaluation: optional<{ id: number; isPublished?: boolean }>(),
    isAvailableForEvaluation: boolean(),
    passedExam: boolean(),
    createdAt: optional(),
    createdBy: optional(),
    /** When the lesson was charged to the student's balance. */
    boughtAt: optional(),
  },
  { state: () => ({ loading: false }), relations: [], getters: Timed },
) {
  static readonly TYPES = appointmentTypes
  static readonly eventTypeTranslation = eventTypeTranslation
  static override readonly indexedGetters = ['startDate']

  get teacherFullName() {
    return this.teacher?.fullName
  }

  /** Students book their free exam under the name of the paid one. */
  get lessonType() {
    const type = LessonType.find(this.lessonTypeId)
    const isHidden = type?.name === 'lesson_type.gratis_exam' && viewer.type === 'student'
    return isHidden ? LessonType.query().where('name', 'lesson_type.exam').first() : type
  }

  get lessonTypeName() {
    return LessonType.find(this.lessonTypeId)?.name
  }

  get primaryVehicle() {
    return VehicleEntity.find(this.primaryVehicleId)
  }

  get secondaryVehicle() {
    return VehicleEntity.find(this.secondaryVehicleId)
  }

  get theoryTopic() {
    return TheoryTopic.find(this.theoryTopicId)
  }

  get license() {
    return License.find(this.licenseId)
  }

  get allowedLicensesList() {
    return License.all().filter(({ id }) => this.allowedLicenses.includes(id))
  }

  get isManualB197() {
    return Boolean(this.isManualLesson && this.license?.isB197)
  }

  get date() {
    return this.formattedDate
  }

  get bodyColor() {
    return (this.lessonType ?? EventType.find(this.type))?.bodyColor ?? ''
  }

  get fontColor() {
    return (this.lessonType ?? EventType.find(this.type))?.fontColor ?? ''
  }

  get eventTypeTranslation() {
    return eventTypeTranslation(this.type)
  }

  /** A student sees that this time is taken, not by whom or for what. */
  get isBlocked() {
    if (!viewer.actsAsStudent) return false
    if (this.type === 'OFFTIME' || this.group === 'planned_exam') return true
    return ['PRACTICE', 'SPECIAL'].includes(this.type) && !takesPart(viewer.id, this)
  }

  get isPast() {
    return parseISO(this.start) < new Date()
  }

  get isPractice() {
    return this.type === 'PRACTICE'
  }

  get isSimulator() {
    return this.type === 'SIMULATOR'
  }

  get isAccepted() {
    return this.status === 'ACCEPTED'
  }

  get isMissed() {
    return this.status === 'MISSED'
  }

  get isMissedRefunded() {
    return ['MISSED_REFUNDED', 'MISSED_PARTIALLY_REFUNDED', 'JOKER_REFUNDED'].includes(this.status ?? '')
  }

  get isNotWorkingTime() {
    return this.lessonType?.name === 'lesson_type.planned_exam'
  }

  get isDrivingWorkingTime() {
    return (
      !this.isNotWorkingTime &&
      this.isPractice &&
      this.isAccepted &&
      Boolean(this.lessonType?.isDrivingWorktime)
    )
  }

  get isOverallWorkingTime() {
    if (this.isNotWorkingTime) return false
    if (this.type === 'THEORY') return true
    if (this.type === 'SPECIAL') return Boolean(this.isWorkTime)
    const countsMissed = viewer.school.includeMissedLessonsInWorkingTime
    return this.isPractice && (this.isAccepted || (countsMissed && (this.isMissed || this.isMissedRefunded)))
  }

  get isIncludedInNormalDurationTime() {
    return this.group === 'normal' && this.isAccepted
  }

  get isIncludedInSpecialDurationTime() {
    return this.group === 'special' || this.type === 'PLACEHOLDER' || this.status === 'REQUESTED'
  }

  isPlaceholderRequested() {
    return this.type === 'PLACEHOLDER' && this.isRequested
  }

  isPracticeRequested() {
    return this.isPractice && this.status === 'REQUESTED'
  }
}
