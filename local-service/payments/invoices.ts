/*
 * Writes, lists, settles, cancels, sends and prints a school's invoices. Invoices for a student
 * take services from `unbilled`, those without a student take freely entered rows, and both end in
 * `create`. An invoice holds its own list of services, from which total and period are derived,
 * while `serviceRecord` adds the present state of the appointment. Invoices are stored oldest
 * first and reversed for listing. Cancelled ones stay stored, but their services can be billed
 * again.
 */
import {
  add,
  find,
  form,
  list,
  missing,
  notFound,
  ofStudents,
  only,
  page,
  records,
  refuse,
  Refusal,
  require,
  text,
  type Answers,
  type Request,
} from '../answers'
import { allAppointments } from '../appointments'
import { day, german, now } from '../dates'
import type { Student } from '../people'
import { euros, pdf } from '../pdf'
import { mail } from '../registration'
import type { School } from '../school'
import { cents } from './holds'
import { enteredServices, servicesOf, type Service } from './services'

interface StoredInvoice {
  id: number
  createdAt: string
  /**
   * Null for an invoice that belongs to no student; only administrators can download such a one.
   */
  studentId: number | null
  company: string | null
  clientName: string | null
  addressLine1: string | null
  addressLine2: string | null
  country: string | null
  /**
   * Set from the request for an invoice without a student. Otherwise null, and sending falls back
   * to the student's address.
   */
  email: string | null
  note: string | null
  /** As they were when the invoice was written. */
  services: Service[]
  isPaid: boolean
  /**
   * Already formatted for display, unlike `createdAt`, which stays in the form that is compared
   * and sorted.
   */
  paidAt: string | null
  isCanceled: boolean
  isSentToStudent: boolean
  isCreatedAutomatically: boolean
}

/**
 * Each of the first services has an invoice of its own. Some were written by themselves; of the others every second one is
 * paid, and a few were written before the price rose.
 */
const invoices = records((school): StoredInvoice[] =>
  school.students
    .slice(0, 300)
    .flatMap((student) =>
      servicesOf(school, student)
        .slice(0, 2)
        .map((service) => ({ student, service })),
    )
    .map(({ student, service }, index) => ({
      createdAt: `${day(-(index % 24))} 10:00:00`,
      studentId: student.id,
      company: null,
      clientName: student.fullName,
      addressLine1: `${student.street} ${student.houseNr}`,
      addressLine2: `${student.postcode} ${student.city}`,
      country: null,
      email: null,
      note: null,
      services: [{ ...service, cost: index % 9 === 4 ? cents(service.cost - 5) : service.cost }],
      isPaid: index % 2 === 0,
      paidAt: index % 2 === 0 ? german(day(0)) : null,
      isCanceled: false,
      isSentToStudent: index % 3 === 0,
      isCreatedAutomatically: index % 5 === 3,
    }))
    .sort((one, other) => (one.createdAt < other.createdAt ? -1 : 1))
    .map((invoice, index) => ({ ...invoice, id: index + 1 })),
)

/** What no valid invoice names yet: a cancelled one gives its services back. */
export function unbilled(school: School, student: Student) {
  // Cancelled invoices are skipped here, and that alone frees their services; nothing has to be
  // changed on the services themselves.
  const valid = invoices(school).filter(
    ({ studentId, isCanceled }) => studentId === student.id && !isCanceled,
  )
  const billed = new Set(valid.flatMap(({ services }) => services.map(({ id }) => id)))
  return servicesOf(school, student).filter(({ id }) => !billed.has(id))
}

/**
 * Costs include tax: 59.50 at 19 percent gives 59.50 / 1.19 = 50.00 net.
 */
const netOf = ({ cost, taxRate }: Service) => cents(cost / (1 + taxRate / 100))

