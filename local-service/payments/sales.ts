import type { Student } from '../people'
import { broadcast } from '../websocket'
import { billings, type ProductKey } from './billing'
import { book, type Cause } from './ledger'
import type { Movement } from './movements'

interface Sale {
  licenseId: number
  key: ProductKey
  /** Euros. */
  amount: number
  note?: string | null
}

export const saleAction = (key: ProductKey) =>
  key === 'learning_material' ? 'learning_material_bought' : 'basic_amount_bought'

/** Bills a one-time product. It is paid from the balance, or by an invoice where there is none. */
export function sell(cause: Cause, student: Student, { licenseId, key, amount, note = null }: Sale) {
  const billedAt = new Date().toLocaleString('sv-SE')
  billings(cause.school).push({ studentId: student.id, licenseId, key, amount, billedAt })
  let movement: Movement | undefined
  if (student.quorvia)
    movement = book(cause, student, { action: saleAction(key), moneyAmount: -amount, licenseId, note })
  broadcast({ school: cause.school }, `student.${student.id}`, 'OneTimeProductBought', { licenseId, key })
  return movement
}
