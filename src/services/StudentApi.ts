import type { LegacyEvent, Sent } from '@/entities'
import { ApiClient } from './http'

/** What belongs to the signed-in student, or to the child that a parent acts for. */
export const StudentApi = {
  events: (params: Record<string, unknown>) => ApiClient.get('/student/events', { params }),
  nextEvents: () => ApiClient.get<Sent<typeof LegacyEvent>[]>('/student/next-events'),
  licensesStats: () => ApiClient.get('/student/licenses-stats'),
  switchEmailNotifications: (change: { hasEmailNotifications: boolean }) =>
    ApiClient.patch('/student/switch-email-notifications', change),
}
