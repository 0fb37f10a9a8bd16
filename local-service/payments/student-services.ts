/*
 * Lets staff bill students for services entered by hand, from templates or freely, and take them
 * back. Entering or deleting a service touches two places, the list of entered services and the
 * student's balance, and the two must stay in step. Teachers may enter and delete services, while
 * changing templates and invoicing settings is left to administrators.
 */
import {
  add,
  find,
  flag,
  form,
  list,
  missing,
  number,
  only,
  refuse,
  remove,
  Refusal,
  samples,
  text,
  type Request,
} from '../answers'
import { notify } from '../notifications'
import { enter, enteredServices } from './services'
import { serviceRecord, unbilled } from './invoices'
import { book } from './ledger'

/**
 * What a new service can be filled in from. It has no date and no student, as those belong to the
 * single service.
 */
interface Template {
  id: number
  description: string
  /** Euros. */
  price: number | null
  /** Percent. */
  taxRate: number
  licenseId: number | null
}

const templates = samples((): Template[] => [
  { id: 1, description: 'Vorstellung zur praktischen Prüfung', price: 180, taxRate: 19, licenseId: 1 },
  { id: 2, description: 'Vorstellung zur theoretischen Prüfung', price: 60, taxRate: 19, licenseId: 1 },
  { id: 3, description: 'Arbeitsbuch', price: 12.5, taxRate: 7, licenseId: 4 },
])

/**
 * Shared by services and templates. The errors are gathered first, so that the form can mark every
 * missing field at once. A price of 0 is accepted; an absent one or one that is not a number is
 * refused.
 */
function read({ body }: Request) {
  const sent = form(body, { description: text, price: number, taxRate: number, licenseId: number })
  const { description, price, taxRate } = sent
  const errors: Record<string, string> = {}
  if (!description) errors.description = missing
  if (taxRate === null) errors.taxRate = missing
  if (price === null || Number.isNaN(price)) errors.price = missing
  if (Object.keys(errors).length) refuse(errors)
  // The assertions hold because refuse does not return.
  return { licenseId: sent.licenseId, description: description!, price: price!, taxRate: taxRate! }
}

export const studentServices = {
  ...only(['school-administrator', 'teacher'], {
    'GET /student-service-templates': ({ school }) => templates(school),

    'GET /students/:id/services': ({ school, params, query }) => {
      const days = list(String)(query.dates).sort()
      // Two dates work in either order, since they are sorted first. A single date stands for that
      // day alone, as the end falls back to the start. With none, the range from '' to '9' takes
      // in every date.
      const [from = '', to = from || '9'] = days
      return unbilled(school, find(school.students, params.id))
        .filter(({ date }) => date >= from && date <= to)
        .map((service) => serviceRecord(school, service))
    },

    'POST /students/:id/services': (request) => {
      const { school, params, body } = request
      const student = find(school.students, params.id)
      const { price, ...sent } = read(request)
      // The last check before anything is stored: a request without a date leaves no service,
      // booking or template behind.
      const date = text(body.date) ?? refuse({ date: missing })
      const service = enter(school, { ...sent, date, cost: price, studentId: student.id })
      const { licenseId, description: note } = sent
      // A price of 60 is booked as -60. Students without quorvia have no balance to charge, and a
      // free service needs no movement.
      if (student.quorvia && price)
        book(request, student, { action: 'service_created', moneyAmount: -price, licenseId, note })
      // Saves description, price, tax rate and licence, but not the date.
      if (flag(body.saveTemplate)) add(templates(school), { ...sent, price })
      return serviceRecord(school, service)
    },

    'DELETE /students/:id/services/:serviceId': (request) => {
      const { school, params } = request
      const student = find(school.students, params.id)
      // Looks only among what unbilled returns for this student, so another student's service is
      // not found here.
      const service = find(unbilled(school, student), params.serviceId)
      const entered = enteredServices(school)
      // Lessons, products and entered services draw their ids from one shared count, so an id in
      // this list cannot belong to a lesson or product.
      if (!entered.some(({ id }) => id === service.id))
        throw new Refusal(422, 'Diese Leistung folgt aus einem Termin oder einem Grundbetrag.')
      remove(entered, service.id)
      const { licenseId, cost, description: note } = service
      // Gives back what entering it took: a service of 12.50 was booked as -12.50 and now returns
      // as 12.50.
      if (student.quorvia && cost)
        book(request, student, { action: 'service_deleted', moneyAmount: cost, licenseId, note })
    },

    'POST /students/:id/notify/negative-balance': ({ school, params }) => {
      const { userId, balance } = find(school.students, params.id)
      // The balance may have been topped up since the page was loaded; exactly 0 no longer counts
      // as negative.
      if (balance >= 0) throw new Refusal(422, 'Das Guthaben ist nicht mehr im Minus.')
      notify({ school }, userId, 'StudentNegativeBalanceReminder', {})
    },
  }),

  ...only(['school-administrator'], {
    'POST /student-service-templates': (request) => add(templates(request.school), read(request)),
    'PUT /student-service-templates/:id': (request) =>
      Object.assign(find(templates(request.school), request.params.id), read(request)),
    'DELETE /student-service-templates/:id': ({ school, params }) => remove(templates(school), params.id),

    'PATCH /students/:id/update-invoicing-settings': ({ school, params, body }) => {
      const student = find(school.students, params.id)
      // The form sends the flag under another name than the record carries.
      student.isExcludedFromAutomation = flag(body.isExcludeFromAutomation ?? body.isExcludedFromAutomation)
      student.invoiceAddressId = number(body.invoiceAddressId)
      return student
    },
  }),
}
