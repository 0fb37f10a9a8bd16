import { randomUUID } from 'node:crypto'
import type { LinkedAccount } from '../src/services/UserApi'
import { refuse, type Answers, type Request } from './answers'
import { examsRequired } from './education-progress'
import { accountsOf, type Account } from './people'
import { offices } from './reference-data'
import type { School } from './school'
import { broadcast } from './websocket'

export function accountOf(school: School, token: string): Account | undefined {
  return accountsOf(school).find((account) => account.tokens.includes(token))
}

function endSession(account: Account | undefined, token: unknown) {
  if (account) account.tokens = account.tokens.filter((one) => one !== token)
}

export function openSession(account: Account) {
  const token = randomUUID()
  account.tokens.push(token)
  return { access_token: token }
}

function accountNamed({ school, body }: Request): Account {
  const name = String(body.username).toLowerCase()
  const account = accountsOf(school).find((one) => one.username === name || one.email.toLowerCase() === name)
  const hasLeft = school.students.some((one) => one === account && one.deletedAt)
  if (account?.password !== body.password || hasLeft)
    refuse({ username: 'Benutzername oder Passwort ist falsch.' })
  return account!
}

/** What the other devices of the school have loaded as they began no longer holds. */
export function askToReload(request: Request, type: 'settings-changed' | 'demo-status-changed') {
  for (const { userId } of accountsOf(request.school))
    broadcast(request, `user.${userId}`, 'ReloadApp', { type })
}

const asLinked = (account: Account): LinkedAccount => ({
  id: account.userId,
  avatar: account.avatar,
  name: account.fullName,
  type: account.type,
  accessToken: openSession(account).access_token,
})

export const signIn: Answers = {
  'POST /login': (request) => openSession(accountNamed(request)),
}

export const accounts: Answers = {
  'POST /logout': ({ user, token }) => endSession(user, token),
  'GET /user': ({ school, user }) => {
    const student = school.students.find((one) => one === user)
    if (student) return { ...student, licensesRequirements: examsRequired(school, student) }
    const teacher = school.teachers.find((one) => one === user)
    return teacher
      ? { ...teacher, officeAddress: offices(school).find(({ id }) => id === teacher.officeId) }
      : user
  },
  'PATCH /user/language': ({ user, body }) => void (user.language = String(body.language)),
  'POST /user/device': () => null,
  'DELETE /user/device/:id': () => null,

  'POST /other-accounts': (request) => {
    const linked = asLinked(accountNamed(request))
    const { user } = request
    user.linkedAccounts = [...(user.linkedAccounts ?? []).filter(({ id }) => id !== linked.id), linked]
    return linked
  },
  'DELETE /other-accounts': ({ school, user, body }) => {
    endSession(accountOf(school, String(body.accessToken)), body.accessToken)
    user.linkedAccounts = user.linkedAccounts?.filter(({ id }) => id !== body.userId)
  },
}
