import { accountsOf } from './accounts'
import { Refusal, file, find, flag, form, number, only, refuse, text, type Request } from './answers'
import { createAccount, type Account } from './people'
import { offices } from './reference-data'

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

function read({ school, body }: Request, administrator?: Account) {
  const sent = form(body, fields)
  const errors: Record<string, string> = {}
  for (const name of ['firstName', 'lastName', 'email'] as const)
    if (!sent[name]) errors[name] = 'Dieses Feld muss ausgefüllt sein.'
  const holder = accountsOf(school).find(
    (one) => one !== administrator && one.email.toLowerCase() === sent.email?.toLowerCase(),
  )
  const isHeldByDeleted = holder && 'deletedAt' in holder && holder.deletedAt
  if (holder && !isHeldByDeleted) errors.email = 'Diese E-Mail-Adresse wird schon verwendet.'
  const password = text(body.password)
  if (password ? password.length < 8 : !administrator)
    errors.password = 'Das Passwort braucht mindestens 8 Zeichen.'
  if (Object.keys(errors).length) refuse(errors)
  if (holder && !flag(body.releaseUsedEmail))
    throw new Refusal(
      422,
      'Ein gelöschter Administrator hat diese E-Mail-Adresse.',
      {},
      { error: 'email_in_use_by_deleted_user' },
    )
  if (holder) holder.email = ''
  return {
    ...sent,
    firstName: sent.firstName!,
    lastName: sent.lastName!,
    email: sent.email!,
    fullName: `${sent.firstName} ${sent.lastName}`,
    ...(password && { password }),
  }
}

export const administrators = only(['school-administrator'], {
  'GET /school-administrators': ({ school, query }) => {
    const sought = String(query.searchText ?? '')
      .trim()
      .toLowerCase()
    return school.administrators.filter(({ fullName, email }) =>
      `${fullName}\n${email}`.toLowerCase().includes(sought),
    )
  },
  'GET /school-administrators/formData': ({ school }) => ({
    offices: offices(school).map(({ id, street, houseNr, postcode, city }) => ({
      id,
      address: `${street} ${houseNr}, ${postcode} ${city}`,
    })),
  }),
  'GET /school-administrators/:id': ({ school, params }) => find(school.administrators, params.id),
  'POST /school-administrators': (request) => {
    const { school } = request
    const changes = read(request)
    const id = Math.max(...school.administrators.map((one) => one.id)) + 1
    const administrator = createAccount({
      ...changes,
      id,
      userId: 20_000 + id,
      username: changes.email.toLowerCase(),
      type: 'school-administrator',
    })
    school.administrators.push(administrator)
    return administrator
  },
  'PUT /school-administrators/:id': (request) => {
    const administrator = find(request.school.administrators, request.params.id)
    return Object.assign(administrator, read(request, administrator))
  },
  'DELETE /school-administrators/:id': ({ school, user, params }) => {
    const administrator = find(school.administrators, params.id)
    if (administrator === user) throw new Refusal(400, 'Das eigene Konto kann nicht gelöscht werden.')
    school.administrators.splice(school.administrators.indexOf(administrator), 1)
  },
  'PUT /school-administrators/:id/make-active': ({ school, params, body }) => {
    find(school.administrators, params.id).active = flag(body.active)
  },
})
