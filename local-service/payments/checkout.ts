/*
 * Lets someone pay an amount on a locally served page and runs a callback once the payment is
 * made. Opening a checkout stores a session under a random id and returns the page's address; GET
 * on that address shows the form, POST takes the choice made there. Sessions are kept per school,
 * so both requests must come in for the school that opened the session. Whoever opens it supplies
 * `pay`, so the page knows nothing of balances or credits.
 */
import { randomUUID } from 'node:crypto'
import {
  find,
  notFound,
  only,
  records,
  redirect,
  refuse,
  Refusal,
  Reply,
  type Answers,
  type Request,
} from '../answers'
import type { School } from '../school'
import { later } from '../websocket'
import { cents } from './holds'
import { topUp } from './payments'

interface Session {
  what: string
  /** Euros. */
  amount: number
  /**
   * Taken from the opening request and handed back in the redirect, so it survives the detour over
   * the page.
   */
  platform: string
  pay: () => void
  /**
   * Goes from false to true once and is not reset here; it is what keeps `pay` from running twice.
   */
  isPaid: boolean
}

/** The open pages of the payment provider, by the id in their address. */
const sessions = records(() => new Map<string, Session>())

/** Gives the address of a page where the amount can be paid. */
export function openCheckout(request: Request, session: Pick<Session, 'what' | 'amount' | 'pay'>) {
  const id = randomUUID()
  const platform = String(request.body.platform ?? 'web')
  sessions(request.school).set(id, { ...session, platform, isPaid: false })
  return { url: `${request.origin}/local/checkout/${id}` }
}

const named = (school: School, id = '') => sessions(school).get(id) ?? notFound()

const back = (page: string, { platform }: Session) =>
  redirect(`/${page}?platform=${encodeURIComponent(platform)}`)

/**
 * Replaces the four signs by numeric character references, & by number 38, so that a school or
 * student name holding them shows as text instead of becoming part of the page.
 */
const escaped = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`)

/**
 * The form names no action, so the browser posts to the address it was loaded from, which carries
 * the session id.
 */
const page = ({ what, amount }: Session) => `<!doctype html>
<html lang="en">
<meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>Checkout</title>
<style>
  body { margin: 0; min-height: 100vh; display: grid; place-items: center; background: #f4f6f8; font: 16px/1.5 system-ui }
  form { width: min(320px, 80vw); padding: 24px; border-radius: 12px; background: #fff; box-shadow: 0 2px 12px #0002 }
  h1 { margin: 0 0 24px; font-size: 32px }
  button { width: 100%; margin-top: 8px; padding: 12px; border: 0; border-radius: 8px; font: inherit; cursor: pointer }
  button:first-of-type { background: #00435e; color: #fff }
</style>
<form method="post">
  <p>${escaped(what)}</p>
  <h1>${amount.toLocaleString('de-DE', { style: 'currency', currency: 'EUR' })}</h1>
  <button name="choice" value="pay">Pay</button>
  <button name="choice" value="cancel">Cancel</button>
</form>
</html>`

/** Stands for the provider's page, which knows no session of the program. */
export const checkoutPage: Answers = {
  'GET /local/checkout/:id': ({ school, params }) => {
    const session = named(school, params.id)
    return session.isPaid
      ? back('payment-succeeded', session)
      : new Reply(page(session), { 'content-type': 'text/html; charset=utf-8', 'cache-control': 'no-store' })
  },
  'POST /local/checkout/:id': ({ school, params, body }) => {
    const session = named(school, params.id)
    // Cancelling leaves the session open, so the same page can still be paid later. Once it is
    // paid, a late cancel counts as success, because the payment is already under way.
    if (body.choice !== 'pay' && !session.isPaid) return back('payment-failed', session)
    if (!session.isPaid) {
      // Marked before paying: with a delay, a second POST could arrive while the first payment is
      // still waiting and would schedule another one.
      session.isPaid = true
      // The provider tells the service of a payment on its own way, which may take longer than the payer's.
      if (school.paymentDelay) later(session.pay, school.paymentDelay)
      else session.pay()
    }
    return back('payment-succeeded', session)
  },
}

export const checkout = only(['student'], {
  'POST /checkout-session': (request) => {
    const { school, studentId, body } = request
    const student = find(school.students, studentId)
    const { isWithStripePayment, paymentSetupComplete } = school.record
    if (!isWithStripePayment || !paymentSetupComplete || !student.quorvia)
      throw new Refusal(422, 'Ihre Fahrschule nimmt keine Online-Zahlungen an.')
    const amount = cents(Number(body.amount))
    // Written as a negation so that NaN is refused too: "abc" becomes NaN, and both comparisons
    // are false. Rounding comes first, so 0.996 counts as 1 and passes.
    if (!(amount >= 1 && amount <= 10_000))
      refuse({ amount: 'Bitte geben Sie einen Betrag von 1 bis 10.000 € an.' })
    const pay = () => topUp({ school }, student, { amount })
    return openCheckout(request, { what: `${school.record.name}: ${student.fullName}`, amount, pay })
  },
})
