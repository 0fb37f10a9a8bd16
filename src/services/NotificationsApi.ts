import type { Notification, Sent } from '@/entities'
import type { SendMethod } from '@/entities/SchoolNotificationSetting'
import type { Paged } from '@/helpers/PaginationState'
import { ApiClient, needsData, type Query } from './http'

export interface NotificationSetting {
  id: number
  settingsArea: 'user' | 'school'
  userType: string
  notificationGroup: string
  sendMethod: SendMethod[]
}

export const NotificationsApi = {
  load: (params: { pagination: true; page?: number }) =>
    ApiClient.get<Paged<Sent<typeof Notification>>>('/notifications', { params }),
  /** Without an id all of the user's notifications are marked. */
  markAsRead: (which: { notificationId?: string } = {}) =>
    ApiClient.put('/notifications/mark-as-read', which),
  userNotificationsSettings: (userId: number, params?: Query) =>
    ApiClient.get<NotificationSetting[]>(`notifications/user/${userId}/settings`, { params }),
  updateUserNotificationsSettings: (
    userId: number,
    change: Pick<NotificationSetting, 'notificationGroup' | 'sendMethod'>,
  ) => ApiClient.put<NotificationSetting>(`notifications/user/${userId}/settings`, change, needsData),
  /** Nothing where the school has none. */
  schoolNotificationsSettings: () =>
    ApiClient.get<NotificationSetting[] | null>('notifications/school/settings', { isOptional: true }),
  updateSchoolNotificationsSettings: (
    change: Pick<NotificationSetting, 'userType' | 'notificationGroup' | 'sendMethod'>,
  ) => ApiClient.put<NotificationSetting>('notifications/school/settings', change, needsData),
}
