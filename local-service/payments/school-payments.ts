/*
 * Serves administrators the payments of students and guests from two sources: online and card
 * payments come from the stored payments, cash from the balance movements. The query's paymentType
 * picks the source, and the list and the PDF report share the same selection through listed.
 * Single payments, their neighbours and invoices are looked up among the stored payments alone, so
 * cash has no such pages.
 */
import { find, isChosen, only, type Request } from '../answers'
import { german } from '../dates'
import { textOf } from '../locales'
import { euros, pdf } from '../pdf'
import type { School } from '../school'
import { movements } from './movements'
import { paymentRecord, payments, type StoredPayment } from './payments'

/** What students and guests have paid; the school's own credits are listed with the credits. */
const received = (school: School) => payments(school).filter(({ creditsAmount }) => creditsAmount === null)

/**
 * The amount becomes text with two decimals here, whereas paymentRecord leaves it a number. The
 * student must exist, as the name is read straight from the result.
 */
const cashRecord = (
  school: School,
  { id, createdAt, studentId, author, moneyAmount }: ReturnType<typeof movements>[0],
) => ({
  id,
  date: createdAt.slice(0, 10),
  createdAt: createdAt.replace(' ', 'T'),
  studentId,
  studentName: find(school.students, studentId).fullName,
  author: author && { name: author.name },
  moneyAmount: moneyAmount.toFixed(2),
})

/** Money that the office took stands in the history alone. */
const cash = (school: School) =>
  movements(school)
    .filter(({ action }) => action === 'manual_funded')
    .toSorted((one, other) => other.createdAt.localeCompare(one.createdAt))

/**
 * Dates are compared as text with both bounds included. Without a query the bounds are '' and '9':
 * every text is at least '', and a year such as 2025 sorts before '9', so nothing is cut off.
 */
function chosen<Item extends { createdAt: string; studentId: number | null }>(
  all: Item[],
  { query }: Request,
) {
  const { startDate = '', endDate = '9' } = query as { startDate?: string; endDate?: string }
  return all.filter(
    ({ createdAt, studentId }) =>
      createdAt >= startDate && createdAt <= endDate && isChosen(query.selectedUsers, studentId),
  )
}

/**
 * Any other value, or none, means the payments that came through the provider.
 */
const isCash = ({ query }: Request) => query.paymentType === 'cash_payment'

const listed = (request: Request) =>
  isCash(request)
    ? chosen(cash(request.school), request).map((one) => cashRecord(request.school, one))
    : chosen(received(request.school), request).map((one) => paymentRecord(request.school, one))

/** The provider's attempt that took the money. */
const chargeOf = ({ id, amount, createdAt, method, cardBrand, wallet, refundedAt }: StoredPayment) => ({
  id,
  paymentId: id,
  stripeChargeId: `ch_${String(id * 7919).padStart(20, '3Nq7')}`,
  status: 'succeeded',
  amount,
  created: createdAt.replace(' ', 'T'),
  refunded: Boolean(refundedAt),
  outcomeType: 'authorized',
  paymentMethodType: method,
  paymentMethod: { type: method, [method]: { country: 'DE', brand: cardBrand, last4: '4242', wallet } },
})

export const schoolPayments = only(['school-administrator'], {
  'GET /school/payments': listed,

  'GET /school/payments/unique-users': (request) => {
    const { school } = request
    // Taken from the whole list without the date filter, so the choice of names stays the same
    // whatever period is shown. Guests have a null studentId, which matches no student, and so
    // they drop out.
    const ids = new Set((isCash(request) ? cash(school) : received(school)).map(({ studentId }) => studentId))
    return school.students.filter(({ id }) => ids.has(id)).map(({ id, fullName: name }) => ({ id, name }))
  },

  'GET /school/payments/report': (request) => {
    const name = textOf(isCash(request) ? 'label.cash_payments' : 'label.online_payments')
    const lines = listed(request).map((one) => {
      // The two kinds of rows name their amount differently; only cash rows carry moneyAmount.
      const amount = 'moneyAmount' in one ? one.moneyAmount : one.amount
      return `${one.date}  ${one.studentName}  ${euros(amount)}`
    })
    return pdf(`Zahlungsbericht (${name})`, lines)
  },

  'GET /school/payments/:id': ({ school, params }) => {
    const payment = find(received(school), params.id)
    return { ...paymentRecord(school, payment), charges: [chargeOf(payment)] }
  },

  'GET /school/payments/:id/others': ({ school, params }) => {
    const { id, studentId } = find(received(school), params.id)
    // The check for a studentId comes first because guests all have null there: without it, the
    // payments of unrelated guests would count as belonging together.
    return received(school)
      .filter((one) => studentId && one.studentId === studentId && one.id !== id)
      .map((one) => paymentRecord(school, one))
  },

  'GET /school/payments/:id/invoice': ({ school, params }) => {
    // Searches all payments, not just the received ones, so that the school's own purchases of
    // credits have an invoice too.
    const { amount, creditsAmount, createdAt } = find(payments(school), params.id)
    return pdf(`Rechnung ${params.id}`, [
      `Datum: ${german(createdAt)}`,
      ...(creditsAmount ? [`${creditsAmount} Credits`] : []),
      `Betrag: ${euros(amount)}`,
    ])
  },
})
