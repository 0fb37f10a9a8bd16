import { Refusal, date, file, flag, form, missing, number, refuse, text, type Request } from './answers'
import { accountsOf, type Account } from './people'

const fields = {
  avatar: file,
  firstName: text,
  lastName: text,
  birthDate: date,
  email: text,
  phone: text,
  street: text,
  houseNr: text,
  postcode: text,
  city: text,
  active: flag,
  officeId: number,
}

export const isPhone = (sent: string) => /^[+\d][\d\s/()-]{4,}$/.test(sent)

/**
 * Refuses a form about a person that has errors, or an e-mail address that somebody else has. A deleted account gives its
 * address up when the form says so.
 */
export function checkPerson({ school, body }: Request, errors: Record<string, string>, known?: Account) {
  const email = text(body.email)?.toLowerCase()
  const holder = accountsOf(school).find((one) => one !== known && one.email.toLowerCase() === email)
  const isHeldByDeleted = holder && 'deletedAt' in holder && holder.deletedAt
  if (holder && !isHeldByDeleted) errors.email = 'Diese E-Mail-Adresse wird schon verwendet.'
  if (Object.keys(errors).length) refuse(errors)
  if (holder && !flag(body.releaseUsedEmail))
    throw new Refusal(
      422,
      'Ein gelöschtes Konto hat diese E-Mail-Adresse.',
      {},
      { error: 'email_in_use_by_deleted_user' },
    )
  if (holder) Object.assign(holder, { email: '', username: '' })
}

/** What a form says of somebody who works at the school. `errors` are those of its other fields. */
export function readStaff(request: Request, member?: Account, errors: Record<string, string> = {}) {
  const sent = form(request.body, fields)
  for (const name of ['firstName', 'lastName', 'email'] as const) if (!sent[name]) errors[name] = missing
  const password = text(request.body.password)
  if (password ? password.length < 8 : !member) errors.password = 'Das Passwort braucht mindestens 8 Zeichen.'
  checkPerson(request, errors, member)
  return {
    ...sent,
    firstName: sent.firstName!,
    lastName: sent.lastName!,
    email: sent.email!,
    fullName: `${sent.firstName} ${sent.lastName}`,
    ...(password && { password }),
  }
}

/** Whether the name or the e-mail address holds what is sought. */
export function isSought({ fullName, email }: Account, sought: unknown) {
  const typed = String(sought ?? '')
  return `${fullName}\n${email}`.toLowerCase().includes(typed.trim().toLowerCase())
}
