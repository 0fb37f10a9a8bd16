import type { Day } from '@/helpers/days'
import { ApiClient, requestPath } from './http'

export interface FailedExam {
  id: number
  date: string
  studentName: string
  licenseName: string
  /** The notes. */
  reason: string | null
}

/** How the students of an instructor did in their exams. */
export interface TeacherStatistics {
  teacherId: number
  name: string
  /** Percent. */
  passRate: number
  passed: number
  failed: number
  failedList: FailedExam[]
}

export interface MonthStatistics {
  /** "01" to "12" */
  month: string
  passed: number
  failed: number
}

export interface ExamStatisticsFilters {
  /** The ends of a period, or one day. */
  dates?: readonly Day[]
  licensesGroups?: (number | string)[]
  licenses?: number[]
  teachers?: number[]
}

export type ExamStatisticsSort = Partial<Record<'name' | 'passRate', 'asc' | 'desc'>>

export const ExamStatisticsApi = {
  list: (params: { filters?: ExamStatisticsFilters; sort?: ExamStatisticsSort } = {}) =>
    ApiClient.get<TeacherStatistics[]>('exam-statistics', { params }),
  monthlyByTeacherAndYear: (teacherId: number, year: number) =>
    ApiClient.get<MonthStatistics[]>(requestPath('exam-statistics', teacherId, year)),
}
