import { ApiClient } from './http'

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

/** What belongs to the signed-in instructor. */
export const TeacherApi = {
  updatePreferences: (preferences: TeacherPreferences) =>
    ApiClient.post('/teacher/settings/preferences', { ...preferences, _method: 'PUT' }),
  /** Weeks ahead that students may book; 0 for no limit. */
  updateBookingLimit: (limit: { bookingLimitMax: number }) =>
    ApiClient.post('/teacher/settings/booking-limits', { ...limit, _method: 'PUT' }),
}
