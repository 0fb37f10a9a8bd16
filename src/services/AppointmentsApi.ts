import type { AppointmentEntity, AppointmentType, PracticeStatus } from '@/entities/AppointmentEntity'
import type { Paged } from '@/helpers/PaginationState'
import { ApiClient, requestPath, type Query } from './http'

/** An appointment as the service sends it. */
export type AppointmentRecord = { id: number } & Partial<AppointmentEntity>

/** Someone who takes part in an appointment, or asks to. */
export interface AppointmentStudent {
  id: number
  name: string
  avatar?: string | null
  /** The name of the licence that the student asked for. */
  chosenLicense?: string | null
  licensesIds?: number[]
  isPresent?: boolean
  passedExam?: boolean
  isExamRequired?: boolean
  /** The student is archived. */
  isDeleted?: boolean
  priceCategoryId?: number | null
  /** The price list that the lesson was booked with. */
  priceCategoryUsed?: { id: number } | null
}

/** An archived appointment as the recycle bin lists it, most of it ready to be shown. */
export interface DeletedAppointment {
  id: number
  type: AppointmentType
  status: PracticeStatus | null
  lessonTypeId: number | null
  /** "yyyy-MM-dd" */
  startDate: string
  startTime: string
  endTime: string
  duration: string
  license: string | null
  teacher: string | null
  deletedBy: string | null
  deletedAt: string
  deletedAtForHumans: string
}

/** One appointment as its own page shows it: with names where the calendar's records have ids. */
export interface AppointmentDetails {
  id: number
  type: AppointmentType
  /** "yyyy-MM-dd HH:mm:ss" */
  start: string
  /** Minutes. */
  duration: number
  status?: PracticeStatus | null
  /** The key of its text: "lesson_type.theory_lesson". */
  lessonType?: string | null
  license?: string | null
  licenseId?: number | null
  isManualLesson?: boolean
  allowedLicenses?: string[] | null
  theoryTopic?: string | null
  meetingPlace?: string | null
  office?: string | null
  teacherId?: number | null
  teacherName?: string | null
  students?: AppointmentStudent[]
  roomSize?: number | null
  primaryVehicle?: string | null
  secondaryVehicle?: string | null
  primaryVehicleId?: number | null
  secondaryVehicleId?: number | null
  text?: string | null
  notes?: string | null
  hasMultipleRequestsAllowed?: boolean
  specialType?: 'STANDARD' | 'PRETEST' | 'OFFICE' | null
  specialName?: string | null
  isWorkTime?: boolean
  simulatorName?: string | null
  /** Euros. */
  cost: number
  /** Euros, as a text with a decimal point. */
  refundedAmount: string
  boughtAt?: string | null
  schoolLessonDurationWas?: number | null
  schoolLessonDurationIs?: number | null
  vehiclePriceWas?: number | string | null
  vehiclePriceIs?: number | string | null
  deletedAt?: string | null
  isTrashed?: boolean
  isAvailableForEvaluation?: boolean
  /** The signed-in student has booked it. */
  isSubscribed?: boolean | null
  isRequested?: boolean
}

/** A write gives the record, or all that it made together with the ids of what it took the place of. */
export type Written =
  AppointmentRecord | { items: AppointmentRecord[]; overlapIds?: number[]; teacherId?: number | null }

/** What a request removed, and what it made in its place. */
export interface Removal {
  deleted?: number[]
  created?: AppointmentRecord[]
}

/** What the list of all appointments is narrowed to. */
export interface AppointmentsFilters {
  /** The first and the last day, or one day alone. */
  startDates?: string[]
  type?: AppointmentType | null
  lessonTypes?: number[]
  licenses?: number[]
  teacher?: number | null
  students?: number[]
  missed?: boolean
  requested?: boolean
  passedExam?: boolean
}

/** A row of that list. Its ids come as texts, joined by ",". */
type ListedAppointment = Omit<AppointmentRecord, 'allowedLicenses' | 'studentsIds'> & {
  allowedLicenses?: string | null
  studentsIds?: string | null
}

export interface ListExport {
  status: string
  fileName: string
}

interface WeekCopy {
  teacherId: number | null
  eventTypes: AppointmentType[]
  copyForNrOfWeeks: number
  /** The week to copy, with the year that it is counted in. */
  nrOfWeek: number
  year: number
  exceptedDays: string[]
}

type StudentsIds = { studentsIds: number[]; wasScannedWithQR?: boolean }

/** The part of the address that names each type. */
export const AppointmentTypePaths: Record<AppointmentType, string> = {
  OFFTIME: 'offtimes',
  PLACEHOLDER: 'placeholders',
  PRACTICE: 'practices',
  SPECIAL: 'specials',
  THEORY: 'theories',
  SIMULATOR: 'simulators',
}

const pathOf = (type: AppointmentType) => `appointments/${AppointmentTypePaths[type]}`

/** Each write belongs to a button or a gesture that tells a refusal in its own place, and shows what came of it. */
const byCaller = { isToldByCaller: true, isOptional: false }
/** The same for those that may answer with nothing. */
const byCallerOrNothing = { ...byCaller, isOptional: true }

