import type { Day } from '@/helpers/days'
import type { AppointmentRecord } from './AppointmentsApi'
import { ApiClient } from './http'
import type { Counted } from './SchoolApi'
import type { UnpaidStudent } from './StudentsApi'

/** What lies ahead of the signed-in user. */
export interface Upcoming {
  items: AppointmentRecord[]
  count: number
  /** The days that can be chosen, as ISO 8601 texts. */
  period: string[] | null
}

/** A student who has had no appointment for some time. */
export interface StudentWithoutAppointments {
  id: number
  name: string
  eventsCount: number
  lastEvent: string | null
  /** How long ago that was, as it is shown. */
  lastEventDistance: string
}

/** What the start pages show of the signed-in user's own. */
export const WidgetsApi = {
  upcomingAppointments: (params: { daily: boolean }) =>
    ApiClient.get<Upcoming>('/widgets/upcoming-appointments', { params }),
  upcomingRequests: (params: { daily: boolean }) =>
    ApiClient.get<Upcoming>('/widgets/upcoming-requests', { params }),
  appointmentsRequests: () => ApiClient.get<{ items: AppointmentRecord[] }>('/widgets/appointments-requests'),
  studentsWithNoAppointments: (params: { from: Day }) =>
    ApiClient.get<Counted<StudentWithoutAppointments>>('/widgets/students-without-appointments', { params }),
  unpaidStudents: () => ApiClient.get<{ items: UnpaidStudent[]; count: number }>('/widgets/unpaid-students'),
}
