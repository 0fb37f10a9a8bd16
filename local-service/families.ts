import { randomInt } from 'node:crypto'
import { createAccount, openSession } from './accounts'
import { find, refuse, require, type Answers } from './answers'
import type { School } from './school'
import { broadcast } from './websocket'

/** A parent and a student whose accounts are linked. */
export interface Family {
  parentId: number
  studentId: number
  isPermissionGranted: boolean
}

export interface LinkingCode {
  id: number
  parentId: number
  code: number
  expiresAt: number
}

const codeLifetime = 300

const parentOf = (school: School, id: number) =>
  school.accounts.find((account) => account.type === 'elter' && account.id === id)!

function childRecord(school: School, { studentId, isPermissionGranted }: Family) {
  const { id, fullName: name, avatar, balance, quorvia: isQuorvia, is18yo } = find(school.students, studentId)
  const account = school.accounts.find((one) => one.type === 'student' && one.id === studentId)
  const privacyPolicyAccepted = account?.privacyPolicyAccepted ?? true
  const school_ = school.record.name
  return {
    id,
    name,
    avatar,
    school: school_,
    balance,
    isQuorvia,
    is18yo,
    isPermissionGranted,
    privacyPolicyAccepted,
  }
}

function parentRecord(school: School, { parentId, isPermissionGranted }: Family) {
  const { id, fullName: name, avatar } = parentOf(school, parentId)
  return { id, name, avatar, isPermissionGranted }
}

function unlink(school: School, parentId: number, studentId: number) {
  school.families = school.families.filter(
    (family) => family.parentId !== parentId || family.studentId !== studentId,
  )
  const parent = parentOf(school, parentId)
  parent.childrenIds = parent.childrenIds?.filter((id) => id !== studentId)
  return parent
}

export const families: Answers = {
  'GET /children': ({ school, user }) =>
    school.families
      .filter(({ parentId }) => parentId === user.id)
      .map((family) => childRecord(school, family)),

  'DELETE /children/:id': ({ school, user, params }) => {
    unlink(school, user.id, Number(params.id))
    const student = find(school.students, params.id)
    broadcast(school, `user.${student.userId}`, 'ElterAccountUnlinked', { elterId: user.id })
  },

  'GET /account-linking-code': ({ school, user }) => {
    const code = {
      id: randomInt(1e9),
      parentId: user.id,
      code: randomInt(1e6),
      expiresAt: Date.now() + codeLifetime * 1000,
    }
    school.linkingCodes.push(code)
    return { id: code.id, code: code.code, expiresIn: codeLifetime }
  },

  'DELETE /account-linking-code/:id': ({ school, params }) => {
    school.linkingCodes = school.linkingCodes.filter(({ id }) => id !== Number(params.id))
  },

  'GET /eltern': ({ school, studentId }) =>
    school.families
      .filter((family) => family.studentId === studentId)
      .map((family) => parentRecord(school, family)),

  'POST /eltern': ({ school, user, body }) => {
    const code = school.linkingCodes.find(
      (one) => one.code === Number(body.code) && one.expiresAt > Date.now(),
    )
    if (!code) return refuse({ code: 'Dieser Code ist ungültig oder abgelaufen.' })
    const family = {
      parentId: code.parentId,
      studentId: user.id,
      isPermissionGranted: Boolean(body.grantedPermission),
    }
    school.linkingCodes.splice(school.linkingCodes.indexOf(code), 1)
    school.families.push(family)
    const parent = parentOf(school, family.parentId)
    parent.childrenIds = [...(parent.childrenIds ?? []), user.id]
    broadcast(school, `user.${parent.userId}`, 'ChildAccountLinked', childRecord(school, family))
    return parentRecord(school, family)
  },

  'PATCH /eltern/:id': ({ school, studentId, params }) => {
    const family = school.families.find(
      (one) => one.studentId === studentId && one.parentId === Number(params.id),
    )
    if (family) family.isPermissionGranted = true
  },

  'DELETE /eltern/:id': ({ school, user, params }) => {
    const parent = unlink(school, Number(params.id), user.id)
    broadcast(school, `user.${parent.userId}`, 'ChildAccountUnlinked', { studentId: user.id })
  },

  'POST /elter-registration': ({ school, body }) => {
    require(body, 'firstName', 'lastName', 'email', 'password')
    if (body.password !== body.passwordConfirmation)
      refuse({ passwordConfirmation: 'Die Passwörter stimmen nicht überein.' })
    const [firstName, lastName, email, password] = [
      body.firstName,
      body.lastName,
      body.email,
      body.password,
    ].map(String)
    const userId = 5000 + school.accounts.length
    const account = createAccount({
      username: email.toLowerCase(),
      type: 'elter',
      id: userId,
      userId,
      schoolId: null,
      firstName,
      lastName,
      email,
      password,
      emailVerifiedAt: null,
      childrenIds: [],
    })
    school.accounts.push(account)
    return openSession(account)
  },
}
