import { ApiClient } from './http'

/** What belongs to the signed-in student, or to the child that a parent acts for. */
export const StudentApi = {
  switchEmailNotifications: (change: { hasEmailNotifications: boolean }) =>
    ApiClient.patch('/student/switch-email-notifications', change),
}