/** A service with what has become of its appointment since. */
export function serviceRecord(school: School, service: Service) {
  // May find nothing, as for a freely entered row; then the flags taken from the appointment are
  // false and its amounts 0.
  const appointment = allAppointments(school).find(({ id }) => id === service.appointmentId)
  // Asks whether the service is still among the entered ones now, while `service.isEntered` is
  // what the invoice holds. Entered once but no longer found means deleted.
  const isEntered = enteredServices(school).some(({ id }) => id === service.id)
  const status = appointment?.status
  return {
    ...service,
    formattedDate: german(service.date),
    costWithoutTax: netOf(service),
    isDeletable: isEntered,
    deleted: Boolean(service.isEntered) && !isEntered,
    appointmentMissing: Boolean(appointment?.deletedAt),
    appointmentIsMissed: status === 'MISSED',
    appointmentIsRefunded: status === 'MISSED_REFUNDED' || status === 'JOKER_REFUNDED',
    appointmentIsPartlyRefunded: status === 'MISSED_PARTIALLY_REFUNDED',
    appointmentCost: appointment?.cost ?? 0,
    appointmentRefundedAmount: appointment?.refundedAmount ?? 0,
  }
}

/**
 * Year of writing and the id padded to four digits, so id 7 ends in 0007; from 10000 on the number
 * just grows longer.
 */
const numberOf = ({ id, createdAt }: StoredInvoice) =>
  `RE-${createdAt.slice(0, 4)}-${String(id).padStart(4, '0')}`
const totalOf = ({ services }: StoredInvoice) => cents(services.reduce((sum, { cost }) => sum + cost, 0))

function recordOf(school: School, invoice: StoredInvoice) {
  // Takes the note out of the record, so clients do not receive it here; the download prints it.
  const { company: companyName, note: _, services, createdAt, ...record } = invoice
  const student = school.students.find(({ id }) => id === invoice.studentId)
  // Sorting the mapped copy leaves the order of the invoice's services alone. The first and last
  // entries give the period, which requires at least one service.
  const dates = services.map(({ date }) => date).sort()
  return {
    ...record,
    companyName,
    number: numberOf(invoice),
    date: createdAt,
    formattedDate: german(createdAt),
    fullFormattedDate: `${german(createdAt)} ${createdAt.slice(11)}`,
    studentName: student?.fullName ?? null,
    studentNumber: student?.personalId ?? '',
    amount: totalOf(invoice),
    fileName: `${numberOf(invoice)}.pdf`,
    startDate: german(dates[0]!),
    endDate: german(dates.at(-1)!),
    services: services.map((service) => serviceRecord(school, service)),
  }
}

const address = {
  company: text,
  clientName: text,
  addressLine1: text,
  addressLine2: text,
  country: text,
  note: text,
}

/**
 * Shared end of both ways to write an invoice. The caller has already chosen the services and
 * decides whether an own e-mail address is kept.
 */
function create(
  { school, body }: Request,
  studentId: number | null,
  services: Service[],
  email: string | null,
) {
  const sent = form(body, address)
  require(sent, 'clientName', 'addressLine1', 'addressLine2')
  // Keeps the rule that `recordOf` relies on: no invoice without services, since the period is
  // read from their dates.
  if (!services.length) refuse({ services: 'Bitte wählen Sie mindestens eine Leistung.' })
  const state = {
    isPaid: false,
    paidAt: null,
    isCanceled: false,
    isSentToStudent: false,
    isCreatedAutomatically: false,
  }
  const createdAt = now()
  // Being added last with the current time keeps the list in order of creation, which the reversed
  // listings depend on.
  const invoice = add(invoices(school), { ...sent, ...state, email, studentId, services, createdAt })
  return recordOf(school, invoice)
}

/**
 * A filter that is absent or empty matches both values. Otherwise 1 stands for true and 0 for
 * false; the word "true" becomes NaN and matches nothing.
 */
const isOneOf = (sent: unknown, value: boolean) =>
  sent === undefined || sent === '' || Number(sent) === Number(value)

