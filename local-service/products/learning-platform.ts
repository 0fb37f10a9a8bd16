import { addDays, addMonths, differenceInCalendarDays, format, parseISO } from 'date-fns'
import {
  add,
  find,
  flag,
  form,
  list,
  only,
  records,
  refuse,
  Refusal,
  require,
  text,
  type Request,
} from '../answers'
import { day, german } from '../dates'
import type { Student } from '../people'
import { asCause, changeCredits, checkCredits } from '../payments/credits'
import type { School } from '../school'

const mostRenewals = 4

interface PlatformLicense {
  id: number
  studentId: number
  code: string
  /** "yyyy-MM-dd" */
  assignedAt: string
  username: string
  password: string
  classes: string
  erstErwerb: boolean
  /** Percent. */
  topics: number
  box: number
  exams: number
  renewals: { id: number; code: string; assignedAt: string }[]
  wasCreatedBySchool: boolean
  isAssigned: boolean
}

const later = (date: string, change: (date: Date) => Date) => format(change(parseISO(date)), 'yyyy-MM-dd')

const codeOf = (number: number) => `PM-${String(number * 7919).padStart(8, '0')}`

/** Whoever has one from the beginning has it since the registration. */
const platformLicenses = records((school): PlatformLicense[] =>
  school.students
    .filter(({ redazIdoVurezEnabled }) => redazIdoVurezEnabled)
    .map(({ id, createdAt, username }) => ({
      id,
      studentId: id,
      code: codeOf(id),
      assignedAt: createdAt.slice(0, 10),
      username,
      password: 'K7M2Q9XA',
      classes: 'B',
      erstErwerb: true,
      topics: (id * 31) % 101,
      box: (id * 17) % 101,
      exams: (id * 7) % 101,
      // One can't be renewed any more.
      renewals: Array.from({ length: id === 3 ? mostRenewals : 0 }, (_, index) => ({
        id: index + 1,
        code: codeOf(id * 10 + index),
        assignedAt: german(day(100 * (index - 4))),
      })),
      wasCreatedBySchool: true,
      isAssigned: true,
    })),
)

const licenseOf = (school: School, studentId: number | undefined) =>
  platformLicenses(school).find((one) => one.studentId === studentId && one.isAssigned)

/** Given back within two weeks, a licence costs nothing. */
const revokableUntil = ({ assignedAt }: PlatformLicense) => later(assignedAt, (date) => addDays(date, 14))

function recordOf(license: PlatformLicense) {
  const { id, code, assignedAt, topics, box, exams, classes, erstErwerb, renewals } = license
  const validUntil = later(assignedAt, (date) => addMonths(date, 12 + 3 * renewals.length))
  return {
    id,
    code,
    assignedAt: german(assignedAt),
    progress: { topics, box, exams, classes, erstErwerb },
    status: { validUntil: german(validUntil), numberOfRenewals: renewals.length },
    isRenewable: renewals.length < mostRenewals,
    isRevokable: license.wasCreatedBySchool && revokableUntil(license) >= day(0),
    revokableUntil: german(revokableUntil(license)),
    renewals,
    wasCreatedBySchool: license.wasCreatedBySchool,
  }
}

const idleDays = ({ studentId, assignedAt }: PlatformLicense) =>
  Math.min(studentId % 14, differenceInCalendarDays(new Date(), parseISO(assignedAt)))

/** For the student's file. */
export function platformFacts(school: School, student: Student) {
  const license = licenseOf(school, student.id)
  if (!license) return null
  const { code, assignedAt, topics, box, exams } = license
  return {
    code,
    assignedAt: german(assignedAt),
    lastActivityInDays: idleDays(license),
    lastProgressUpdate: german(day(-idleDays(license))),
    progressByTopics: topics,
    progressByFlashcards: box,
    progressByExams: exams,
  }
}

/** Takes credits for a licence, or gives them back. */
function bookCredits(request: Request, license: PlatformLicense, type: string, amount: number) {
  const { school } = request
  const { code, assignedAt, studentId, isAssigned } = license
  const about = { code, assignedAt: german(assignedAt) }
  const licenseCode = {
    ...about,
    studentId,
    isAssigned,
    isRevokable: isAssigned,
    revokableUntil: german(revokableUntil(license)),
  }
  const codes = type === 'license_renewal' ? { renewalCode: about } : { licenseCode }
  changeCredits(request, { type, amount, ...codes, ...asCause(find(school.students, studentId)) })
}

function checkRealUse({ school }: Request) {
  if (school.record.isDemoModeEnabled) throw new Refusal(422, 'Im Demomodus ist das nicht möglich.')
}

function learner({ school, body }: Request) {
  const student = find(school.students, body.studentId)
  if (student.deletedAt || student.educationStatus !== 'learning')
    throw new Refusal(422, 'Nur Fahrschüler in Ausbildung können eine Lizenz bekommen.')
  if (licenseOf(school, student.id)) throw new Refusal(422, 'Dieser Fahrschüler hat schon eine Lizenz.')
  return student
}

