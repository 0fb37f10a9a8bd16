import { ApiClient, needsData } from './http'
import type { AppointmentRecord } from './AppointmentsApi'

export interface InsightsCategoryRecord {
  id: number
  /** Null at the top. */
  parentId: number | null
  name: string
  description: string | null
  order: number
  color: string
  /** A file of the program's own icons. */
  icon: string
}

export interface InsightsItemRecord {
  id: number
  categoryId: number
  /** Items of a category that share it are shown together. */
  name: string
  description: string | null
  order: number
  color: string
  icon: string
}

export interface InsightsTemplateRecord {
  id: number
  name: string
  description: string
  created?: string | null
  updated?: string | null
  isDeleted?: boolean
  licenses: { id: number; name: string }[]
  /** Of all levels. */
  categories: InsightsCategoryRecord[]
  items: InsightsItemRecord[]
}

/** Students who are still to rate themselves find their own rating in `score`. */
export interface RatingRecord {
  itemId: number
  evaluationId: number
  /** 1 to 5; 0 is not rated. */
  score: number
  studentScore: number
  comment: string | null
  isFinal: boolean
}

export interface EvaluationRecord {
  id: number
  appointmentId: number
  appointmentData?: AppointmentRecord | null
  templateId: number
  comment: string | null
  drivingArea: string | null
  isPublished: boolean
  isPublishedByStudent: boolean
  /** The student rates the lesson too. */
  selfEvaluation: boolean
  items: RatingRecord[]
}

/** How an item was rated in one of the student's lessons. */
export interface PastRating {
  id: number
  score: number | null
  studentScore: number | null
  comment: string | null
  isFinal: boolean
  /** The instructor's score is withheld until the student has rated the lesson. */
  requireStudentScore: boolean
}

/** How far a student is in a licence, by all published evaluations. */
export interface InsightsLicenseProgress {
  licenseId: number
  insightsTemplateId: number
  /** Percent. */
  overallProgress: number
  averageScore: number | string
  selfEvaluation: boolean
  evaluations: (EvaluationRecord & { score: number | string })[]
  /** Percent by category. */
  categoriesProgress: Record<number, number>
  evaluationsByItem: Record<number, PastRating[]>
  /** Items that the student masters. */
  finishedItems: number[]
}

/** A template in use for one of a student's licences. */
interface TemplateAssignment {
  licenseId: number
  templateEnabledAt?: string | null
}

/** What a rating is sent as; what it doesn't have yet is left out. */
export interface Rating {
  itemId: number
  score: number
  isFinal?: boolean
  comment?: string | null
}

const evaluationOf = (appointmentId: number) => `insights/appointment/${appointmentId}/evaluation`
const assignmentOf = (studentId: number, licenseId: number) =>
  `insights/assignment/${studentId}/license/${licenseId}`
const progressOf = (studentId: number, licenseId: number) =>
  `insights/progress/${studentId}/license/${licenseId}`

/** How lessons are evaluated, and what the evaluations say of a student. */
export const InsightsApi = {
  listTemplates: () => ApiClient.get<InsightsTemplateRecord[]>('insights/templates'),
  /** Students who are to rate a lesson ask for its items alone. */
  getTemplate: (templateId: number, params?: { appointmentId: number; awaitingEvaluation: boolean }) =>
    ApiClient.get<InsightsTemplateRecord>(`insights/templates/${templateId}`, {
      params,
      isToldByCaller: true,
    }),

  checkAppointmentEvaluation: (appointmentId: number) =>
    ApiClient.get<{ evaluation?: { id: number } | null }>(`${evaluationOf(appointmentId)}/check`),
  /** For staff, a lesson without an evaluation gets one. */
  getAppointmentEvaluation: (appointmentId: number) =>
    ApiClient.get<EvaluationRecord>(evaluationOf(appointmentId), { isToldByCaller: true }),
  deleteAppointmentEvaluation: (appointmentId: number) => ApiClient.delete(evaluationOf(appointmentId)),
  addItemToAppointmentEvaluation: (appointmentId: number, rating: Rating) =>
    ApiClient.call(`${evaluationOf(appointmentId)}/items`, rating),
  editItemInAppointmentEvaluation: (appointmentId: number, itemId: number, rating: Rating) =>
    ApiClient.put(`${evaluationOf(appointmentId)}/items/${itemId}`, rating),
  removeItemFromAppointmentEvaluation: (appointmentId: number, itemId: number) =>
    ApiClient.delete(`${evaluationOf(appointmentId)}/items/${itemId}`),
  publishAppointmentEvaluation: (
    appointmentId: number,
    body: { comment: string | null; drivingArea?: string | null },
  ) => ApiClient.call(`${evaluationOf(appointmentId)}/publication`, body),
  withdrawAppointmentEvaluation: (appointmentId: number) =>
    ApiClient.delete(`${evaluationOf(appointmentId)}/publication`),

  /** The evaluations that wait for the student's own rating. */
  getStudentLicensesProgress: (studentId: number) =>
    ApiClient.get<EvaluationRecord[]>(`insights/progress/${studentId}/licenses`),
  getStudentLicenseProgress: (studentId: number, licenseId: number) =>
    ApiClient.get<InsightsLicenseProgress>(progressOf(studentId, licenseId)),
  getCompletedItems: (studentId: number, licenseId: number) =>
    ApiClient.get<number[]>(`${progressOf(studentId, licenseId)}/completed-items`, { isToldByCaller: true }),

  assignTemplateToStudentLicense: (
    studentId: number,
    licenseId: number,
    body: { template?: number | null; selfEvaluation?: boolean } = {},
  ) => ApiClient.post<TemplateAssignment>(assignmentOf(studentId, licenseId), body, needsData),
  revokeTemplateForStudentLicense: (studentId: number, licenseId: number) =>
    ApiClient.delete(assignmentOf(studentId, licenseId)),
  downloadLicenseTemplatePDF: (
    studentId: number,
    licenseId: number,
    params: { signatureId?: number | null } = {},
  ) =>
    ApiClient.get<Blob>(`insights/template-pdf/student/${studentId}/license/${licenseId}`, {
      params,
      responseType: 'blob',
    }),
}
