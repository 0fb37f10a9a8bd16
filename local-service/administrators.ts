import { officeChoices } from './addresses'
import { Refusal, find, flag, only } from './answers'
import { createAccount } from './people'
import { isSought, readStaff } from './staff'

export const administrators = only(['school-administrator'], {
  'GET /school-administrators': ({ school, query }) =>
    school.administrators.filter((one) => isSought(one, query.searchText)),
  'GET /school-administrators/formData': ({ school }) => ({ offices: officeChoices(school) }),
  'GET /school-administrators/:id': ({ school, params }) => find(school.administrators, params.id),
  'POST /school-administrators': (request) => {
    const { school } = request
    const changes = readStaff(request)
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
    return Object.assign(administrator, readStaff(request, administrator))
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