export const AppointmentsApi = {
  load: (params: Query) => ApiClient.get<AppointmentRecord[]>('appointments', { params }),
  get: (id: number) => ApiClient.get<AppointmentDetails>(`appointments/${id}`),
  store: (body: object, type: AppointmentType) => ApiClient.post<Written>(pathOf(type), body, byCaller),
  update: (body: { id?: unknown }, type: AppointmentType) =>
    ApiClient.put<Written>(`${pathOf(type)}/${Number(body.id)}`, body, byCaller),
  delete: (id: number, type: AppointmentType) =>
    ApiClient.delete<Removal>(`${pathOf(type)}/${id}`, {}, byCaller),
  /** A refusal names the appointments that are in the way, as `params.overlapIds`. */
  restore: (id: number, type: AppointmentType) =>
    ApiClient.call(`${pathOf(type)}/${id}/restore`, {}, byCallerOrNothing),
  drag_n_drop: (body: { id: number; start: string }) =>
    ApiClient.put<AppointmentRecord>(`appointments/${body.id}/drag-n-drop`, body, byCaller),
  deleteMultiple: (body: { appointmentsIds: number[] }) =>
    ApiClient.delete<Removal>('appointments', body, byCaller),
  copyWeek: (body: WeekCopy) =>
    ApiClient.post<{ items: AppointmentRecord[]; overlapIds: number[] }>(
      'appointments/week-copy',
      body,
      byCaller,
    ),

  make_placeholder_request: (id: number, body: object) =>
    ApiClient.call<AppointmentRecord>(`appointments/placeholders/${id}/request`, body, byCaller),
  confirm_placeholder_request: (id: number, body: object) =>
    ApiClient.put<AppointmentRecord>(`appointments/placeholders/${id}/confirm`, body, byCaller),
  decline_placeholder_request: (id: number) =>
    ApiClient.delete<AppointmentRecord>(`appointments/placeholders/${id}/decline`, {}, byCaller),
  confirm_practice_request: (id: number, body: object) =>
    ApiClient.put<AppointmentRecord>(`appointments/practices/${id}/confirm`, body, byCaller),
  decline_practice_request: (id: number) =>
    ApiClient.delete<Removal>(`appointments/practices/${id}/decline`, {}, byCaller),

  set_missed_status: (id: number) =>
    ApiClient.call<AppointmentRecord>(`appointments/practices/${id}/missed`, {}, byCaller),
  refund_practice: (id: number, body: { useJoker: boolean } | { amount: number }) =>
    ApiClient.call<AppointmentRecord>(`appointments/practices/${id}/refund`, body, byCaller),

  subscribe_to_theory: (id: number, body: StudentsIds) =>
    ApiClient.call<AppointmentRecord>(`appointments/theories/${id}/subscribe`, body, byCaller),
  unsubscribe_from_theory: (id: number, body: StudentsIds) =>
    ApiClient.delete<AppointmentRecord>(`appointments/theories/${id}/unsubscribe`, body, byCaller),
  confirm_presence: (id: number, body: StudentsIds) =>
    ApiClient.put<AppointmentRecord>(`appointments/theories/${id}/confirm`, body, byCaller),
  get_theory_attendance_report: (id: number) =>
    ApiClient.get<Blob>(`appointments/theories/${id}/attendance-report`, { responseType: 'blob' }),
  getUpcomingTheoriesByTopic: (topicId: number | string, params: Query = {}) =>
    ApiClient.get<AppointmentRecord[]>(requestPath('theory-topics', topicId, 'upcoming-appointments'), {
      params,
    }),
  subscribe_to_simulator: (id: number, body: StudentsIds & Query) =>
    ApiClient.call<AppointmentRecord>(`appointments/simulators/${id}/subscribe`, body, byCaller),
  unsubscribe_from_simulator: (id: number, body?: object) =>
    ApiClient.delete<AppointmentRecord>(`appointments/simulators/${id}/unsubscribe`, body, byCaller),

  /** An image's data URL, empty without a signature. */
  getSignature: (id: number) =>
    ApiClient.get<string | null>(`appointments/${id}/signature`, byCallerOrNothing),
  sign: (id: number, body: { signature: string }) =>
    ApiClient.call<AppointmentRecord>(`appointments/${id}/signature`, body, byCaller),

  list: (params: Query) => ApiClient.get<Paged<ListedAppointment>>('appointments/list', { params }),
  listExport: (body: { filters: AppointmentsFilters; fileName: string }) =>
    ApiClient.call('appointments/list/export', body, byCallerOrNothing),
  listExportInfo: () => ApiClient.get<ListExport | null>('appointments/list/export', { isOptional: true }),
  listExportFileDownload: () =>
    ApiClient.get<Blob>('appointments/list/export/download', { responseType: 'blob' }),
  deleteListExportFile: (params: Query = {}) => ApiClient.delete('appointments/list/export', {}, { params }),
  get_deleted_count: () => ApiClient.get<{ count: number }>('recycle-bin/appointments/count'),
  get_deleted_list: (params: Query) =>
    ApiClient.get<Paged<DeletedAppointment>>('recycle-bin/appointments/list', { params }),
}
