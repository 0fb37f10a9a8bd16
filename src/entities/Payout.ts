/*
 * Stores payouts and derives icon, colour and text from one status entry. The three getters read
 * it through `shown`, so they cannot disagree.
 */
import { t } from '@/locales/I18n'
import { Entity, money, text, value } from './core'

const unknown = { icon: 'mdi-progress-question', color: 'grey', text: 'unknown' }
/**
 * `text` is the last part of a `payout_status.` translation key, not the text that the user reads.
 */
const statuses: Record<string, typeof unknown | undefined> = {
  paid: { icon: 'mdi-check', color: 'green', text: 'paid' },
  pending: { icon: 'mdi-clock', color: 'grey', text: 'pending' },
  failed: { icon: 'mdi-bank-remove', color: 'red', text: 'failed' },
  canceled: { icon: 'mdi-cancel', color: 'amber', text: 'canceled' },
  in_transit: { icon: 'mdi-bank-transfer-in', color: 'blue', text: 'in_transit' },
}

/** Money on its way from the payment provider to the school's bank. */
export class Payout extends Entity('payouts', {
  id: text(null),
  amount: money(),
  destination: text(null),
  created: text(null),
  createdDisplayDate: text(null),
  arrived: text(null),
  arrivedDisplayDate: text(null),
  status: text(null),
  /** By the provider's schedule. */
  automatic: value<boolean | null>(null),
}) {
  private get shown() {
    // A null status is looked up as an empty string, finds no entry and so gives `unknown`, as
    // does a status that is not listed.
    return statuses[this.status ?? ''] ?? unknown
  }

  get statusColor() {
    return this.shown.color
  }

  get statusIcon() {
    return this.shown.icon
  }

  get statusText() {
    return t(`payout_status.${this.shown.text}`)
  }
}
