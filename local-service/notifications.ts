import { randomUUID } from 'node:crypto'
import { find, only, page, records, samples, type Answers, type Request } from './answers'
import { day } from './dates'
import { accountsOf } from './people'
import type { School } from './school'
import { broadcast } from './websocket'

interface StoredNotification {
  id: string
  userId: number
  type: string
  readAt: string | null
  data: object
  createdAt: string
}

const registered = (age: number, studentName: string): StoredNotification => ({
  id: `notification-${age}`,
  userId: 1,
  type: 'StudentRegistered',
  readAt: null,
  data: { studentName, chosenLicense: 'B' },
  createdAt: `${day(-age)}T09:30:00.000Z`,
})

/** Newest first. */
const stored = samples(() => [registered(1, 'Lea Wagner'), registered(2, 'Finn Krause')])

interface Setting {
  id: number
  settingsArea: 'school' | 'user'
  userType: string
  notificationGroup: string
  sendMethod: string[]
}

/** The groups that each type of user may switch. */
const groups: Record<string, string[]> = {
  'school-administrator': ['requests', 'documents', 'students', 'student_balance'],
  teacher: ['events', 'requests'],
  student: ['events', 'requests', 'reminders', 'balance', 'documents', 'education_process'],
}

const settings = records((): Setting[] =>
  Object.entries(groups)
    .flatMap(([userType, names]) => names.map((notificationGroup) => ({ userType, notificationGroup })))
    .flatMap((setting, index) =>
      (['school', 'user'] as const).map((settingsArea, area) => ({
        id: index * 2 + area + 1,
        settingsArea,
        ...setting,
        sendMethod: ['broadcast', 'database', 'mail', 'push'],
      })),
    ),
)

const settingsOf = (school: School, area: Setting['settingsArea'], userType?: unknown) =>
  settings(school).filter(
    (setting) => setting.settingsArea === area && (!userType || setting.userType === userType),
  )

function save(choices: Setting[], { notificationGroup, sendMethod }: Request['body']) {
  const setting = choices.find((one) => one.notificationGroup === notificationGroup)
  return Object.assign(setting ?? {}, { sendMethod })
}

/** Keeps a notification for its user and tells it to the devices that are there. */
export function notify(request: Parameters<typeof broadcast>[0], userId: number, type: string, data: object) {
  const createdAt = new Date().toISOString()
  const notification = { id: randomUUID(), userId, type, readAt: null, data, createdAt }
  stored(request.school).unshift(notification)
  const user = accountsOf(request.school).find((account) => account.userId === userId)
  if (user) user.unreadNotificationsCount++
  broadcast(request, `user.${userId}`, 'notification', notification)
}

const ofAdministrators = only(['school-administrator'], {
  'GET /notifications/school/settings': ({ school }) => settingsOf(school, 'school'),
  'PUT /notifications/school/settings': ({ school, body }) =>
    save(settingsOf(school, 'school', body.userType), body),
})

export const notifications: Answers = {
  ...ofAdministrators,

  'GET /notifications': ({ school, user, query }) =>
    page(
      stored(school).filter(({ userId }) => userId === user.userId),
      query,
    ),

  'PUT /notifications/mark-as-read': ({ school, user, body }) => {
    const all = stored(school)
    const isRead = ({ id, userId }: StoredNotification) =>
      userId === user.userId && (!body.notificationId || id === body.notificationId)
    all.splice(0, all.length, ...all.filter((one) => !isRead(one)))
    user.unreadNotificationsCount = all.filter(({ userId }) => userId === user.userId).length
  },

  'GET /notifications/user/:id/settings': ({ school, user }) =>
    settingsOf(school, 'user', user.type === 'elter' ? 'student' : user.type),
  'PUT /notifications/user/:id/settings': ({ school, user, body }) =>
    save(settingsOf(school, 'user', user.type), body),

  'PATCH /student/switch-email-notifications': ({ school, studentId, body }) => {
    find(school.students, studentId).hasEmailNotifications = Boolean(body.hasEmailNotifications)
  },
}
