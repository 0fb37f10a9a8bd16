/*
 * Works out the provider's weekly payouts from the stored payments and serves them to
 * administrators as a list, in detail and as a PDF. Nothing is stored: each request computes the
 * payouts again, and a single one is found by an id made from its date. The payments and refunds
 * of a week are kept beside its payout, so that the detail page can turn them into transactions.
 */
import { find, only } from '../answers'
import { day, german } from '../dates'
import { euros, pdf } from '../pdf'
import type { School } from '../school'
import { cents } from './holds'
import { feeOf, paymentRecord, payments, type StoredPayment } from './payments'

/** The provider pays out on Mondays what came in during the week before; the last payout is still on its way. */
function payouts(school: School) {
  // Days from today back to this week's Monday, as zero or a negative number. On a Wednesday
  // getDay is 3, and (3 + 6) % 7 = 2 gives -2; on a Sunday it is 0, which gives -6.
  const monday = -((new Date().getDay() + 6) % 7)
  return [0, 1, 2, 3].flatMap((week) => {
    // Week 0 covers the seven days before this Monday, and each further week lies seven days
    // earlier. The start belongs to the window and the end does not, so a payment made on a
    // payout's Monday falls into the next one.
    const [from, to] = [day(monday - 7 * (week + 1)), day(monday - 7 * week)]
    // Payments with a creditsAmount are the school's own purchases and are not paid out to it.
    const received = payments(school).filter(({ creditsAmount }) => creditsAmount === null)
    const isWithin = (moment: string | null) => moment !== null && moment >= from && moment < to
    const included = received.filter(({ createdAt }) => isWithin(createdAt))
    // Refunds count by the day of the refund, so one can reduce a later payout than the one that
    // its payment was in.
    const refunds = received.filter(({ refundedAt }) => isWithin(refundedAt))
    // A week without incoming payments has no payout; flatMap drops the empty array.
    if (!included.length) return []
    const hasArrived = week > 0
    // Two days after the payout's Monday, hence a Wednesday.
    const arrived = hasArrived ? day(monday - 7 * week + 2) : null
    // The fee comes off each payment, while refunds come off in full. With 100 received and 40
    // refunded, the payout is 98.25 - 40 = 58.25.
    return {
      payout: {
        id: `po_${to.replaceAll('-', '')}3Nq7`,
        amount: cents(
          included.reduce((sum, { amount }) => sum + amount - feeOf(amount), 0) -
            refunds.reduce((sum, { amount }) => sum + amount, 0),
        ),
        destination: 'ba_1Nq7',
        created: to,
        createdDisplayDate: german(to),
        arrived,
        arrivedDisplayDate: arrived && german(arrived),
        status: hasArrived ? 'paid' : 'in_transit',
        automatic: true,
      },
      included,
      refunds,
    }
  })
}

/**
 * Missing names are sent as the text 'null', not as an empty value.
 */
const transaction = (school: School, payment: StoredPayment) => {
  const { studentName, payload } = paymentRecord(school, payment)
  return {
    id: payload.id.replace('pi_', 'txn_'),
    amount: payment.amount,
    fee: feeOf(payment.amount),
    payment: {},
    user: studentName ?? 'null',
    client_name: payment.clientName ?? 'null',
    paymentIntent: payload.id,
    licenses: '',
    type: 'payment',
    refunded: Boolean(payment.refundedAt),
    created: payment.createdAt.replace(' ', 'T'),
  }
}

/** The fee stays with the provider. */
const refund = (school: School, payment: StoredPayment) => {
  // The added "r" keeps the id apart from that of the payment, since both can stand in the same
  // payout.
  const { id, ...given } = transaction(school, payment)
  // Holds because callers pass refunded payments alone: a null refundedAt is within no week.
  const created = payment.refundedAt!.replace(' ', 'T')
  return { ...given, id: `${id}r`, amount: -payment.amount, fee: 0, type: 'payment_refund', created }
}

const named = (school: School, id: unknown) =>
  find(
    payouts(school).map((one) => ({ ...one, id: one.payout.id })),
    id,
  )

export const schoolPayouts = only(['school-administrator'], {
  'GET /school/payouts': ({ school }) => payouts(school).map(({ payout }) => payout),
  'GET /school/payouts/:id': ({ school, params }) => {
    const { payout, included, refunds } = named(school, params.id)
    return {
      payout,
      payments: included.map((one) => paymentRecord(school, one)),
      transactions: [
        ...included.map((one) => transaction(school, one)),
        ...refunds.map((one) => refund(school, one)),
      ],
    }
  },
  'GET /school/payouts/:id/report': ({ school, params }) => {
    const { payout, included } = named(school, params.id)
    // The report lists gross amounts of incoming payments without fees or refunds, so its lines
    // need not add up to the payout.
    const lines = included.map((one) => {
      const { displayDate, studentName } = paymentRecord(school, one)
      return `${displayDate}  ${studentName}  ${euros(one.amount)}`
    })
    return pdf(`Auszahlung ${payout.id}`, lines)
  },
})
