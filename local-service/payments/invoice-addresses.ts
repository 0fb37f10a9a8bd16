/*
 * Manages the addresses that a school sends invoices to, and which student uses which. The link is
 * stored on the student as `invoiceAddressId`, so the student ids and the count of active ones are
 * worked out anew for each answer. Creating and updating go through the same `read`, which also
 * defines the stored type.
 */
import { add, find, form, only, Refusal, remove, require, text, samples, type Request } from '../answers'
import type { School } from '../school'

type StoredAddress = ReturnType<typeof read> & { id: number }

const place = { postcode: '20095', city: 'Hamburg', country: null }

const addresses = samples((): StoredAddress[] => [
  {
    id: 1,
    name: 'Meier GmbH',
    clientFirstName: 'Anna',
    clientLastName: 'Meier',
    street: 'Mönckebergstraße',
    houseNr: '7',
    ...place,
  },
  {
    id: 2,
    name: 'Jobcenter Altona',
    clientFirstName: 'Jan',
    clientLastName: 'Brandt',
    street: 'Kieler Straße',
    houseNr: '39',
    ...place,
  },
])

/** With the students whose invoices go there. */
function recordOf({ students }: School, address: StoredAddress) {
  const own = students.filter(({ invoiceAddressId }) => invoiceAddressId === address.id)
  return {
    ...address,
    studentsIds: own.map(({ id }) => id),
    nrOfActiveStudents: own.filter(({ active }) => active).length,
  }
}

function read({ body }: Request) {
  const sent = form(body, {
    name: text,
    clientFirstName: text,
    clientLastName: text,
    street: text,
    houseNr: text,
    postcode: text,
    city: text,
    country: text,
  })
  // The contact's names and the country may be left out.
  require(sent, 'name', 'street', 'houseNr', 'postcode', 'city')
  return sent
}

export const invoiceAddresses = only(['school-administrator'], {
  'GET /invoice-addresses': ({ school }) => addresses(school).map((one) => recordOf(school, one)),
  'GET /invoice-addresses/:id': ({ school, params }) => recordOf(school, find(addresses(school), params.id)),
  'POST /invoice-addresses': (request) =>
    recordOf(request.school, add(addresses(request.school), read(request))),
  'PUT /invoice-addresses/:id': (request) => {
    const address = find(addresses(request.school), request.params.id)
    // `read` runs before anything is assigned, so input that it refuses leaves the address
    // unchanged. The id is not among the fields read and stays.
    return recordOf(request.school, Object.assign(address, read(request)))
  },
  'DELETE /invoice-addresses/:id': ({ school, params }) => {
    // Only active students block the removal; inactive ones lose their link below.
    if (recordOf(school, find(addresses(school), params.id)).nrOfActiveStudents)
      throw new Refusal(422, 'An diese Adresse gehen noch Rechnungen von Fahrschülern.')
    remove(addresses(school), params.id)
    // Clears the remaining links so that no student points to an address that is gone.
    for (const student of school.students)
      if (student.invoiceAddressId === Number(params.id)) student.invoiceAddressId = null
  },

  'PATCH /students/:id/set-default-invoice-address': ({ school, params, body }) => {
    // An empty value removes the default; otherwise the address must exist in this school before
    // it is linked.
    const id = body.invoice_address_id
    find(school.students, params.id).invoiceAddressId = id ? find(addresses(school), id).id : null
  },
})
