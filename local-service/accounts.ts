import { randomUUID } from 'node:crypto'
import type { LinkedAccount, UserType } from '../src/services/UserApi'
import { refuse, type Answers, type Request } from './answers'
import { day, type Student, type Teacher } from './people'
import type { School } from './school'

/** Someone who can sign in, with what the record of the person adds. */
export interface Account {
  username: string
  password: string
  tokens: string[]
  id: number
  userId: number
  type: UserType
  schoolId: number | null
  active: boolean
  firstName: string
  lastName: string
  fullName: string
  email: string
  avatar: string | null
  language: string
  emailVerifiedAt: string | null
  emailVerificationSent?: boolean
  isOneTimePassword?: boolean
  privacyPolicyAccepted?: boolean
  hasSignature?: boolean
  /** Children whose students a parent may act for. */
  childrenIds?: number[]
  linkedAccounts?: LinkedAccount[]
  [field: string]: unknown
}

export function createAccount(
  fields: Partial<Account> & Pick<Account, 'username' | 'type' | 'userId'>,
): Account {
  const { firstName = 'Karin', lastName = 'Petersen' } = fields
  return {
    password: 'fahrschule',
    tokens: [],
    id: 1,
    schoolId: 1,
    active: true,
    firstName,
    lastName,
    fullName: `${firstName} ${lastName}`,
    email: `${fields.username}@example.com`,
    avatar: null,
    language: 'de',
    emailVerifiedAt: `${day(-90)} 10:00:00`,
    unSeenMessagesCount: 0,
    unreadNotificationsCount: 0,
    unsignedDocumentsCount: 0,
    ...fields,
  }
}

export function seedAccounts({
  teachers,
  students,
}: {
  teachers: Teacher[]
  students: Student[]
}): Account[] {
  const ofStudent = (student: Student, username: string) =>
    createAccount({ ...student, username, type: 'student' })
  return [
    createAccount({
      username: 'admin',
      type: 'school-administrator',
      userId: 1,
      unreadNotificationsCount: 2,
    }),
    createAccount({ ...teachers[0], username: 'teacher', type: 'teacher' }),
    ofStudent(students[0], 'student'),
    createAccount({
      username: 'parent',
      type: 'elter',
      userId: 4,
      schoolId: null,
      firstName: 'Sabine',
      lastName: 'Fischer',
      childrenIds: [students[1].id],
    }),
    ...students.slice(1, 6).map((student) => ofStudent(student, `student${student.id}`)),
  ]
}

export function accountOf(school: School, authorization = ''): Account | undefined {
  const token = authorization.replace('Bearer ', '')
  return school.accounts.find((account) => account.tokens.includes(token))
}

export function openSession(account: Account) {
  const token = randomUUID()
  account.tokens.push(token)
  return { access_token: token }
}

/** The record as its owner sees it. */
export function userRecord({ password: _, tokens, username, childrenIds, ...record }: Account) {
  return record
}

function signIn({ school, body }: Request): Account {
  const name = String(body.username).toLowerCase()
  const account = school.accounts.find((one) => one.username === name || one.email.toLowerCase() === name)
  if (account?.password !== body.password) refuse({ username: 'Benutzername oder Passwort ist falsch.' })
  return account!
}

const asLinked = (account: Account): LinkedAccount => ({
  id: account.userId,
  avatar: account.avatar,
  name: account.fullName,
  type: account.type,
  accessToken: openSession(account).access_token,
})

export const accounts: Answers = {
  'POST /login': (request) => openSession(signIn(request)),
  'POST /logout': ({ user }) => void user.tokens.pop(),
  'GET /user': ({ user }) => userRecord(user),
  'PATCH /user/language': ({ user, body }) => void (user.language = String(body.language)),
  'POST /user/device': () => null,
  'DELETE /user/device/:id': () => null,

  'POST /other-accounts': (request) => {
    const linked = asLinked(signIn(request))
    const { user } = request
    user.linkedAccounts = [...(user.linkedAccounts ?? []).filter(({ id }) => id !== linked.id), linked]
    return linked
  },
  'DELETE /other-accounts': ({ user, body }) => {
    user.linkedAccounts = user.linkedAccounts?.filter(({ id }) => id !== body.userId)
  },
}
