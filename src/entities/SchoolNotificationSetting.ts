import { Entity, text, value } from './core'
import { key } from './shared'

/** A way in which a notification reaches its user. "broadcast" and "database" together are the message in the app. */
export type SendMethod = 'broadcast' | 'database' | 'mail' | 'push'

/** The types of notification that are switched together. */
const notificationGroups: Record<string, string[] | undefined> = {
  balance: ['StudentBalanceUpdated'],
  events: ['EventCreated', 'EventChanged', 'EventDeleted', 'TheoryCancelled', 'PlaceholderByLicenseCreated'],
  requests: [
    'EventRequested',
    'EventRequestAccepted',
    'EventRequestDeclined',
    'TheoryAttended',
    'SimulatorSubscribed',
  ],
  reminders: ['EventReminder'],
  documents: ['StudentDocumentUploaded'],
  education_process: ['StudentEducationStarted', 'StudentEducationFinished'],
  students: ['StudentRegistered'],
  student_balance: ['StudentReplenishedBalance'],
  birthday_wishes: ['StudentBirthdayWishesNotification'],
}

const notificationsByUserType: Record<string, string[] | undefined> = {
  'school-administrator': [
    'TheoryAttended',
    'SimulatorSubscribed',
    'StudentDocumentUploaded',
    'StudentRegistered',
    'StudentReplenishedBalance',
  ],
  teacher: ['EventCreated', 'EventChanged', 'EventDeleted', 'EventRequested', 'TheoryAttended'],
  student: [
    'EventCreated',
    'EventChanged',
    'EventReminder',
    'TheoryCancelled',
    'EventRequestAccepted',
    'EventRequestDeclined',
    'StudentBalanceUpdated',
    'StudentDocumentUploaded',
    'StudentEducationStarted',
    'StudentEducationFinished',
    'PlaceholderByLicenseCreated',
    'StudentBirthdayWishesNotification',
  ],
}

/** How one group of notifications reaches a user, or by default all users of a type. */
export class SchoolNotificationSetting extends Entity('schoolsNotificationsSettings', {
  id: key(),
  /** "user" or "school" */
  settingsArea: text(),
  userType: text(),
  notificationGroup: text(),
  sendMethod: value<SendMethod[]>([]),
}) {
  static readonly notificationGroups = notificationGroups
  static readonly notificationsByUserType = notificationsByUserType
}
