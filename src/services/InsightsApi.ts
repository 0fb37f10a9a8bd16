import { ApiClient } from './http'

/** How lessons are evaluated. */
export const InsightsApi = {
  deleteAppointmentEvaluation: (appointmentId: number) =>
    ApiClient.delete(`insights/appointment/${appointmentId}/evaluation`),
}
