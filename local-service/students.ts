/*
 * Keeps the students of a school: lists and filters them, creates and changes them, deletes and
 * restores them. A form goes through read, which checks it and builds the changes, and then
 * through save, which writes them, welcomes those who start learning and updates the teachers'
 * lists. Teachers hold copies of their students' ids, so whatever changes teachersIds, active or
 * deletedAt has to call enlist afterwards. Creating a student costs one credit, which the first
 * deletion gives back.
 */
import { officeChoices } from './addresses'
import { allAppointments, idsOf } from './appointments'
import {
  Refusal,
  date,
  file,
  find,
  flag,
  forbid,
  form,
  isChosen,
  isStaff,
  list,
  missing,
  number,
  only,
  page,
  refuse,
  text,
  type Answers,
  type Request,
} from './answers'
import { day, now } from './dates'
import { examsRequired } from './education-progress'
import { examiningPeriods } from './exam-notes'
import { isLinked } from './families'
import { alphabet, enrol, type Student } from './people'
import { asCause, changeCredits, checkCredits, hasCreditsHistory } from './payments/credits'
import { unbilled } from './payments/invoices'
import { notify } from './notifications'
import { pdf } from './pdf'
import { priceListRecords, usualTerms } from './products/price-lists'
import { licensesRequirements } from './reference-data'
import { mail } from './registration'
import type { School } from './school'
import { messages } from './school-settings'
import { checkPerson, isPhone } from './staff'

const educationStatuses = { registered: 'Registriert', learning: 'In Ausbildung', finished: 'Abgeschlossen' }

/** The first password is known to the office alone; everybody else only learns that there still is one. */
const recordOf = (school: School, student: Student) => ({
  ...student,
  oneTimePassword: Boolean(student.isOneTimePassword),
  // Everybody's own record alone says it.
  privacyPolicyAccepted: undefined,
  licensesRequirements: examsRequired(school, student),
  licensesIdsWithExaminingPeriodInWeeks: examiningPeriods(school, student),
})

/** As pages show a student: with the number of services that no invoice names yet. */
const shownRecordOf = (school: School, student: Student) => ({
  ...recordOf(school, student),
  servicesCount: unbilled(school, student).length,
})

/**
 * Only the truth of the result counts, hence unknown. Chosen holds the values of the query
 * parameter, and a condition runs only when there is at least one.
 */
type Condition = (student: Student, chosen: string[], request: Pick<Request, 'school'>) => unknown

/** What each filter of the list lets through. */
export const conditions: Record<string, Condition> = {
  studentsIds: ({ id }, chosen) => isChosen(chosen, id),
  office: ({ officeId }, chosen) => isChosen(chosen, officeId),
  licenses: ({ licensesIds }, chosen) => isChosen(chosen, ...licensesIds),
  teachers: ({ teachersIds }, chosen) => isChosen(chosen, ...teachersIds),
  priceCategory: ({ priceCategoryId }, chosen) => isChosen(chosen, priceCategoryId),
  createdAtDates: ({ createdAt }, chosen) => {
    // One date stands for that day alone; two are sorted first, so they may come in either order.
    const [from = '', to = from] = chosen.toSorted()
    const created = createdAt.slice(0, 10)
    return created >= from && created <= to
  },
  // Any value other than 'active' selects the inactive students.
  activityStatus: ({ active }, [status]) => active === (status === 'active'),
  educationStatus: ({ educationStatus }, [status]) => educationStatus === status,
  // Past and future appointments count alike; deleted ones don't.
  withoutAppointments: ({ id }, _, { school }) =>
    !allAppointments(school).some((one) => !one.deletedAt && idsOf(one).includes(id)),
  // Like the two filters below, this ignores the value sent: being applied is enough. A balance of
  // exactly 0 passes.
  noBalance: ({ balance }) => balance <= 0,
  automaticInvoicingDisabled: ({ isExcludedFromAutomation }) => isExcludedFromAutomation,
  hasRedazIdoVurez: ({ redazIdoVurezEnabled }) => redazIdoVurezEnabled,
  // Both orders of the name are searched, so "Anna Meier" and "Meier, Anna" find the same student.
  searchText: ({ fullName, lastName, firstName, email, phone, personalId }, [sought = '']) =>
    [fullName, `${lastName}, ${firstName}`, email, phone, personalId]
      .join('\n')
      .toLowerCase()
      .includes(sought.trim().toLowerCase()),
}

export const nameOf = ({ lastName, firstName }: Student) => `${lastName}, ${firstName}`

const orders: Record<string, (one: Student, other: Student) => number> = {
  name: (one, other) => alphabet.compare(nameOf(one), nameOf(other)),
  date: (one, other) => alphabet.compare(one.createdAt, other.createdAt),
}

