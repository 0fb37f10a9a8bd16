import type { LegacyEvent, Sent } from '@/entities'
import { ApiClient } from './http'

/** What belongs to the signed-in student, or to the child that a parent acts for. */
export const StudentApi = {
  nextEvents: () => ApiClient.get<Sent<typeof LegacyEvent>[]>('/student/next-events'),
  switchEmailNotifications: (change: { hasEmailNotifications: boolean }) =>
    ApiClient.patch('/student/switch-email-notifications', change),
}
