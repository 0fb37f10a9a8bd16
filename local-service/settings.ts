/*
 * Answers requests in which accounts change their own data and in which signatures are read,
 * stored and removed. Where a body is checked, the checks come before the write, so a refused form
 * changes nothing on the account. Signatures live in one map on the school, keyed by userId for
 * accounts and by signature type for the school itself. storedSignatures turns that map into a
 * numbered list, and signSchool keeps the flags on the school record in step with it.
 */
import { flag, form, list, number, personForm, refuse, require, text, type Answers } from './answers'
import { accountsOf } from './people'
import type { School } from './school'
import { checkPerson } from './staff'

/**
 * The fields each account type may change on itself, looked up by user.type. A name that is not
 * listed here is not asked of personForm, so a new account type needs an entry of its own.
 */
const profile = {
  'school-administrator': ['firstName', 'lastName', 'birthDate', 'email'],
  teacher: [
    'firstName',
    'lastName',
    'birthDate',
    'email',
    'phone',
    'street',
    'houseNr',
    'postcode',
    'city',
    'localeId',
  ],
  student: [
    'firstName',
    'lastName',
    'birthDate',
    'gender',
    'placeOfBirth',
    'email',
    'emailOptional',
    'phone',
    'landline',
    'street',
    'houseNr',
    'postcode',
    'city',
  ],
  elter: ['firstName', 'lastName', 'email'],
}

const preferences = {
  lessonDuration: number,
  studentCanCreatePractice: flag,
  onlyPlaceholdersBooking: flag,
  showStudentsAllTeachersEvents: flag,
  automaticPlaceholder: flag,
  availableWorkHoursType: text,
  availableWorkDays: list(String),
}

type Hours = { startTime?: string; endTime?: string } | undefined

/**
 * Compares the times as text, which gives the right order only for zero-padded hours: '09:00' to
 * '17:00' passes, while '09:00' to '09:00' is refused. A range with one end missing passes.
 */
function checkHours(name: string, hours: Hours) {
  if (hours?.startTime && hours.endTime && hours.endTime <= hours.startTime)
    refuse({ [`${name}.endTime`]: 'Das Ende muss nach dem Anfang liegen.' })
}

/** The signatures that can be printed on documents. */
export const storedSignatures = (school: School) => ({
  schoolSignatures: ['main-driving-instructor', 'represented-by']
    .map((signatureType, index) => ({ id: index + 1, signableName: school.record.name, signatureType }))
    .filter(({ signatureType }) => school.signatures[signatureType]),
  schoolUsersSignatures: accountsOf(school)
    .filter(({ userId }) => school.signatures[userId])
    .map(({ id, userId, type, fullName }) => ({
      id: userId + 2,
      signableName: fullName,
      signableType: type,
      signableId: userId,
      teacherId: type === 'teacher' ? id : undefined,
    })),
})

/** Without a signature the stored one is gone. */
export function signSchool({ signatures, record }: School, type: string, signature?: string) {
  if (signature) signatures[type] = signature
  else delete signatures[type]
  // Every type other than 'represented-by' sets the flag of the main driving instructor.
  const name = type === 'represented-by' ? 'hasRepresentedBySignature' : 'hasMainDrivingInstructorSignature'
  record[name] = Boolean(signature)
}

/** What users keep of themselves. */
export const settings: Answers = {
  'PUT /user/settings/general': (request) => {
    const { user, body } = request
    require(body, 'firstName', 'lastName', 'email')
    // Passing the account itself keeps its present e-mail address from counting as taken.
    checkPerson(request, {}, user)
    Object.assign(user, personForm(body, ['avatar', ...profile[user.type]]))
    // fullName is stored, not computed on reading, so it has to be rebuilt after the new names are
    // assigned.
    user.fullName = `${user.firstName} ${user.lastName}`
  },

  'PUT /user/settings/reset-password': ({ user, body }) => {
    // Whoever still has a one-time password need not repeat it; once the flag is cleared below,
    // the next change asks for the old one.
    if (!user.isOneTimePassword && body.oldPassword !== user.password)
      refuse({ oldPassword: 'Das bisherige Passwort stimmt nicht.' })
    if (body.password !== body.passwordConfirmation)
      refuse({ passwordConfirmation: 'Die Passwörter stimmen nicht überein.' })
    user.password = String(body.password)
    user.isOneTimePassword = false
  },

  'GET /user/signature': ({ school, user }) => school.signatures[user.userId] ?? '',
  'POST /user/signature': ({ school, user, body }) => {
    school.signatures[user.userId] = String(body.signature)
    user.hasSignature = true
  },
  'DELETE /user/signature': ({ school, user }) => {
    delete school.signatures[user.userId]
    user.hasSignature = false
  },
  'GET /school/signatures/:type': ({ school, params }) => school.signatures[String(params.type)] ?? '',
  'POST /school/signatures': ({ school, body }) => {
    signSchool(school, String(body.signatureType), String(body.signature))
  },
  'DELETE /school/signatures/:type': ({ school, params }) => {
    signSchool(school, String(params.type))
  },
  'GET /signatures': ({ school }) => storedSignatures(school),

  'PUT /teacher/settings/preferences': ({ user, body }) => {
    const weekly = body.weeklyAvailableWorkHours as Hours
    const byDay = (body.customAvailableWorkHours ?? {}) as Record<string, Hours>
    checkHours('weeklyAvailableWorkHours', weekly)
    for (const [day, hours] of Object.entries(byDay)) checkHours(`customAvailableWorkHours.${day}`, hours)
    // Without weekly hours both times are overwritten with undefined, and without custom hours the
    // days become an empty object.
    Object.assign(user, form(body, preferences), {
      availableWorkHoursStartTime: weekly?.startTime,
      availableWorkHoursEndTime: weekly?.endTime,
      availableWorkDayHours: byDay,
    })
  },
  'PUT /teacher/settings/booking-limits': ({ user, body }) => {
    Object.assign(user, form(body, { bookingLimitMax: number }))
  },
}
