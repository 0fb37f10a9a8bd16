/*
 * Stores payments and derives how each is displayed. The status icon, colour and text all pass
 * through `s` and then `known`, so the three agree with each other. Method and wallet icons come
 * from the helpers in `paymentMethods`.
 */
import { t } from '@/locales/I18n'
import { Entity, boolean, hasMany, money, number, text, value } from './core'
import { methodIcon, methodText, walletIcon, type Wallet } from './paymentMethods'
import { key, optional } from './shared'

/**
 * Each key here also completes a `payment_status.` translation key, so a new status needs a text
 * as well.
 */
const statuses = {
  succeeded: { icon: 'mdi-check-all', color: 'green' },
  processing: { icon: 'mdi-check', color: 'amber' },
  refunded: { icon: 'mdi-undo-variant', color: 'warning-darken-2' },
}
type Status = keyof typeof statuses

/** A payment that came in through the payment provider. */
export class Payment extends Entity('payments', {
  id: key(),
  amount: money(),
  created: text(null),
  creditsAmount: optional<number>(),
  status: text('processing'),
  date: text(null),
  time: text(null),
  displayDate: text(null),
  /** The provider's figures. */
  payload: value<{ id?: string; grossAmount?: number; applicationFee?: number; netAmount?: number }>({}),
  paymentMethod: text(null),
  studentName: text(null),
  studentId: number(null),
  refunded: boolean(),
  refundedOn: text(null),
  cardBrand: optional(),
  last4: optional(),
  wallet: optional<Wallet>(),
  charges: hasMany('payment_charges', 'paymentId', { by: 'created', descending: true }),
}) {
  /**
   * The flag outranks the stored status: a "succeeded" payment with `refunded` set gives
   * "refunded".
   */
  get s() {
    return this.refunded ? 'refunded' : this.status
  }

  private get known(): Status {
    // A status without an entry above, such as "failed", is displayed as "processing".
    return this.s in statuses ? (this.s as Status) : 'processing'
  }

  get statusIcon() {
    return statuses[this.known].icon
  }

  get statusColor() {
    return statuses[this.known].color
  }

  get statusText() {
    return t(`payment_status.${this.known}`)
  }

  get method() {
    return methodText(this.paymentMethod)
  }

  get paymentMethodIcon() {
    return methodIcon(this.paymentMethod, this.cardBrand)
  }

  get walletIcon() {
    return walletIcon(this.paymentMethod, this.wallet)
  }
}
