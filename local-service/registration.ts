import { createAccount, openSession, type Account } from './accounts'
import { Refusal, notFound, refuse, require, type Answers, type Request } from './answers'
import { licenses } from './reference-data'
import type { School } from './school'

const steps = {
  school: ['schoolResourceId', 'licenseId'],
  personalInfo: ['gender', 'placeOfBirth', 'birthDate', 'phone', 'street', 'houseNr', 'postcode', 'city'],
  profile: ['firstName', 'lastName', 'email', 'password'],
}
type Step = keyof typeof steps

/** Checks the step that was sent and all before it, and names the one that fails. */
function check(body: Request['body']) {
  for (const step of Object.keys(steps) as Step[]) {
    try {
      require(body, ...steps[step])
    } catch (error) {
      if (error instanceof Refusal) Object.assign(error.more, { step })
      throw error
    }
    if (step === 'personalInfo' && !/^\d{5}$/.test(String(body.postcode)))
      refuse({ postcode: 'Die Postleitzahl hat fünf Ziffern.' }, { step })
    if (step === body.registrationStep) break
  }
  if (body.registrationStep === 'profile' && body.password !== body.passwordConfirmation)
    refuse({ passwordConfirmation: 'Die Passwörter stimmen nicht überein.' }, { step: 'profile' })
}

function register(school: School, body: Request['body']): Account {
  const id = school.students.length + 1
  const { firstName, lastName, email, password } = body as Record<string, string>
  const userId = 200_000 + id
  const person = { firstName, lastName, fullName: `${firstName} ${lastName}`, email, id, userId }
  school.students.push({ ...school.students[0], ...person, balance: 0, availableBalance: 0 })
  const account = createAccount({
    ...school.students[id - 1],
    username: email.toLowerCase(),
    type: 'student',
    password,
    emailVerifiedAt: null,
    privacyPolicyAccepted: false,
    educationStatus: 'registered',
  })
  school.accounts.push(account)
  return account
}

/** Sends a mail: it stands in the list that tests read, and is printed for people who try the program. */
export function mail(school: School, to: string, subject: string, link: string) {
  school.mails.push({ to, subject, link })
  console.log(`\n  Mail to ${to}: ${subject}\n  ${link}\n`)
}

export const registration: Answers = {
  'GET /schools/search-by-resource-id': ({ school, query }) => {
    const { resourceId, name, avatar, mainStreet, mainHouseNr, mainPostcode, mainCity } = school.record
    if (query.resourceId !== resourceId) notFound()
    const address = { street: mainStreet, houseNr: mainHouseNr, postcode: mainPostcode, city: mainCity }
    return { resourceId, name, avatar, ...address, licenses: licenses.map(({ id, name }) => ({ id, name })) }
  },

  'POST /registration': ({ school, body }) => {
    check(body)
    return body.registrationStep === 'profile' ? openSession(register(school, body)) : {}
  },

  'POST /privacy-policy': ({ user }) => void (user.privacyPolicyAccepted = true),

  'POST /user/account-activation': ({ school, user, body, origin }) => {
    require(body, 'email')
    user.email = String(body.email)
    user.emailVerificationSent = true
    mail(
      school,
      user.email,
      'Bitte bestätigen Sie Ihre E-Mail-Adresse',
      `${origin}/local/verify/${user.userId}`,
    )
  },

  'POST /password/send-reset-link': ({ school, body, origin }) => {
    require(body, 'email')
    const account = school.accounts.find(({ email }) => email === body.email)
    if (!account) return refuse({ email: 'Zu dieser E-Mail-Adresse gibt es kein Konto.' })
    account.resetToken = `reset-${account.userId}-${Date.now()}`
    mail(
      school,
      account.email,
      'Passwort zurücksetzen',
      `${origin}/reset-password/${account.resetToken as string}`,
    )
  },

  'POST /password': ({ school, body }) => {
    require(body, 'email', 'password')
    const account = school.accounts.find(({ email }) => email === body.email)
    if (!account?.resetToken || account.resetToken !== body.token)
      return refuse({ email: 'Dieser Link ist ungültig oder wurde schon benutzt.' })
    if (body.password !== body.password_confirmation)
      refuse({ password_confirmation: 'Die Passwörter stimmen nicht überein.' })
    account.password = String(body.password)
    account.resetToken = undefined
  },
}
