import { randomUUID } from 'node:crypto'
import { find, form, number, only, records, refuse, Refusal, Reply, text, type Answers } from '../answers'
import { offices } from '../reference-data'
import cardReader from './card-reader.js?raw'
import { cents } from './holds'
import { receive, topUp } from './payments'

interface Intent {
  /** Euros. */
  amount: number
  studentId: number | null
  clientName: string | null
  isCaptured: boolean
}

/** Payments that a card reader was asked for, by their id. */
const intents = records(() => new Map<unknown, Intent>())

/** A small school has one office with a reader. */
const locations = records((school) =>
  offices(school)
    .slice(0, school.size === 'large' ? 2 : 1)
    .map(({ id, name }) => ({ id: `tml_${id}`, name })),
)

const cardPresent = { method: 'card_present', cardBrand: 'mastercard' }

/** Stands for the payment provider's script. */
export const cardReaderScript: Answers = {
  'GET /local/card-reader.js': () => new Reply(cardReader, { 'content-type': 'text/javascript' }),
}

export const terminal = only(['school-administrator'], {
  'GET /school/pos-terminal-locations': ({ school }) => locations(school),
  'POST /terminal/connection-token': () => ({ secret: `pst_${randomUUID()}` }),

  'POST /terminal/payment-intent': ({ school, body }) => {
    const { amount, student, clientName } = form(body, { amount: number, student: number, clientName: text })
    if (!amount || !(cents(amount) > 0)) refuse({ amount: 'Bitte geben Sie einen Betrag über 0 an.' })
    if (!student && !clientName) refuse({ clientName: 'Bitte geben Sie an, für wen die Zahlung ist.' })
    if (student && !find(school.students, student).quorvia)
      refuse({ student: 'Dieser Fahrschüler hat kein Guthaben.' })
    const id = `pi_${randomUUID()}`
    intents(school).set(id, { amount: cents(amount), studentId: student, clientName, isCaptured: false })
    // Readers know a payment by the part of the secret before "_secret_".
    return { client_secret: `${id}_secret_${randomUUID()}` }
  },

  'POST /terminal/capture-payment-intent': ({ school, user, body }) => {
    const intent = intents(school).get(body.payment_intent_id)
    if (!intent) throw new Refusal(422, 'Diese Zahlung ist nicht bekannt.')
    // Asked again after a lost answer, it is booked once all the same.
    if (intent.isCaptured) return
    intent.isCaptured = true
    const { amount, studentId, clientName } = intent
    if (studentId) topUp({ school, user }, find(school.students, studentId), { amount, ...cardPresent })
    else receive(school, { amount, clientName, ...cardPresent })
  },
})
