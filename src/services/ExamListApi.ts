import { ApiClient } from './http'
import type { LicenseProgressRecord } from './StudentsApi'

/** A student who is ready for the exams of a licence. */
export interface ExamListRow {
  student_id: number
  license_id: number
  studentName: string
  licenseName: string
  score: number
  /** Points by criterion. */
  score_breakdown: Record<string, number>
  examining_period_in_weeks: number | null
  theoryExamRequired: boolean
  practiceExamRequired: boolean
  progress: LicenseProgressRecord
  examOrganization: string | null
}

export const ExamListApi = {
  /** The most urgent first. */
  load: (params?: Record<string, unknown>) => ApiClient.get<ExamListRow[]>('exam-list', { params }),
}
