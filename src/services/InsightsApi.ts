import { ApiClient } from './http'

/** How lessons are evaluated. */
export const InsightsApi = {
  checkAppointmentEvaluation: (appointmentId: number) =>
    ApiClient.get<{ evaluation?: { id: number } | null }>(
      `insights/appointment/${appointmentId}/evaluation/check`,
    ),
  deleteAppointmentEvaluation: (appointmentId: number) =>
    ApiClient.delete(`insights/appointment/${appointmentId}/evaluation`),
}
