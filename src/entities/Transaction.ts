import { Entity, boolean, money, text, value } from './core'
import { key } from './shared'

/** One of the provider's transactions in a payout. */
export class Transaction extends Entity('transactions', {
  id: key(),
  amount: money(),
  fee: money(),
  payment: value<object>({}),
  user: text(),
  client_name: text(),
  paymentIntent: text(),
  licenses: text(),
  type: text(),
  refunded: boolean(),
  created: text(),
}) {
  /** Missing names come as null and, from older records, as the word "null". */
  get clientName() {
    return [this.client_name, this.user].find((name) => name && name !== 'null') ?? 'Keine Informationen'
  }
}
