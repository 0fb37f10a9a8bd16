/*
 * Links the accounts of parents and students by a short-lived code. A parent asks for a code, the
 * student enters it, and the resulting link goes into `links`, the list that both sides read and
 * change. Either side can end the link, and the student can also grant the permission stored in
 * it. Linking and unlinking are broadcast to the other side, on a channel named after the
 * `userId`, whereas links hold the plain `id` of each account.
 */
import { randomInt } from 'node:crypto'
import { find, only, records, refuse, remove, samples, type Answers } from './answers'
import type { Account } from './people'
import type { School } from './school'
import { broadcast } from './websocket'

/** A parent and a student whose accounts are linked. */
interface Family {
  parentId: number
  studentId: number
  isPermissionGranted: boolean
}

interface LinkingCode {
  /**
   * Names the code when it is withdrawn, apart from the digits that the student types.
   */
  id: number
  parentId: number
  code: number
  /**
   * Milliseconds since the epoch, unlike the lifetime in seconds that the parent is told.
   */
  expiresAt: number
}

/** Seconds. */
const codeLifetime = 300

const links = samples((): Family[] => [{ parentId: 1, studentId: 2, isPermissionGranted: false }])
const codes = records((): LinkingCode[] => [])

/**
 * The type is checked first because `id` alone doesn't say what kind of account it belongs to. A
 * teacher with id 1 must not pass for parent 1.
 */
export const isLinked = (school: School, { type, id }: Account, childId: number) =>
  type === 'elter' &&
  links(school).some(({ parentId, studentId }) => parentId === id && studentId === childId)

export const parentsCount = (school: School, childId: number) =>
  links(school).filter(({ studentId }) => studentId === childId).length

const parentOf = (school: School, id: number) => find(school.parents, id)

/**
 * Combines the student's data with the permission, which belongs to the link and can differ from
 * parent to parent.
 */
function childRecord(school: School, { studentId, isPermissionGranted }: Family) {
  const { id, fullName, avatar, balance, quorvia, is18yo, privacyPolicyAccepted } = find(
    school.students,
    studentId,
  )
  return {
    id,
    name: fullName,
    avatar,
    school: school.record.name,
    balance,
    isQuorvia: quorvia,
    is18yo,
    isPermissionGranted,
    privacyPolicyAccepted,
  }
}

function parentRecord(school: School, { parentId, isPermissionGranted }: Family) {
  const { id, fullName: name, avatar } = parentOf(school, parentId)
  return { id, name, avatar, isPermissionGranted }
}

/**
 * Changes the shared list in place. A pair that isn't linked is passed over silently, so callers
 * needn't check first.
 */
function unlink(school: School, parentId: number, studentId: number) {
  const all = links(school)
  const index = all.findIndex((one) => one.parentId === parentId && one.studentId === studentId)
  if (index >= 0) all.splice(index, 1)
}

const ofParents = only(['elter'], {
  'GET /children': ({ school, user }) =>
    links(school)
      .filter(({ parentId }) => parentId === user.id)
      .map((family) => childRecord(school, family)),

  'DELETE /children/:id': (request) => {
    const { school, user, params } = request
    const student = find(school.students, params.id)
    unlink(school, user.id, student.id)
    broadcast(request, `user.${student.userId}`, 'ElterAccountUnlinked', { elterId: user.id })
  },

  'GET /account-linking-code': ({ school, user }) => {
    // The code is a number from 0 to 999999, so leading zeros are lost here. The comparison in
    // `POST /eltern` converts the input too, and `004217` matches 4217.
    const code = randomInt(1e6)
    const id = randomInt(1e9)
    // Asking again adds another code and leaves earlier ones valid until they expire.
    codes(school).push({ id, parentId: user.id, code, expiresAt: Date.now() + codeLifetime * 1000 })
    return { id, code, expiresIn: codeLifetime }
  },

  'DELETE /account-linking-code/:id': ({ school, params }) => {
    const index = codes(school).findIndex(({ id }) => id === Number(params.id))
    if (index >= 0) codes(school).splice(index, 1)
  },
})

const ofStudents = only(['student'], {
  'GET /eltern': ({ school, studentId }) =>
    links(school)
      .filter((family) => family.studentId === studentId)
      .map((family) => parentRecord(school, family)),

  'POST /eltern': (request) => {
    const { school, user, body } = request
    const linkingCode = codes(school).find(
      ({ code, expiresAt }) => code === Number(body.code) && expiresAt > Date.now(),
    )
    if (!linkingCode) refuse({ code: 'Dieser Code ist ungültig oder abgelaufen.' })
    // A code works once. It goes only after the check above, so a wrong entry uses up nothing.
    remove(codes(school), linkingCode.id)
    const { parentId } = linkingCode
    const family = { parentId, studentId: user.id, isPermissionGranted: Boolean(body.grantedPermission) }
    // Dropping an existing link first keeps the pair unique and lets the new permission replace
    // the old one.
    unlink(school, parentId, user.id)
    links(school).push(family)
    const { userId } = parentOf(school, parentId)
    broadcast(request, `user.${userId}`, 'ChildAccountLinked', childRecord(school, family))
    return parentRecord(school, family)
  },

  'PATCH /eltern/:id': ({ school, studentId, params }) => {
    const family = links(school).find(
      (one) => one.studentId === studentId && one.parentId === Number(params.id),
    )
    // This can only grant. Taking the permission back means unlinking, or linking anew without it.
    if (family) family.isPermissionGranted = true
  },

  'DELETE /eltern/:id': (request) => {
    const { school, user, params } = request
    const parent = parentOf(school, Number(params.id))
    // The parent is looked up before unlinking because the broadcast needs the `userId`, which the
    // link doesn't hold.
    unlink(school, parent.id, user.id)
    broadcast(request, `user.${parent.userId}`, 'ChildAccountUnlinked', { studentId: user.id })
  },
})

export const families: Answers = { ...ofParents, ...ofStudents }