/** Those whom a query asks for, in its order. */
export function found(request: Pick<Request, 'school' | 'query'>): Student[] {
  const { school, query } = request
  // Parameters that are no conditions, such as sort_type, are left out here, as are filters
  // without a value.
  const applied = Object.keys(conditions).filter((name) => list(String)(query[name]).length)
  const students = school.students.filter(
    (student) =>
      (!student.deletedAt || flag(query.withTrashed)) &&
      applied.every((name) => conditions[name]!(student, list(String)(query[name]), request)),
  )
  // 'date_desc' becomes field 'date' and direction 'desc'. An unknown field sorts by name, and any
  // direction but 'desc' ascends.
  const [field = '', direction] = String(query.sort_type ?? 'name_asc').split('_')
  const order = orders[field] ?? orders.name!
  // Swapping the arguments reverses the order, while students that compare as equal keep the order
  // of the school's list.
  return students.toSorted((one, other) => (direction === 'desc' ? order(other, one) : order(one, other)))
}

/**
 * Whatever stands here is read from the form and written to the student by save, for teachers as
 * well as administrators. What teachers may not set belongs in ofAdministrators.
 */
const fields = {
  personalId: text,
  avatar: file,
  firstName: text,
  lastName: text,
  birthName: text,
  birthDate: date,
  placeOfBirth: text,
  nationality: text,
  gender: text,
  email: text,
  emailOptional: text,
  phone: text,
  landline: text,
  officeId: number,
  maxLessonsAmountPerWeek: number,
  maxLessonsAmountPerDay: number,
  maxLessonsDurationPerDay: number,
  educationStatus: text,
  city: text,
  street: text,
  houseNr: text,
  postcode: text,
  licensesIds: list(Number),
  licensesRequirements: list((row) => form(row, { licenseId: Number, licenseRequirementId: number })),
  teachersIds: list(Number),
  active: flag,
}

const ofAdministrators = { quorvia: flag, priceCategoryId: number }

/**
 * Read apart from the other fields, because these are stored together under additionalDetails and
 * not on the student itself.
 */
const contract = {
  objectOfContract: text,
  ownsDrivingLicense: flag,
  drivingLicenseNumber: text,
  drivingLicenseIssuedBy: text,
  drivingLicenseIssuedOn: text,
  ownedLicenses: list(Number),
  wearsVisualAid: flag,
  hasDeficiencies: flag,
  deficiencies: text,
}

/** Lessons that would be left without their licence. */
const lessonsFor = (school: School, studentId: number, licenseId: number) =>
  allAppointments(school).filter(
    (one) => !one.deletedAt && one.licenseId === licenseId && idsOf(one).includes(studentId),
  ).length

const isMail = (sent: string | null) => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(sent ?? '')

