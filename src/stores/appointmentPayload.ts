/*
 * Decides what the body of an appointment write holds, and whether a change costs a lesson its
 * evaluation. The field lists form a table by type and action, which `appointmentPayload` lays
 * over the form like a filter, so a new field has to be added there before it is sent.
 * `updateClearsEvaluation` does not use the table: it reads the stored lesson types and
 * appointments, and says no when it finds none.
 */
import { isPast, parseISO } from 'date-fns'
import {
  AppointmentEntity,
  participantId,
  type AppointmentType,
  type Participant,
} from '@/entities/AppointmentEntity'
import { LessonType } from '@/entities/LessonType'

export type PayloadAction = 'create' | 'update' | 'request' | 'confirm'

/**
 * Part of each list except the `request` and `confirm` of a placeholder, which are written out in
 * full.
 */
const common = ['start', 'duration', 'notes', 'type', 'teacherId']

const offtime = [...common, 'copyForNrOfWeeks']

const placeholder = [
  ...common,
  'meetingPlace',
  'allowedLicenses',
  'notificationLicenses',
  'copyForNrOfWeeks',
  'exceptedDays',
  'hasMultipleRequestsAllowed',
]

const practice = [
  ...common,
  'isManualLesson',
  'meetingPlace',
  'studentsIds',
  'licenseId',
  'lessonTypeId',
  'primaryVehicleId',
  'secondaryVehicleId',
]

const special = [
  ...common,
  'meetingPlace',
  'officeId',
  'specialType',
  'specialName',
  'studentsIds',
  'isWorkTime',
]

const simulator = [
  ...common,
  'meetingPlace',
  'officeId',
  'simulatorName',
  'licenseId',
  'lessonTypeId',
  'studentsIds',
  'copyForNrOfWeeks',
  'exceptedDays',
]

const theory = [
  ...common,
  'officeId',
  'lessonTypeId',
  'roomSize',
  'theoryTopicId',
  'licenseId',
  'studentsIds',
  'allowedLicenses',
]

/** What each write of an appointment sends. */
export const AppointmentPayloadFields: Record<
  AppointmentType,
  Partial<Record<PayloadAction, readonly string[]>>
> = {
  OFFTIME: { create: offtime, update: ['id', ...offtime] },
  PLACEHOLDER: {
    create: placeholder,
    update: ['id', ...placeholder],
    request: ['licenseId', 'lessonTypeId', 'meetingPlace'],
    confirm: [
      'studentsIds',
      'licenseId',
      'lessonTypeId',
      'start',
      'duration',
      'meetingPlace',
      'notes',
      'primaryVehicleId',
      'secondaryVehicleId',
    ],
  },
  PRACTICE: { create: practice, update: ['id', ...practice], confirm: practice },
  SPECIAL: { create: special, update: ['id', ...special] },
  SIMULATOR: { create: simulator, update: ['id', ...simulator] },
  // Participants of a stored theory lesson come and go one by one.
  THEORY: { create: theory, update: ['id', ...theory.filter((field) => field !== 'studentsIds')] },
}

/** The body of a write: of all that the appointment holds, what its type and the action allow. */
export function appointmentPayload(appointment: object, type: AppointmentType, action: PayloadAction) {
  // A pair without a list, such as SPECIAL with `confirm`, gives an empty body and no error.
  const fields = AppointmentPayloadFields[type][action] ?? []
  const source = appointment as Record<string, unknown>
  // Those who take part may have come as records.
  const valueOf = (field: string) =>
    field === 'studentsIds' ? (source[field] as Participant[]).map(participantId) : source[field]
  // Presence counts, not value: `officeId: null` is sent, a missing `officeId` is not.
  // `studentsIds` must be an array wherever the form has it.
  return Object.fromEntries(fields.filter((field) => field in source).map((field) => [field, valueOf(field)]))
}

interface Evaluated {
  id: number | null
  type: string
  start: string
  licenseId: number | null
  lessonTypeId: number | null
}

/**
 * A lesson whose new type is in another group, such as `exam`, loses its evaluation.
 */
const evaluatedGroups = ['normal', 'special', 'instructions', 'mtl_exam']

/** Whether the change takes the lesson's evaluation with it: only paid lessons that have been driven keep one. */
export function updateClearsEvaluation(initial: Pick<Evaluated, 'licenseId'>, updated: Evaluated): boolean {
  const lessonType = LessonType.find(updated.lessonTypeId)
  // Nothing can be lost without a stored evaluation, and an unknown lesson type cannot be judged.
  if (updated.type !== 'PRACTICE' || !lessonType || !AppointmentEntity.find(updated.id)?.evaluation?.id)
    return false
  // Just the licence is compared with what it was before; the rest is judged by the new values. A
  // lesson moved from one past day to another keeps its evaluation, one moved to tomorrow loses
  // it.
  const survives =
    isPast(parseISO(updated.start)) &&
    initial.licenseId === updated.licenseId &&
    evaluatedGroups.includes(lessonType.group) &&
    lessonType.isPayable
  return !survives
}
