import { appointmentTypes, eventTypeTranslation } from './AppointmentEntity'
import { Entity, belongsTo, boolean, text, value } from './core'
import { EventType } from './EventType'
import { LessonType } from './LessonType'
import { License } from './License'
import { id, ids, key, optional, startedAt } from './shared'
import { Timed } from './times'
import { viewer } from './viewer'

/** What belongs to the type of the record, under the service's older names. */
interface TypeData {
  primary_vehicle_id?: number
  secondary_vehicle_id?: number
  theory_topic_id?: number
  theory_signed_students?: number[]
  cost?: number
  signature?: string
  is_work_time?: boolean
  allow_multiple_requests?: boolean
  office_id?: number
  special_type?: string
  requests?: object[]
  status?: string
  lesson_type_id?: number
  room_size?: number
  meeting_place?: string
  license_id?: number
  licenses_ids?: number[]
  manual_lesson?: boolean
  lessons_amount?: number
  lesson_duration?: number
  title?: string
  name?: string
}

/** The older form of an appointment. */
export class LegacyEvent extends Entity(
  'events',
  {
    id: key(),
    eventType: text(),
    duration: optional<number>(),
    start: text(startedAt),
    schoolId: id(),
    teacherId: id(),
    teacherFullName: text(),
    studentsIds: ids(),
    eventText: text(),
    isTrashed: boolean(),
    teacher: belongsTo('teachers', 'teacherId'),
    deletedAt: optional(),
    typeEntity: value<TypeData | ''>(''),
  },
  { state: () => ({ loading: false }), relations: [], getters: Timed },
) {
  static readonly TYPES = appointmentTypes

  private get data(): TypeData {
    return this.typeEntity || {}
  }

  get primaryVehicleId() {
    return this.data.primary_vehicle_id
  }
  get secondaryVehicleId() {
    return this.data.secondary_vehicle_id
  }
  get theoryTopicId() {
    return this.data.theory_topic_id
  }
  get theorySignedStudents() {
    return this.data.theory_signed_students
  }
  get cost() {
    return this.data.cost ?? 0
  }
  get signature() {
    return this.data.signature
  }
  get isWorkTime() {
    return this.data.is_work_time
  }
  get allowMultipleRequests() {
    return this.data.allow_multiple_requests
  }
  get officeId() {
    return this.data.office_id
  }
  get specialType() {
    return this.data.special_type ?? 'STANDARD'
  }
  get requests() {
    return this.data.requests
  }
  get status() {
    return this.data.status
  }
  get lessonTypeId() {
    return this.data.lesson_type_id
  }
  get roomSize() {
    return this.data.room_size
  }
  get meetingPlace() {
    return this.data.meeting_place
  }
  get licenseId() {
    return this.data.license_id
  }
  get licensesIds() {
    return this.data.licenses_ids ?? []
  }
  get allowedLicenses() {
    return this.licensesIds
  }
  get manualLesson() {
    return this.data.manual_lesson
  }
  get lessonsAmount() {
    return this.data.lessons_amount
  }
  get lessonDuration() {
    return this.data.lesson_duration
  }
  get title() {
    return this.data.title
  }
  get name() {
    return this.data.name
  }

  get lessonType() {
    return LessonType.find(this.lessonTypeId)
  }
  get group() {
    return this.lessonType?.group
  }
  get lessonTypeName() {
    return this.lessonType?.name
  }
  get license() {
    return License.find(this.licenseId)
  }
  get eventTypeModel() {
    return EventType.find(this.eventType) ?? new EventType()
  }
  get eventTypeTranslation() {
    return eventTypeTranslation(this.eventType)
  }
  get isTheoryFull() {
    return this.roomSize === this.studentsIds.length
  }

  /** The style class of a lesson; others' lessons are blocked time for a student. */
  get practiceColors() {
    if (viewer.type === 'student' && !this.studentsIds.includes(viewer.id ?? NaN)) return 'blocked-time-event'
    if (this.status === 'ACCEPTED') return 'lesson-event'
    return this.status === 'DECLINED' ? 'declined-event' : 'requested-event'
  }
}
