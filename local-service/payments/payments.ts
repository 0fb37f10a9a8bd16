/*
 * Keeps the online and card payments of a school and gives them the shape that lists and pages
 * show. The list starts out from the balance movements with the action funds_added; receive then
 * adds new payments to it. topUp is the path for a student's money: it stores the payment, books
 * the same amount on the balance and, where the conditions hold, books a bonus on top. A payment
 * and its balance movement are separate entries, so code that takes money for a balance has to
 * write both.
 */
import { amountText } from '../../src/helpers/money'
import { add, records } from '../answers'
import { german, now } from '../dates'
import { notify } from '../notifications'
import { inTurn, type Student } from '../people'
import type { School } from '../school'
import { cents } from './holds'
import { book, type Cause } from './ledger'
import { movements } from './movements'

/** Money that came in through the payment provider. */
export interface StoredPayment {
  /**
   * Counts from 1 in order of time for the payments drawn from the movements.
   */
  id: number
  /** None for a card at the office that belongs to no student, and for what the school itself buys. */
  studentId: number | null
  clientName: string | null
  /** Euros. */
  amount: number
  /**
   * Text with the date in the first ten characters and the time from the twelfth on, so that it
   * sorts and compares as text.
   */
  createdAt: string
  method: string
  cardBrand: string | null
  wallet: { type: string } | null
  /** What the school bought for it. */
  creditsAmount: number | null
  refundedAt: string | null
}

const card = { method: 'card', cardBrand: 'visa', wallet: null }

/** How people pay online. */
const ways = [
  card,
  { ...card, cardBrand: 'mastercard', wallet: { type: 'apple_pay' } },
  { method: 'sepa_debit', cardBrand: null, wallet: null },
  { method: 'giropay', cardBrand: null, wallet: null },
  { ...card, wallet: { type: 'google_pay' } },
]

/**
 * Spread first wherever a payment is made, so that given fields win over these defaults.
 */
const blank = { ...card, studentId: null, clientName: null, creditsAmount: null, refundedAt: null }

/**
 * Money with the action manual_funded is left out, as it did not come through the provider. The
 * filter makes a new array, so sorting it leaves the order of the movements alone. A refund is
 * matched by student and opposite amount: 40 paid finds the movement of -40 and takes its time as
 * refundedAt.
 */
export const payments = records((school): StoredPayment[] => {
  const refunds = movements(school).filter(({ action }) => action === 'payment_refunded')
  return movements(school)
    .filter(({ action }) => action === 'funds_added')
    .sort((one, other) => (one.createdAt < other.createdAt ? -1 : 1))
    .map(({ studentId, moneyAmount, createdAt }, index) => ({
      ...blank,
      ...inTurn(ways, studentId + index),
      id: index + 1,
      studentId,
      amount: moneyAmount,
      createdAt,
      refundedAt:
        refunds.find((one) => one.studentId === studentId && one.moneyAmount === -moneyAmount)?.createdAt ??
        null,
    }))
})

/** What the provider keeps of a payment. */
export const feeOf = (amount: number) => cents(amount * 0.015 + 0.25)

/** A payment as lists and pages show it. */
export function paymentRecord(school: School, payment: StoredPayment) {
  // The four fields taken out here appear below under other names or formats; the rest pass
  // unchanged.
  const { clientName, createdAt, method, refundedAt, ...record } = payment
  const { id, studentId, amount } = record
  // For 100 euros the fee is 1.50 + 0.25 = 1.75, which leaves 98.25 as the net amount.
  const fee = feeOf(amount)
  return {
    ...record,
    created: `${german(createdAt)} ${createdAt.slice(11)}`,
    date: createdAt.slice(0, 10),
    displayDate: german(createdAt),
    time: createdAt.slice(11),
    status: 'succeeded',
    payload: {
      id: `pi_${String(id * 7919).padStart(20, '3Nq7')}`,
      grossAmount: amount,
      applicationFee: fee,
      netAmount: cents(amount - fee),
    },
    paymentMethod: method,
    last4: '4242',
    studentName: school.students.find((student) => student.id === studentId)?.fullName ?? clientName,
    refunded: Boolean(refundedAt),
    refundedOn: refundedAt && german(refundedAt),
  }
}

/**
 * Given fields replace the defaults, createdAt included. A field passed as undefined also replaces
 * its default, so leave it out instead.
 */
export const receive = (school: School, payment: Partial<StoredPayment> & { amount: number }) =>
  add(payments(school), { ...blank, createdAt: now(), ...payment })

/**
 * Both in euros. The threshold is inclusive and looks at one payment, not at a sum: 999.99 earns
 * nothing, 1000 earns 100.
 */
const bonus = { from: 1000, amount: 100 }

/** Tops up a balance. Whoever pays much at once gets the school's bonus, once. */
export function topUp(cause: Cause, student: Student, payment: { amount: number } & Partial<StoredPayment>) {
  const { school } = cause
  // Stored before it is booked, because the list of payments is first built from the funds_added
  // movements, and a booking made earlier could be counted in it as well.
  receive(school, { ...payment, studentId: student.id })
  book(cause, student, { action: 'funds_added', moneyAmount: payment.amount })
  // Whoever pays at the office is seen by the office.
  if (!cause.user)
    for (const { userId } of school.administrators)
      notify({ school }, userId, 'StudentReplenishedBalance', {
        studentId: student.id,
        studentName: student.fullName,
        moneyAmount: amountText(payment.amount),
        studentCurrentBalance: amountText(student.balance),
      })
  if (!school.record.isPaymentBonusEnabled || student.isPaymentBonusApplied || payment.amount < bonus.from)
    return
  // The mark stays on the student, and the check above stops at it when the next large payment
  // comes.
  Object.assign(student, { isPaymentBonusApplied: true, paymentBonusAppliedAt: now() })
  // The bonus is booked on the balance but not passed to receive: no money came in, so it must not
  // show up among payments or payouts.
  book({ school }, student, { action: 'payment_bonus', moneyAmount: bonus.amount })
  notify({ school }, student.userId, 'StudentBalanceFunded', { moneyAmount: amountText(bonus.amount) })
}
