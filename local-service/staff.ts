import { Refusal, file, flag, form, missing, number, refuse, text, type Request } from './answers'
import { accountsOf, type Account } from './people'

const fields = {
  avatar: file,
  firstName: text,
  lastName: text,
  birthDate: text,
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

/** What a form says of somebody who works at the school. `errors` are those of its other fields. */
export function readStaff({ school, body }: Request, member?: Account, errors: Record<string, string> = {}) {
  const sent = form(body, fields)
  for (const name of ['firstName', 'lastName', 'email'] as const) if (!sent[name]) errors[name] = missing
  const holder = accountsOf(school).find(
    (one) => one !== member && one.email.toLowerCase() === sent.email?.toLowerCase(),
  )
  const isHeldByDeleted = holder && 'deletedAt' in holder && holder.deletedAt
  if (holder && !isHeldByDeleted) errors.email = 'Diese E-Mail-Adresse wird schon verwendet.'
  const password = text(body.password)
  if (password ? password.length < 8 : !member) errors.password = 'Das Passwort braucht mindestens 8 Zeichen.'
  if (Object.keys(errors).length) refuse(errors)
  if (holder && !flag(body.releaseUsedEmail))
    throw new Refusal(
      422,
      'Ein gelöschtes Konto hat diese E-Mail-Adresse.',
      {},
      { error: 'email_in_use_by_deleted_user' },
    )
  if (holder) Object.assign(holder, { email: '', username: '' })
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
