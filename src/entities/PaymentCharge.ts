/*
 * Stores charges and derives their display. The refunded flag and the status choose icon and
 * colour, while the outcome fields become translated texts. The `pm` getters read one nested
 * details object, whose place in `paymentMethod` depends on the payment type.
 */
import { t } from '@/locales/I18n'
import { Entity, belongsTo, boolean, money, text } from './core'
import { methodIcon, walletIcon, type Wallet } from './paymentMethods'
import { id, key, optional } from './shared'

interface MethodDetails {
  country?: string
  brand?: string
  last4?: string
  iban_last4?: string
  wallet?: Wallet
}

const statuses: Record<string, { icon: string; color: string } | undefined> = {
  succeeded: { icon: 'mdi-check-all', color: 'green' },
  pending: { icon: 'mdi-clock-alert', color: 'amber' },
  failed: { icon: 'mdi-close', color: 'red' },
}

/** One attempt of the card processor to take a payment. */
export class PaymentCharge extends Entity('payment_charges', {
  id: key(),
  paymentId: id(),
  payment: belongsTo('payments', 'paymentId'),
  stripeChargeId: optional(),
  status: text(),
  amount: money(),
  failureCode: optional(),
  failureMessage: optional(),
  outcome: optional<{ reason?: string }>(),
  outcomeType: optional(),
  paymentMethodType: optional(),
  /** The details stand under the name of the type. */
  paymentMethod: optional<{ type: string } & Record<string, unknown>>(),
  created: text(),
  refunded: boolean(),
}) {
  get statusIcon() {
    // A refund hides the status of the charge. Otherwise a status missing from the table gets the
    // help icon, and grey in `statusColor`.
    return this.refunded ? 'mdi-undo-variant' : (statuses[this.status]?.icon ?? 'mdi-help')
  }

  get statusColor() {
    return this.refunded ? 'warning-darken-2' : (statuses[this.status]?.color ?? 'grey')
  }

  get outcomeLocalized() {
    return this.outcomeType ? t(`payment_outcome.${this.outcomeType}`) : ''
  }

  get outcomeReason() {
    return this.outcome?.reason ? t(`payment_outcome_reason.${this.outcome.reason}`) : ''
  }

  get pm() {
    // The type is used as a property name: `{ type: 'card', card: { last4: '1234' } }` gives the
    // `card` object. The cast checks nothing at run time, so readers must treat each field as
    // possibly absent.
    return this.paymentMethod?.[this.paymentMethod.type] as MethodDetails | undefined
  }

  get pmCountry() {
    return this.pm?.country
  }

  get pmCardBrand() {
    return this.pm?.brand
  }

  get pmLast4() {
    // Details without `last4` may carry the last digits of an IBAN instead.
    return this.pm?.last4 ?? this.pm?.iban_last4
  }

  get pmIcon() {
    return methodIcon(this.paymentMethodType, this.pmCardBrand)
  }

  get pmWalletIcon() {
    return walletIcon(this.paymentMethodType, this.pm?.wallet)
  }
}