export const invoicing: Answers = {
  ...only(['school-administrator'], {
    'GET /invoices': ({ school, query }) => {
      // Filters may come nested or directly in the query; where both name the same one, the nested
      // value wins.
      const filters = { ...query, ...(query.filters as object | undefined) } as Record<
        string,
        string | undefined
      >
      const { startDate = '', endDate = '9', isPaid, isCanceled, hasUser, isManuallyCreated } = filters
      const found = invoices(school)
        .filter(
          (one) =>
            one.createdAt >= startDate &&
            one.createdAt <= endDate &&
            isOneOf(isPaid, one.isPaid) &&
            isOneOf(isCanceled, one.isCanceled) &&
            isOneOf(hasUser, one.studentId !== null) &&
            isOneOf(isManuallyCreated, !one.isCreatedAutomatically),
        )
        .toReversed()
      return page(found, query, (one) => recordOf(school, one))
    },
    'GET /invoices/:id': ({ school, params }) => recordOf(school, find(invoices(school), params.id)),

    'POST /invoices': (request) => {
      const { school, body } = request
      const student = find(school.students, body.studentId)
      // A negative balance blocks the invoice only for students with `quorvia`.
      if (student.quorvia && student.balance < 0)
        throw new Refusal(422, 'Solange das Guthaben im Minus ist, kann keine Rechnung erstellt werden.')
      const open = unbilled(school, student)
      // Looking the ids up among the open services turns away those of other students and those
      // that a valid invoice already names.
      const services = list(Number)(body.services).map((id) => find(open, id))
      return create(request, student.id, services, null)
    },
    'POST /studentless-invoices': (request) => {
      // Ids are given by position, -1 for the first row and -2 for the second, so they are unique
      // within one invoice but repeat in the next.
      const services = list((row) =>
        form(row, { date: text, description: text, taxRate: Number, cost: Number }),
      )(request.body.services).map((row, index) => ({
        ...row,
        // Ids of services that belong to nobody.
        id: -index - 1,
        date: row.date ?? '',
        description: row.description ?? '',
        licenseId: null,
      }))
      return create(request, null, services, text(request.body.email))
    },

    'PATCH /invoices/:id': ({ school, params, body }) => {
      const invoice = find(invoices(school), params.id)
      // Only an open invoice can be settled; paid and cancelled ones stay as they are.
      if (invoice.isCanceled || invoice.isPaid) throw new Refusal(422, 'Diese Rechnung ist nicht mehr offen.')
      const date = text(body.date) ?? refuse({ date: missing })
      return recordOf(school, Object.assign(invoice, { isPaid: true, paidAt: german(date) }))
    },
    'DELETE /invoices/:id': ({ school, params }) => {
      const invoice = find(invoices(school), params.id)
      if (invoice.isCanceled) throw new Refusal(422, 'Diese Rechnung ist schon storniert.')
      // A paid invoice can be cancelled too, and it keeps its paid mark and date.
      return recordOf(school, Object.assign(invoice, { isCanceled: true }))
    },
    'POST /invoices/:id/send': ({ school, params, origin }) => {
      const invoice = find(invoices(school), params.id)
      // The address stored on the invoice goes first; the student's is looked up at the time of
      // sending, so a changed one is used.
      const to = invoice.email ?? school.students.find(({ id }) => id === invoice.studentId)?.email
      if (invoice.isCanceled) throw new Refusal(422, 'Diese Rechnung ist storniert.')
      if (!to) throw new Refusal(422, 'Zu dieser Rechnung gibt es keine E-Mail-Adresse.')
      mail(school, to, `Ihre Rechnung ${numberOf(invoice)}`, `${origin}/login`)
      // Set only after the mail call. The mark does not prevent sending again.
      return recordOf(school, Object.assign(invoice, { isSentToStudent: true }))
    },
  }),

  'GET /invoices/:id/download': ({ school, user, studentId, params }) => {
    const invoice = find(invoices(school), params.id)
    // Everyone but administrators must have a student id equal to the invoice's.
    if (user.type !== 'school-administrator' && (!studentId || invoice.studentId !== studentId))
      return notFound()
    // Drops address lines that are null but keeps the empty string, which separates the address
    // from the services.
    return pdf(`Rechnung ${numberOf(invoice)}`, [
      ...[
        invoice.company,
        invoice.clientName,
        invoice.addressLine1,
        invoice.addressLine2,
        invoice.country,
        '',
      ].filter((line) => line !== null),
      ...invoice.services.map((one) => `${german(one.date)}  ${one.description}  ${euros(one.cost)}`),
      '',
      `Summe: ${euros(totalOf(invoice))}`,
      invoice.note ?? '',
    ])
  },

  ...ofStudents({
    'GET /students/:id/invoices': ({ school, params }) =>
      invoices(school)
        .filter(({ studentId }) => studentId === Number(params.id))
        .map((one) => recordOf(school, one))
        .reverse(),
  }),
}
