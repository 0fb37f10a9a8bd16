import type { Answers } from './answers'
import { allAppointments } from './appointments'
import { keep, type StoredNotification } from './notifications'
import { accountsOf } from './people'
import { setPaymentAccount, type PaymentAccount } from './payments/account'
import { cents, holdBack } from './payments/holds'
import { book } from './payments/ledger'
import { createSchool, replaceSchool, type School, type SchoolSize } from './school'
import type { Slow } from './pace'
import { broadcast, closeConnections } from './websocket'

/** Makes the next matching requests fail. */
export interface Fault {
  method?: string
  /** The whole path, or its beginning when it ends in "*". */
  path: string
  status?: number
  body?: unknown
  /** `hang` never answers, `drop` closes the connection, `late` answers as usual after the delay. */
  mode?: 'hang' | 'drop' | 'late'
  /** Milliseconds before the answer. */
  delay?: number
  times?: number
}

export function faultFor(school: School, method: string, path: string): Fault | undefined {
  const matches = (fault: Fault) =>
    (!fault.method || fault.method === method) &&
    (fault.path.endsWith('*') ? path.startsWith(fault.path.slice(0, -1)) : path === fault.path)
  const fault = school.faults.find(matches)
  if (!fault) return undefined
  fault.times = (fault.times ?? 1) - 1
  if (fault.times <= 0) school.faults.splice(school.faults.indexOf(fault), 1)
  return fault
}

interface Changes {
  size?: SchoolSize
  /** Milliseconds that an online payment takes to arrive. */
  paymentDelay?: number
  /** The school's account at the payment provider. */
  paymentAccount?: PaymentAccount
  /** Begins without appointments. */
  isCalendarEmpty?: boolean
  /** Fields of the school's record, and of users by their sign-in name. */
  school?: object
  users?: Record<string, { balance?: number }>
}

function change(school: School, { school: fields, users = {}, paymentDelay, paymentAccount }: Changes) {
  if (paymentAccount) setPaymentAccount(school, paymentAccount)
  if (paymentDelay !== undefined) school.paymentDelay = paymentDelay
  Object.assign(school.record, fields)
  for (const [name, changes] of Object.entries(users))
    Object.assign(accountsOf(school).find((account) => account.username === name) ?? {}, changes)
}

/** In a school that is open, a balance changes by a booking, as everywhere. */
function changeOpen(school: School, { users = {}, ...changes }: Changes) {
  const others = Object.entries(users).map(([name, { balance, ...fields }]) => {
    const student = school.students.find(({ username }) => username === name)
    const moneyAmount = cents(Number(balance ?? student?.balance) - (student?.balance ?? 0))
    const action = moneyAmount > 0 ? 'manual_funded' : 'manual_withdrawn'
    if (student && moneyAmount) book({ school }, student, { action, moneyAmount })
    return [name, fields]
  })
  change(school, { ...changes, users: Object.fromEntries(others) as Changes['users'] })
  holdBack(school)
}

/** What tests steer. */
export const control: Answers = {
  'POST /local/school': ({ school, body }) => {
    const changes = body as Changes
    const fresh = createSchool(changes.size ?? school.size, (fresh) => {
      change(fresh, changes)
      if (changes.isCalendarEmpty) allAppointments(fresh).splice(0)
    })
    replaceSchool(school, fresh)
  },
  /** Changes the school as it is; sessions and connections go on. */
  'PATCH /local/school': ({ school, body }) => changeOpen(school, body),

  'POST /local/faults': ({ school, body }) => school.faults.push(body as unknown as Fault),
  'DELETE /local/faults': ({ school }) => school.faults.splice(0),

  /** The service speaks plainly from now on, and as it did before. */
  'POST /local/plain': ({ school }) => (school.isPlain = true),
  'DELETE /local/plain': ({ school }) => (school.isPlain = false),

  /** From now on reads, answers or news take their time, as `pace.ts` says; without a word all are quick again. */
  'POST /local/slow': ({ school, body }) => (school.slow = body.what as Slow | undefined),

  'GET /local/requests': ({ school }) => school.requests,
  'DELETE /local/requests': ({ school }) => school.requests.splice(0).length,
  'GET /local/mails': ({ school }) => school.mails,

  /** The event "notification" is a notification, which is kept once it was heard. Gives the number of connections that heard. */
  'POST /local/broadcast': ({ school, body }) => {
    const [channel, event] = [String(body.channel), String(body.event)]
    const heard = broadcast({ school }, channel, event, body.data as object)
    const user = accountsOf(school).find(({ userId }) => channel === `user.${userId}`)
    if (user && heard && event === 'notification') keep(school, user, body.data as StoredNotification)
    return heard
  },
  'POST /local/connections/close': ({ school, body }) =>
    closeConnections(school, Number(body.refuseFor ?? 0)),
}
