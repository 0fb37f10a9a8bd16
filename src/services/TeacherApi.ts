import type { LegacyEvent, Sent } from '@/entities'
import type { Day } from '@/helpers/days'
import { ApiClient } from './http'
import type { LicenseProgressRecord } from './LicenseEducationProgress'

/** Times of day as "HH:mm". */
export interface WorkHours {
  startTime: string
  endTime: string
}

export interface TeacherPreferences {
  /** Minutes of one practice lesson. */
  lessonDuration: number
  studentCanCreatePractice: boolean
  onlyPlaceholdersBooking: boolean
  showStudentsAllTeachersEvents: boolean
  automaticPlaceholder: boolean
  /** The same hours on every working day, or hours of its own for each. */
  availableWorkHoursType: 'WEEKLY' | 'CUSTOM'
  /** Days such as "mon". */
  availableWorkDays: string[]
  weeklyAvailableWorkHours: WorkHours
  customAvailableWorkHours: Record<string, WorkHours>
}

/** A learner whom the instructor is about to drive with. */
export interface NextScheduledStudent {
  studentId: number
  /** Of the lesson: "yyyy-MM-dd HH:mm:ss" */
  start: string
  avatar: string | null
  fullName: string
  deletedAt: string | null
  /** Books and pays online. */
  quorvia: boolean
  balance: number | string
  availableBalance: number | string
  license: { name: string; icon: string } | null
  licenseProgress: LicenseProgressRecord | null
}

/** What belongs to the signed-in instructor. */
export const TeacherApi = {
  studentsStats: () =>
    ApiClient.get<{ activeCount: number; noBalanceCount: number; withoutAppointments: number }>(
      '/teacher/students-stats',
    ),
  nextScheduledStudents: () =>
    ApiClient.get<NextScheduledStudent[]>('/widgets/teacher-next-scheduled-students'),
  nextEvents: (params: { amount: number }) =>
    ApiClient.get<Sent<typeof LegacyEvent>[]>('/teacher/next-events', { params }),
  /** Minutes, by the instructor's own id. */
  workedTime: (teacherId: number) =>
    ApiClient.get<{ currentWeek: number | string; currentMonth: number | string }>(
      `/widgets/teachers-worktime/${teacherId}`,
    ),
  downloadDailyWorktimeReport: (params: { dates: readonly Day[] }) =>
    ApiClient.get<Blob>('/teacher/daily-worktime-pdf', { params, responseType: 'blob' }),
  updatePreferences: (preferences: TeacherPreferences) =>
    ApiClient.call('/teacher/settings/preferences', { ...preferences, _method: 'PUT' }),
  /** Weeks ahead that students may book; 0 for no limit. */
  updateBookingLimit: (limit: { bookingLimitMax: number }) =>
    ApiClient.call('/teacher/settings/booking-limits', { ...limit, _method: 'PUT' }),
}
