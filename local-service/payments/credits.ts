/*
 * Keeps account of the credits that a school buys and spends. Buying opens a checkout, and its
 * callback runs `changeCredits`, which adjusts the school's credits, puts a movement at the head
 * of the history and broadcasts both. The history begins with generated movements, reckoned
 * backwards from the current credits so that the balances join up. The listing filters this same
 * history, newest first.
 */
import { add, isChosen, number, only, page, refuse, Refusal, samples, type Request } from '../answers'
import { german, now } from '../dates'
import { inTurn, type Student } from '../people'
import type { School } from '../school'
import { broadcast } from '../websocket'
import { openCheckout } from './checkout'
import { cents } from './holds'
import { paymentRecord, receive, type StoredPayment } from './payments'

/** A movement of the credits that the school pays the service with. */
interface CreditsMovement {
  id: number
  /** "yyyy-MM-dd HH:mm:ss" */
  at: string
  type: string
  author: string
  /**
   * Name and id are both null when a movement concerns no student, such as a purchase.
   */
  student: string | null
  studentId: number | null
  /**
   * Signed: spending is negative, purchases and returned credits are positive.
   */
  amount: number
  balanceAfter: number
  description?: string
  licenseCode?: object
  renewalCode?: object
  payment?: StoredPayment
}

/**
 * Type and amount are required; whatever else is given replaces the defaults of the movement.
 */
type Change = Pick<CreditsMovement, 'type' | 'amount'> & Partial<CreditsMovement>

const display = (moment: string) => {
  const [date = '', time = ''] = moment.split(' ')
  return `${german(date)} ${time.slice(0, 5)}`
}

/** Euros, with tax. */
const priceOf = (credits: number) => cents(credits * 5 * 1.19)

/** What happened to a student, in turn. */
function pastChange(school: School, index: number): Change {
  const { id: studentId, fullName: student, createdAt } = inTurn(school.students, index)
  // The digits are padded to eight: student 12 gives 12 * 7919 = 95028, so the code is
  // NL-00095028.
  const code = { code: `NL-${String(studentId * 7919).padStart(8, '0')}`, assignedAt: display(createdAt) }
  const licenseCode = {
    ...code,
    studentId,
    isAssigned: true,
    isRevokable: index % 12 < 6,
    revokableUntil: display(now()),
  }
  const of = { student, studentId }
  const changes: Change[] = [
    { type: 'student_creation', amount: -1, ...of },
    { type: 'license_assignment', amount: -3, licenseCode, ...of },
    { type: 'student_creation', amount: -1, ...of },
    { type: 'license_renewal', amount: -1, renewalCode: code, ...of },
    { type: 'insights_template_assignment', amount: -1, ...of },
    { type: 'student_deletion', amount: 1, ...of },
    { type: 'license_revocation', amount: 3, licenseCode: { ...licenseCode, isAssigned: false }, ...of },
    { type: 'insights_template_revocation', amount: 1, ...of },
  ]
  // Among the 120 movements this makes index 0 and index 60 purchases, so the newest one is a
  // purchase.
  if (index % 60 === 0) return { type: 'purchase', amount: 25 }
  if (index === 7)
    return { type: 'manual_adjustment', amount: 5, description: 'Gutschrift nach einer Störung' }
  return inTurn(changes, index)
}

