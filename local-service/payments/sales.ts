/*
 * Puts a one-time product on a student's bill for one licence, books its price on the balance
 * where there is one, and broadcasts the sale.
 */
import { Refusal } from '../answers'
import { now } from '../dates'
import type { Student } from '../people'
import { broadcast } from '../websocket'
import { billed, partOf, type ProductKey } from './billing'
import { book, type Cause } from './ledger'
import { saleAction, type Movement } from './movements'

interface Sale {
  licenseId: number
  key: ProductKey
  /** Euros. */
  amount: number
  note?: string | null
}

/** Bills a one-time product. It is paid from the balance, or by an invoice where there is none. */
export function sell(cause: Cause, student: Student, { licenseId, key, amount, note = null }: Sale) {
  const { school } = cause
  const own = billed(school, student.id, licenseId)
  // Refused before anything is written, so a second attempt changes neither bill nor balance.
  if (own[partOf(key)]) throw new Refusal(422, 'Dieses Produkt wurde für diese Klasse schon berechnet.')
  own[partOf(key)] = { key, amount, billedAt: now() }
  let movement: Movement | undefined
  // Without quorvia or with an amount of zero nothing is booked, and the caller gets undefined.
  if (student.quorvia && amount)
    movement = book(cause, student, { action: saleAction(key), moneyAmount: -amount, licenseId, note })
  broadcast({ school }, `student.${student.id}`, 'OneTimeProductBought', { licenseId, key })
  return movement
}