/** What a form says, checked by the rules of the school. */
function read(request: Request, student?: Student) {
  // Problems are collected by field name instead of stopping at the first, so a form can learn of
  // all of them at once. Without a student, the form is for a new one.
  const { school, user, body } = request
  const isTeacher = user.type === 'teacher'
  const sent = form(body, fields)
  // Instructors don't see the office's tabs: what they can't choose stays, or is what the school usually takes.
  const { quorvia, priceCategoryId } = isTeacher
    ? (student ?? usualTerms(school))
    : form(body, ofAdministrators)
  // A teacher who creates a student becomes the only teacher, whatever the form says. When
  // editing, the teachers sent are kept.
  if (isTeacher && !student) sent.teachersIds = [user.id]

  const errors: Record<string, string> = {}
  for (const name of ['firstName', 'lastName', 'birthDate', 'email'] as const)
    if (!sent[name]) errors[name] = missing
  // An empty address is skipped here; for the required one, the loop above has already noted that
  // it is missing.
  for (const name of ['email', 'emailOptional'] as const)
    if (sent[name] && !isMail(sent[name])) errors[name] = 'Das ist keine gültige E-Mail-Adresse.'
  for (const name of ['phone', 'landline'] as const)
    if (sent[name] && !isPhone(sent[name])) errors[name] = 'Das ist keine gültige Telefonnummer.'
  // Null passes as no limit, and 0 is allowed. The negated comparison also catches NaN, which
  // sent[name] < 0 would let through.
  for (const name of [
    'maxLessonsAmountPerWeek',
    'maxLessonsAmountPerDay',
    'maxLessonsDurationPerDay',
  ] as const)
    if (sent[name] !== null && !(sent[name] >= 0)) errors[name] = 'Bitte geben Sie eine Zahl ab 0 an.'
  if (!sent.licensesIds.length) errors.licensesIds = 'Bitte wählen Sie mindestens eine Klasse.'
  if (!sent.teachersIds.length) errors.teachersIds = 'Bitte wählen Sie mindestens einen Fahrlehrer.'
  if (quorvia && !priceCategoryId) errors.priceCategoryId = 'Quorvia braucht eine Preisliste.'
  // Each chosen licence needs a row that names an existing template covering it. For licence 5 and
  // template 2, template 2 must list 5; a missing row finds no template and ends in the same
  // error, under license.5.requirement.
  for (const licenseId of sent.licensesIds) {
    const row = sent.licensesRequirements.find((one) => one.licenseId === licenseId)
    const template = licensesRequirements(school).find(({ id }) => id === row?.licenseRequirementId)
    if (!template?.licenses.includes(licenseId))
      errors[`license.${licenseId}.requirement`] = 'Für diese Klasse fehlt eine Vorlage.'
  }
  // Compares with the licences the student has so far, so a new student skips this. A licence may
  // go only when no undeleted appointment needs it: three such appointments block the removal.
  for (const licenseId of student?.licensesIds ?? []) {
    const lessons = sent.licensesIds.includes(licenseId) ? 0 : lessonsFor(school, student!.id, licenseId)
    if (lessons) errors.licensesIds = `Für eine entfernte Klasse gibt es noch ${lessons} Termine.`
  }

  const scheduled = form(body, { scheduledPriceCategoryId: number, scheduledPriceCategoryFrom: text })
  const { scheduledPriceCategoryId: id, scheduledPriceCategoryFrom: scheduledFrom } = scheduled
  // The text comparison is strict, so today is refused and tomorrow is the first day allowed.
  if (id && !(scheduledFrom && scheduledFrom > day(0)))
    errors.scheduledPriceCategoryFrom = 'Bitte wählen Sie einen Tag ab morgen.'
  // List and day belong together: either one without the other is an error.
  if (scheduledFrom && !id) errors.scheduledPriceCategoryId = missing
  if (id && id === priceCategoryId) errors.scheduledPriceCategoryId = 'Diese Preisliste gilt schon.'

  // Has to follow the checks above, because it receives the errors they collected. The non-null
  // marks below rely on it not returning when a required field is missing.
  checkPerson(request, errors, student)
  // Save assigns every field of this object. A form without a planned price list therefore sets
  // scheduledPriceCategory to null and removes an earlier plan.
  return {
    ...sent,
    firstName: sent.firstName!,
    lastName: sent.lastName!,
    fullName: `${sent.firstName} ${sent.lastName}`,
    email: sent.email!,
    quorvia,
    priceCategoryId,
    activeTeachersIds: sent.teachersIds,
    scheduledPriceCategory: id && scheduledFrom ? { id, scheduledFrom } : null,
    additionalDetails: form(body, contract),
  }
}

/** Instructors name their students. */
function enlist(school: School, { id, teachersIds, active, deletedAt }: Student) {
  // The id is taken out first and then added again where it belongs, so repeated calls make no
  // duplicates and former teachers lose it.
  const without = (ids: number[]) => ids.filter((one) => one !== id)
  for (const teacher of school.teachers) {
    const own = teachersIds.includes(teacher.id) ? [id] : []
    teacher.studentsIds = [...without(teacher.studentsIds), ...own]
    // Deleted or inactive students stay in studentsIds and leave only this list.
    teacher.activeStudentsIds = [...without(teacher.activeStudentsIds), ...(active && !deletedAt ? own : [])]
  }
}

function welcome({ school, origin }: Request, { userId, email }: Student) {
  // The defaults replace null or undefined; a title or text that is empty is sent as it is.
  const { welcomeTitle, welcomeText } = messages(school)
  mail(school, email, welcomeTitle ?? 'Willkommen!', `${origin}/login`, welcomeText ?? '')
  notify({ school }, userId, 'StudentEducationStarted', {})
}

function save(request: Request, student: Student, changes: ReturnType<typeof read>) {
  const { educationStartedAt } = student
  Object.assign(student, changes)
  // An age without years counts as 0 and so as under 18; exactly 18 is of age.
  student.is18yo = (student.age.y ?? 0) >= 18
  // The start is set once. A student who goes back to 'registered' and later to 'learning' again
  // keeps the first date and gets no second welcome.
  if (student.educationStatus === 'learning' && !educationStartedAt) {
    student.educationStartedAt = `${day(0)} 09:00:00`
    welcome(request, student)
  }
  // Comes after the assignment, because it reads the teachers and the active flag just written.
  enlist(request.school, student)
  return shownRecordOf(request.school, student)
}

