/*
 * Lets people without a session open an account, confirm their address and set a new password, and
 * takes the calls that complete a fresh account. A student registers step by step: `check` goes
 * through the body up to the step it names, and the step `profile` enrols the student, mails a
 * link and opens a session. A refusal leaves by an exception, so the checks stand before the first
 * change. Mails gather in `school.mails`, the tokens for a new password in a record of the school.
 */
import { randomUUID } from 'node:crypto'
import { openSession } from './accounts'
import {
  Refusal,
  find,
  form,
  notFound,
  personForm,
  records,
  redirect,
  refuse,
  require,
  type Answers,
  type Request,
} from './answers'
import { notify } from './notifications'
import { accountsOf, createAccount, enrol, type Account } from './people'
import { usualTerms } from './products/price-lists'
import { licenses } from './reference-data'
import type { School } from './school'

/**
 * The order of the keys is the order of the steps. `register` takes its personal fields from here
 * too, so a field added to `personalInfo` is also handed to `enrol`.
 */
const steps = {
  school: ['schoolResourceId', 'licenseId'],
  personalInfo: ['gender', 'placeOfBirth', 'birthDate', 'phone', 'street', 'houseNr', 'postcode', 'city'],
  profile: ['firstName', 'lastName', 'email', 'password', 'passwordConfirmation'],
}
type Step = keyof typeof steps

const profile = { firstName: String, lastName: String, email: String, password: String }

/** Checks the step that was sent and all before it, and names the one that fails. */
function check(body: Request['body']) {
  // A body sent with `personalInfo` is checked for `school` and `personalInfo`, but not for
  // `profile`. A step that `steps` lacks meets no `break`, so all three are checked.
  for (const step of Object.keys(steps) as Step[]) {
    try {
      require(body, ...steps[step])
    } catch (error) {
      if (error instanceof Refusal) Object.assign(error.more, { step })
      throw error
    }
    // `20359` passes, `2035` and `D-20359` do not. This refusal arises outside the `try`, so it
    // has to bring its step along itself.
    if (step === 'personalInfo' && !/^\d{5}$/.test(String(body.postcode)))
      refuse({ postcode: 'Die Postleitzahl hat fünf Ziffern.' }, { step })
    if (step === body.registrationStep) break
  }
}

/** What holds for everybody who opens an account. */
function checkAccount({ school, body }: Request, more?: object) {
  const email = String(body.email).toLowerCase()
  if (accountsOf(school).some((account) => account.email.toLowerCase() === email))
    refuse({ email: 'Zu dieser E-Mail-Adresse gibt es schon ein Konto.' }, more)
  checkPassword(body, 'passwordConfirmation', more)
}

function checkPassword(body: Request['body'], confirmation: string, more?: object) {
  if (body.password !== body[confirmation])
    refuse({ [confirmation]: 'Die Passwörter stimmen nicht überein.' }, more)
}

function register({ school, body }: Request): Account {
  const { firstName, lastName, email, password } = form(body, profile)
  const license = find(licenses(school), body.licenseId)
  // Later keys win over the spread ones. `email` keeps its spelling, and counts as unconfirmed
  // until the mailed link is opened.
  const student = enrol(school, {
    ...personForm(body, steps.personalInfo),
    ...usualTerms(school),
    firstName,
    lastName,
    email,
    password,
    username: email.toLowerCase(),
    fullName: `${firstName} ${lastName}`,
    licensesIds: [license.id],
    licensesRequirements: [{ licenseId: license.id, licenseRequirementId: 1 }],
    selectedLicenseId: license.id,
    emailVerifiedAt: null,
    educationStatus: 'registered',
  })
  for (const { userId } of school.administrators)
    notify({ school }, userId, 'StudentRegistered', {
      studentName: student.fullName,
      chosenLicense: license.name,
    })
  return student
}

/** Sends a mail: it stands in the list that tests read, and is printed for people who try the program. */
export function mail(school: School, to: string, subject: string, link: string, text = '') {
  school.mails.push({ to, subject, link, text })
  console.log(['', `Mail to ${to}: ${subject}`, text, link].join('\n  '), '\n')
}

