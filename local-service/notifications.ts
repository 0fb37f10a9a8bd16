/*
 * Keeps the notifications of a school together with the settings that decide whether a new one is
 * stored at all. `notify` looks up the user, asks the settings, stores through `keep` and
 * broadcasts on that user's channel. Settings have two layers, defaults per type of user and a
 * user's own choices on top, which are merged again on each read. The unread count lives on the
 * account and not with the list, so code that changes the list has to adjust the count too.
 */
import { randomUUID } from 'node:crypto'
import { find, list, notFound, only, page, records, samples, type Answers } from './answers'
import { day } from './dates'
import { accountsOf, type Account } from './people'
import type { School } from './school'
import { broadcast } from './websocket'

export interface StoredNotification {
  id: string
  userId: number
  type: string
  readAt: string | null
  data: object
  createdAt: string
}

/**
 * `age` counts days back and also forms the id, so two samples need different ages: 2 gives
 * `notification-2`.
 */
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
  settingsArea: string
  userType: string
  notificationGroup: string
  sendMethod: string[]
}

/** The notifications that are switched together. */
const groups: Record<string, RegExp> = {
  requests: /^(Placeholder(Req|Con|Dec)|Practice|Simulator|TheoryParticipant)/,
  events: /^(Appointment(Cre|Upd|Del|Res)|Offtime|Special|TheoryCreated|PlaceholderByLicense)/,
  reminders: /^AppointmentReminder/,
  documents: /^StudentDocument/,
  students: /^StudentRegistered/,
  student_balance: /^StudentReplenished/,
  balance: /^Student(Negative|Insufficient)?Balance/,
  education_process: /^StudentEducation/,
}

/** The groups that each type of user may switch. */
const switchable: Record<string, string[]> = {
  'school-administrator': ['requests', 'documents', 'students', 'student_balance'],
  teacher: ['events', 'requests'],
  student: ['events', 'requests', 'reminders', 'balance', 'documents', 'education_process'],
}

/** What holds for everybody of a type who hasn't chosen otherwise. */
const defaults = records((): Setting[] =>
  Object.entries(switchable)
    .flatMap(([userType, names]) => names.map((notificationGroup) => ({ userType, notificationGroup })))
    .map((setting, index) => ({
      id: index + 1,
      settingsArea: 'school',
      ...setting,
      sendMethod: ['broadcast', 'database', 'mail', 'push'],
    })),
)

/** Own choices, by user and group. */
const choices = records(() => new Map<string, string[]>())

/**
 * Lays a user's own choices over the defaults for their type; `elter` accounts get the rows of
 * students. An empty own list still counts as a choice, because `??` falls back only where nothing
 * was stored, and a changed default reaches those without a choice. Adding 100 keeps the ids apart
 * from the defaults: `events` for teachers is 5 there and 105 here.
 */
const settingsOf = (school: School, { userId, type }: Account) =>
  defaults(school)
    .filter(({ userType }) => userType === (type === 'elter' ? 'student' : type))
    .map((setting) => ({
      ...setting,
      id: setting.id + 100,
      settingsArea: 'user',
      sendMethod: choices(school).get(`${userId} ${setting.notificationGroup}`) ?? setting.sendMethod,
    }))

/**
 * Only `database` in the send methods counts here. A type is blocked when a group in the user's
 * settings matches it and lacks that method; groups the user has no setting for don't block. A
 * teacher has no `students` setting, so `StudentRegistered` passes.
 */
const isWanted = (school: School, account: Account, type: string) =>
  settingsOf(school, account).every(
    ({ notificationGroup, sendMethod }) =>
      !groups[notificationGroup]?.test(type) || sendMethod.includes('database'),
  )

type Told = Pick<StoredNotification, 'id' | 'type' | 'data'>

/**
 * Puts the notification at the front, which keeps the list newest first, and raises the count on
 * the account in the same step. In `notify` this runs before the broadcast, as its argument, so
 * the count is already up when the news goes out.
 */
export function keep(school: School, user: Account, { id, type, data }: Told) {
  const createdAt = new Date().toISOString()
  const notification = { id, userId: user.userId, type, readAt: null, data, createdAt }
  stored(school).unshift(notification)
  user.unreadNotificationsCount++
  return notification
}

/** Keeps a notification for its user, who may have switched its kind off, and tells it to the devices that are there. */
export function notify(request: Parameters<typeof broadcast>[0], userId: number, type: string, data: object) {
  const { school } = request
  const user = accountsOf(school).find((account) => account.userId === userId)
  if (!user || !isWanted(school, user, type)) return
  broadcast(request, `user.${userId}`, 'notification', keep(school, user, { id: randomUUID(), type, data }))
}

const ofAdministrators = only(['school-administrator'], {
  'GET /notifications/school/settings': ({ school }) => defaults(school),
  'PUT /notifications/school/settings': ({ school, body }) => {
    const { userType, notificationGroup, sendMethod } = body
    const setting = defaults(school).find(
      (one) => one.userType === userType && one.notificationGroup === notificationGroup,
    )
    // Changes the stored default itself, so users without a choice of their own follow at the next
    // read.
    return Object.assign(setting ?? notFound(), { sendMethod: list(String)(sendMethod) })
  },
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
    // Without a `notificationId` this matches everything the user has, otherwise one notification,
    // and only if it is the user's own.
    const isRead = ({ id, userId }: StoredNotification) =>
      userId === user.userId && (!body.notificationId || id === body.notificationId)
    // Read notifications leave the list. The filter runs before `splice` empties the array, and
    // the array stays the same object, which is the one the store holds.
    all.splice(0, all.length, ...all.filter((one) => !isRead(one)))
    user.unreadNotificationsCount = all.filter(({ userId }) => userId === user.userId).length
  },

  'GET /notifications/user/:id/settings': ({ school, user }) => settingsOf(school, user),
  'PUT /notifications/user/:id/settings': ({ school, user, body }) => {
    const { notificationGroup, sendMethod } = body
    // The key must be built just as in `settingsOf`, user id, space, group, or the choice is not
    // found again.
    choices(school).set(`${user.userId} ${String(notificationGroup)}`, list(String)(sendMethod))
    return settingsOf(school, user).find((one) => one.notificationGroup === notificationGroup)
  },

  'PATCH /student/switch-email-notifications': ({ school, studentId, body }) => {
    find(school.students, studentId).hasEmailNotifications = Boolean(body.hasEmailNotifications)
  },
}