/** Newest first; the last 120 movements, which end at the school's credits. */
const history = samples((school): CreditsMovement[] => {
  // Needs at least one administrator in the school, who then stands as author of each generated
  // movement.
  const author = school.administrators[0]!.fullName
  // Walks from the present into the past. With 40 credits now and a newest purchase of 25, that
  // row shows 40 and the next older one 15; hence the subtraction comes after the row is built.
  let balanceAfter = school.record.credits
  return Array.from({ length: 120 }, (_, index) => {
    const moment = new Date()
    // Negative hours roll over into earlier days. The newest row lies 7 hours back, the next 18,
    // and so on in steps of 11.
    moment.setHours(moment.getHours() - 7 - index * 11)
    // The Swedish locale writes year, month, day and time in an order that sorts as text and has
    // the space at which `display` splits.
    const at = moment.toLocaleString('sv-SE')
    const change = pastChange(school, index)
    const payment =
      change.type === 'purchase'
        ? receive(school, { amount: priceOf(change.amount), creditsAmount: change.amount, createdAt: at })
        : undefined
    // The change is spread last so that its student replaces the two nulls. Ids fall from 120 to
    // 1, giving the newest row the highest.
    const movement = {
      id: 120 - index,
      at,
      author,
      student: null,
      studentId: null,
      balanceAfter,
      payment,
      ...change,
    }
    balanceAfter -= change.amount
    return movement
  })
})

const recordOf = (school: School, { at, payment, balanceAfter, amount, ...movement }: CreditsMovement) => ({
  ...movement,
  amount,
  createdAt: display(at),
  balanceBefore: balanceAfter - amount,
  balanceAfter,
  payment: payment && paymentRecord(school, payment),
})

/**
 * `changeCredits` does not look at the balance, so a caller that spends has to check here first.
 * Credits equal to the price are enough.
 */
export function checkCredits({ record }: School, price: number) {
  if (record.credits < price) throw new Refusal(422, 'Ihre Credits reichen dafür nicht aus.')
}

/** The one way in which the school's credits change. */
export function changeCredits({ school, user }: Pick<Request, 'school' | 'user'>, change: Change) {
  // Fetched before the credits change: if this call is the one that builds the history, its newest
  // balance would otherwise already include the change.
  const all = history(school)
  const credits = (school.record.credits += change.amount)
  const who = { author: user.fullName, student: null, studentId: null }
  const movement = add(all, { at: now(), balanceAfter: credits, ...who, ...change })
  // The newest stands first.
  all.unshift(all.pop()!)
  const channel = `school-private-channel.${school.record.id}`
  broadcast({ school }, channel, 'SchoolCreditsBalanceUpdated', { change: change.amount, credits })
  const notification = { id: `credits-${movement.id}`, type: 'SchoolCreditsHistoryEntryCreated' }
  broadcast({ school }, channel, 'notification', { ...notification, data: recordOf(school, movement) })
}

/** The student that credits were spent on. */
export const asCause = ({ id: studentId, fullName: student }: Student) => ({ studentId, student })

export const hasCreditsHistory = (school: School, { id }: Student) =>
  history(school).some(({ studentId }) => studentId === id)

export const credits = only(['school-administrator'], {
  'POST /school-checkout-session': (request) => {
    const { school, user, body } = request
    // A missing amount becomes 0 and is refused below, together with fractions and negative
    // counts.
    const count = number(body.amount) ?? 0
    if (school.record.isDemoModeEnabled)
      throw new Refusal(422, 'Im Demomodus können keine Credits gekauft werden.')
    if (!Number.isInteger(count) || count < 1)
      refuse({ amount: 'Bitte geben Sie eine ganze Zahl über 0 an.' })
    // Fixed when the checkout opens: 10 credits cost 10 * 5 * 1.19 = 59.50 euros.
    const amount = priceOf(count)
    // `receive` sits inside the callback, so no payment is recorded for a checkout that is left or
    // cancelled.
    const pay = () =>
      changeCredits(
        { school, user },
        { type: 'purchase', amount: count, payment: receive(school, { amount, creditsAmount: count }) },
      )
    return openCheckout(request, { what: `${school.record.name}: ${count} credits`, amount, pay })
  },

  'GET /school/credits-history': ({ school, query }) => {
    const { from = '', to = '9', types, student } = query as Record<string, string | undefined>
    const found = history(school).filter(
      (one) =>
        one.at >= from && one.at <= to && isChosen(types, one.type) && isChosen(student, one.studentId),
    )
    return page(found, query, (one) => recordOf(school, one))
  },
})