function askToVerify({ school, origin }: Request, account: Account) {
  account.emailVerificationSent = true
  const link = `${origin}/local/verify/${account.userId}`
  mail(school, account.email, 'Bitte bestätigen Sie Ihre E-Mail-Adresse', link)
}

/** Who may set a new password, by the token in the mailed link. */
const resets = records(() => new Map<unknown, Account>())

/** How people come in who have no session. */
export const registration: Answers = {
  'GET /schools/search-by-resource-id': ({ school, query }) => {
    // Picked one by one, because whoever asks here has no session and `school.record` also holds
    // an API key.
    const { resourceId, name, avatar, mainStreet, mainHouseNr, mainPostcode, mainCity } = school.record
    if (query.resourceId !== resourceId) notFound()
    const address = { street: mainStreet, houseNr: mainHouseNr, postcode: mainPostcode, city: mainCity }
    const offered = licenses(school).map(({ id, name }) => ({ id, name }))
    return { resourceId, name, avatar, ...address, licenses: offered }
  },

  'POST /registration': (request) => {
    check(request.body)
    // An earlier step stores nothing and is answered without data, so the last call has to bring
    // the fields of all three steps.
    if (request.body.registrationStep !== 'profile') return
    checkAccount(request, { step: 'profile' })
    const student = register(request)
    askToVerify(request, student)
    return openSession(student)
  },

  'POST /elter-registration': (request) => {
    const { school, body } = request
    require(body, ...steps.profile)
    checkAccount(request)
    const { firstName, lastName, email, password } = form(body, profile)
    // Read before the push: with two parents in the list, the next one gets id 3 and userId
    // 500003.
    const id = school.parents.length + 1
    const account = createAccount({
      username: email.toLowerCase(),
      type: 'elter',
      id,
      userId: 500_000 + id,
      schoolId: null,
      firstName,
      lastName,
      email,
      password,
      emailVerifiedAt: null,
      privacyPolicyAccepted: true,
    })
    school.parents.push(account)
    askToVerify(request, account)
    return openSession(account)
  },

  'POST /password/send-reset-link': ({ school, body, origin }) => {
    require(body, 'email')
    const account = accountsOf(school).find(({ email }) => email === body.email)
    if (!account) refuse({ email: 'Zu dieser E-Mail-Adresse gibt es kein Konto.' })
    const token = randomUUID()
    resets(school).set(token, account)
    mail(school, account.email, 'Passwort zurücksetzen', `${origin}/reset-password/${token}`)
  },

  'POST /password': ({ school, body }) => {
    require(body, 'email', 'password', 'password_confirmation')
    // An unknown, used or absent token finds no account, and gets the same answer as an address
    // that does not belong to the token.
    const account = resets(school).get(body.token)
    if (!account || account.email !== body.email)
      refuse({ email: 'Dieser Link ist ungültig oder wurde schon benutzt.' })
    // Checked before the token is deleted, so that a mistyped confirmation leaves the link usable
    // for another try.
    checkPassword(body, 'password_confirmation')
    account.password = String(body.password)
    resets(school).delete(body.token)
  },

  /** The link in the mail that confirms an address. */
  'GET /local/verify/:userId': ({ school, params }) => {
    const account = accountsOf(school).find(({ userId }) => userId === Number(params.userId))
    if (!account) notFound()
    account.emailVerifiedAt = new Date().toISOString()
    return redirect('/personal-settings/profile?profile-activation=1')
  },
}

/** What stands between a new account and its first page. */
export const activation: Answers = {
  'POST /privacy-policy': ({ user }) => void (user.privacyPolicyAccepted = true),

  'POST /user/account-activation': (request) => {
    const { user, body } = request
    require(body, 'email')
    // Set before `askToVerify`, which sends the mail to the address it finds in the account.
    user.email = String(body.email)
    askToVerify(request, user)
  },
}