const ofStaff = only(['school-administrator', 'teacher'], {
  'GET /students': (request) => {
    const { school, query } = request
    const students = found(request)
    // Pagination wins over brief. Pages carry servicesCount, the full list doesn't, and
    // withCreditsHistory matters only for the brief list.
    if (flag(query.pagination)) return page(students, query, (student) => shownRecordOf(school, student))
    if (!flag(query.brief)) return students.map((student) => recordOf(school, student))
    return students
      .filter((student) => !flag(query.withCreditsHistory) || hasCreditsHistory(school, student))
      .map(({ id, fullName, quorvia, balance, deletedAt }) => ({ id, fullName, quorvia, balance, deletedAt }))
  },

  'GET /students/formData': ({ school }) => ({
    offices: officeChoices(school),
    educationStatuses,
    teachers: school.teachers.filter(({ deletedAt }) => !deletedAt),
    licensesRequirements: licensesRequirements(school),
    priceCategories: priceListRecords(school),
  }),

  'POST /students': (request) => {
    const { school, body, origin } = request
    const password = String(body.password ?? '')
    // The form, the password and the credits are checked before enrol, so a refusal leaves no
    // half-made student behind. The mail and the charge come after it.
    const changes = read(request)
    if (password.length < 8) refuse({ password: 'Das Passwort braucht mindestens 8 Zeichen.' })
    checkCredits(school, 1)
    // The username is the address in lower case. The refund flag marks that a credit was paid, for
    // the deletion to give back.
    const student = enrol(school, {
      username: changes.email.toLowerCase(),
      password,
      isOneTimePassword: true,
      deletionWillRefundCredits: true,
    })
    if (flag(body.sendEmail)) mail(school, changes.email, 'Ihre Zugangsdaten', `${origin}/login`)
    const answer = save(request, student, changes)
    changeCredits(request, { type: 'student_creation', amount: -1, ...asCause(student) })
    return answer
  },

  'PUT /students/:id': (request) => {
    const student = find(request.school.students, request.params.id)
    // Read runs before save is entered, so a form it refuses leaves the record untouched. Passing
    // the student lets a teacher's edit keep the quorvia and price list already there.
    return save(request, student, read(request, student))
  },

  'GET /students/:id/licenses/:licenseId/appointments-count': ({ school, params }) => ({
    count: lessonsFor(school, Number(params.id), Number(params.licenseId)),
  }),

  'GET /students/:id/documents/one-time-password': ({ school, params }) => {
    const { isOneTimePassword, fullName, username, password } = find(school.students, params.id)
    // The sheet can be fetched only while the one-time password stands; afterwards the answer is
    // 404.
    if (!isOneTimePassword) throw new Refusal(404, 'Das Einmalpasswort wurde schon ersetzt.')
    return pdf(`Zugangsdaten für ${fullName}`, [
      `Benutzername: ${username}`,
      `Einmalpasswort: ${password}`,
      'Beim ersten Anmelden wählen Sie ein eigenes Passwort.',
    ])
  },

  'PUT /students/:id/update-on-time-password': ({ school, params, body, origin }) => {
    const student = find(school.students, params.id)
    const password = String(body.password ?? '')
    if (password.length < 8) refuse({ password: 'Das Passwort braucht mindestens 8 Zeichen.' })
    // Setting the flag again makes the sheet with the access data available once more.
    Object.assign(student, { password, isOneTimePassword: true })
    if (flag(body.sendEmail)) mail(school, student.email, 'Ihre Zugangsdaten', `${origin}/login`)
  },
})

const ofTheOffice = only(['school-administrator'], {
  'DELETE /students/:id': (request) => {
    const student = find(request.school.students, request.params.id)
    // The record stays in the list with a deletion time, which is what makes restore possible.
    Object.assign(student, { deletedAt: now(), tokens: [] })
    enlist(request.school, student)
    if (student.deletionWillRefundCredits)
      changeCredits(request, { type: 'student_deletion', amount: 1, ...asCause(student) })
    // Cleared after the refund, so deleting, restoring and deleting again gives back one credit
    // and not two.
    student.deletionWillRefundCredits = false
  },
  'PATCH /students/:id/restore': ({ school, params }) => {
    const student = find(school.students, params.id)
    // Restoring takes no credit and doesn't bring the refund flag back.
    student.deletedAt = null
    enlist(school, student)
  },
  'PUT /students/:id/make-active': ({ school, params, body }) => {
    const student = find(school.students, params.id)
    student.active = flag(body.active)
    enlist(school, student)
  },
  'DELETE /students/:id/scheduled-price-lists': ({ school, params }) => {
    // Drops only the plan; the price list in force stays.
    find(school.students, params.id).scheduledPriceCategory = null
  },
})

export const students: Answers = {
  ...ofStaff,
  ...ofTheOffice,
  'GET /students/:id': (request) => {
    // Stands outside the role-bound groups because students may read their own record, and linked
    // users those of their students. Anyone else who isn't staff is turned away before the lookup.
    const { school, user, studentId } = request
    const id = Number(request.params.id)
    if (!isStaff(request) && id !== studentId && !isLinked(school, user, id)) forbid()
    return shownRecordOf(school, find(school.students, id))
  },
}
