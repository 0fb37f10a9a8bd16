import { find, page, type Answers } from './answers'
import { day } from './people'
import type { School } from './school'

/** The groups that each type of user may switch. */
const groups: Record<string, string[]> = {
  'school-administrator': ['requests', 'documents', 'students', 'student_balance'],
  teacher: ['events', 'requests'],
  student: ['events', 'requests', 'reminders', 'balance', 'documents', 'education_process'],
}

export function seedNotifications(): Pick<School, 'notifications' | 'notificationSettings'> {
  const registered = (id: number, studentName: string) => ({
    id: `notification-${id}`,
    userId: 1,
    type: 'StudentRegistered',
    readAt: null,
    data: { studentName, chosenLicense: 'B' },
    createdAt: `${day(-id)}T09:30:00.000Z`,
  })
  const settings = Object.entries(groups).flatMap(([userType, names]) =>
    names.map((notificationGroup) => ({ userType, notificationGroup })),
  )
  return {
    notifications: [registered(1, 'Lea Wagner'), registered(2, 'Finn Krause')],
    notificationSettings: settings.flatMap((setting, index) =>
      ['school', 'user'].map((settingsArea, area) => ({
        id: index * 2 + area + 1,
        settingsArea,
        ...setting,
        sendMethod: ['broadcast', 'database', 'mail', 'push'],
      })),
    ),
  }
}

const settingsOf = (school: School, area: string, userType?: string) =>
  school.notificationSettings.filter(
    (setting) => setting.settingsArea === area && (!userType || setting.userType === userType),
  )

export const notifications: Answers = {
  'GET /notifications': ({ school, user, query }) =>
    page(
      school.notifications.filter(({ userId }) => userId === user.userId),
      query,
    ),

  'PUT /notifications/mark-as-read': ({ school, user, body }) => {
    school.notifications = school.notifications.filter(
      ({ id, userId }) => userId !== user.userId || (body.notificationId && id !== body.notificationId),
    )
    user.unreadNotificationsCount = school.notifications.filter(({ userId }) => userId === user.userId).length
  },

  'GET /notifications/user/:id/settings': ({ school, user }) =>
    settingsOf(school, 'user', user.type === 'elter' ? 'student' : user.type),

  'PUT /notifications/user/:id/settings': ({ school, user, body }) => {
    const setting = settingsOf(school, 'user', user.type).find(
      ({ notificationGroup }) => notificationGroup === body.notificationGroup,
    )
    return Object.assign(setting ?? {}, { sendMethod: body.sendMethod })
  },

  'GET /notifications/school/settings': ({ school }) => settingsOf(school, 'school'),

  'PUT /notifications/school/settings': ({ school, body }) => {
    const setting = settingsOf(school, 'school', String(body.userType)).find(
      ({ notificationGroup }) => notificationGroup === body.notificationGroup,
    )
    return Object.assign(setting ?? {}, { sendMethod: body.sendMethod })
  },

  'PATCH /student/switch-email-notifications': ({ school, user, studentId, body }) => {
    const student = find(school.students, studentId)
    const account =
      user.type === 'student' ? user : school.accounts.find((one) => one.userId === student.userId)
    for (const record of [student, account])
      Object.assign(record ?? {}, { hasEmailNotifications: body.hasEmailNotifications })
  },

  'GET /patch-notes': () => [],
  'POST /patch-notes': () => null,
  'GET /messenger/participant/:id': ({ school, params }) => {
    const { userId, avatar, firstName, lastName, type } = school.accounts.find(
      (account) => account.userId === Number(params.id),
    )!
    return { userId, avatar, firstName, lastName, type }
  },
}