type New = Pick<PlatformLicense, 'username' | 'password' | 'wasCreatedBySchool'> & Partial<PlatformLicense>

function assign({ school }: Request, student: Student, fields: New) {
  const license = add(platformLicenses(school), {
    studentId: student.id,
    code: codeOf(1000 + platformLicenses(school).length),
    assignedAt: day(0),
    classes: 'B',
    erstErwerb: false,
    topics: 0,
    box: 0,
    exams: 0,
    renewals: [],
    isAssigned: true,
    ...fields,
  })
  Object.assign(student, { redazIdoVurezEnabled: true, redazIdoVurezLicenseId: license.id })
  return license
}

const assigned = (message: string, { id }: PlatformLicense) => ({ message, data: { id } })

function given({ school, params }: Request) {
  const license = find(platformLicenses(school), params.id)
  if (license.isAssigned) return license
  const more = { code: 'redazidovurez.license.not.assigned' }
  throw new Refusal(422, 'Diese Lizenz ist nicht mehr zugewiesen.', {}, more)
}

const ofTheOffice = only(['school-administrator'], {
  'GET /redazidovurez/license-codes': ({ school, query }) => {
    const all = platformLicenses(school)
    if (flag(query.count)) return { available: 8, total: all.length + 8 }
    return all
      .filter(({ isAssigned }) => query.isAssigned === undefined || isAssigned === flag(query.isAssigned))
      .map((license) => ({
        id: license.id,
        code: license.code,
        assignedAt: german(license.assignedAt),
        studentId: license.studentId,
        studentName: find(school.students, license.studentId).fullName,
        isAssigned: license.isAssigned,
        progressByTopics: license.topics,
        progressByFlashcards: license.box,
        progressByExams: license.exams,
        lastActivityInDays: idleDays(license),
      }))
  },
  'GET /redazidovurez/renewal-codes': () => ({ available: 25, total: 40 }),
  'POST /redazidovurez/orders': ({ body }) => body,

  'GET /redazidovurez/license-codes/:id': (request) => recordOf(given(request)),

  'POST /redazidovurez/license-codes/register': (request) => {
    checkRealUse(request)
    const { body } = request
    require(body, 'login', 'password', 'primaryLanguage')
    const student = learner(request)
    const classes = list(String)(body.classes)
    if (!classes.length) refuse({ classes: 'Bitte wählen Sie mindestens eine Klasse.' })
    checkCredits(request.school, 3)
    const license = assign(request, student, {
      username: String(body.login),
      password: String(body.password),
      classes: classes.join(', '),
      erstErwerb: flag(body.erstErwerb),
      wasCreatedBySchool: true,
    })
    bookCredits(request, license, 'license_assignment', -3)
    return assigned('Die Lizenz wurde zugewiesen.', license)
  },

  'POST /redazidovurez/license-codes/add-existing': (request) => {
    checkRealUse(request)
    const { body } = request
    require(body, 'licenseCode', 'assignedAt', 'username')
    const { licenseCode, assignedAt, username } = form(body, {
      licenseCode: String,
      assignedAt: String,
      username: String,
    })
    if (!/^[A-Z]{2}-\w{8}$/.test(licenseCode)) refuse({ licenseCode: 'Diesen Lizenzcode gibt es nicht.' })
    const fields = { code: licenseCode, assignedAt, username, password: '', wasCreatedBySchool: false }
    return assigned('Die Lizenz wurde hinzugefügt.', assign(request, learner(request), fields))
  },

  'PUT /redazidovurez/license-codes/:id/renew': (request) => {
    checkRealUse(request)
    const license = given(request)
    const { renewals } = license
    if (renewals.length >= mostRenewals) throw new Refusal(422, 'Diese Lizenz kann nicht verlängert werden.')
    checkCredits(request.school, 1)
    bookCredits(request, license, 'license_renewal', -1)
    add(renewals, { code: codeOf(license.id * 10 + renewals.length), assignedAt: german(day(0)) })
    return recordOf(license)
  },

  'PUT /redazidovurez/license-codes/:id/revoke': (request) => {
    checkRealUse(request)
    const license = given(request)
    if (!recordOf(license).isRevokable)
      throw new Refusal(422, 'Diese Lizenz kann nicht mehr zurückgenommen werden.')
    license.isAssigned = false
    Object.assign(find(request.school.students, license.studentId), {
      redazIdoVurezEnabled: false,
      redazIdoVurezLicenseId: null,
    })
    bookCredits(request, license, 'license_revocation', 3)
  },

  'PUT /redazidovurez/license-codes/:id/password': (request) => {
    checkRealUse(request)
    const password = text(request.body.password) ?? ''
    if (password.length < 8) refuse({ password: 'Das Passwort braucht mindestens 8 Zeichen.' })
    given(request).password = password
  },
})

export const learningPlatform = {
  ...ofTheOffice,
  ...only(['student'], {
    'GET /redazidovurez/student-credentials': ({ school, studentId }) => {
      const { username = null, password = null } = licenseOf(school, studentId) ?? {}
      return { username, password }
    },
  }),
}
