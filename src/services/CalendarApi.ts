import type { AppointmentRecord } from './AppointmentsApi'
import { ApiClient } from './http'

/** What the signed-in user may see of the calendar. */
export const CalendarApi = {
  /** The days from the first to the last, as "yyyy-MM-dd". */
  load: (params: { from: string; to: string; teachers: number[] }) =>
    ApiClient.get<AppointmentRecord[]>('calendar', { params, isToldByCaller: true }),
  get: (id: number) => ApiClient.get<AppointmentRecord>(`calendar/${id}`, { isToldByCaller: true }),
}
