/*
 * Stores the entries of a student's balance history and derives their display. The `action` text
 * drives everything but the dates and the amount: it selects icon and colour in one table, and in
 * two linked tables the group and then the filter.
 */
import { dateFormat } from '@/helpers/texts'
import { Entity, belongsTo, money, text } from './core'
import { id, key, optional, startedAt } from './shared'

/**
 * `event_updated` has no colour here because the sign of its amount decides it in `color`.
 */
const actions: Record<string, { icon: string; color?: string } | undefined> = {
  event_created: { icon: 'mdi-calendar-plus', color: 'red' },
  event_deleted: { icon: 'mdi-calendar-minus', color: 'green' },
  event_updated: { icon: 'mdi-calendar-refresh' },
  event_restored: { icon: 'mdi-restore', color: 'amber' },
  funds_added: { icon: 'mdi-cash-plus', color: 'green' },
  joker_refunded: { icon: 'mdi-cash-refund', color: 'green' },
  special_product_bought: { icon: 'mdi-book-plus', color: 'red' },
  manual_funded: { icon: 'mdi-cash-plus', color: 'green' },
  manual_withdrawn: { icon: 'mdi-cash-minus', color: 'red' },
  refund: { icon: 'mdi-cash-refund', color: 'green' },
  simulator_cancelled: { icon: 'mdi-calendar-minus', color: 'green' },
  theory_cancelled: { icon: 'mdi-calendar-minus', color: 'green' },
  payment_refunded: { icon: 'mdi-cash-refund', color: 'red' },
  learning_material_bought: { icon: 'mdi-book-open-page-variant-outline', color: 'red' },
  basic_amount_bought: { icon: 'mdi-cash-register', color: 'red' },
}

/**
 * The `historyTypes` table is typed by these keys, so a new group does not compile until it has a
 * filter there. An action should stand in one group only, since the lookup stops at the first
 * match.
 */
const historyGroups = {
  events: ['event_created', 'event_deleted', 'event_updated', 'theory_cancelled', 'simulator_cancelled'],
  funds: ['manual_funded', 'manual_withdrawn'],
  stripe_income: ['funds_added'],
  basicAmount: ['basic_amount_bought'],
  specialProduct: ['special_product_bought', 'service_created', 'service_deleted'],
  learningMaterials: ['learning_material_bought'],
}

/** The filter of the balance history that finds each group. */
const historyTypes: Record<keyof typeof historyGroups, string> = {
  events: 'by_events',
  funds: 'by_manual_funds',
  stripe_income: 'by_online_payment',
  basicAmount: 'by_basic_amount',
  specialProduct: 'by_special_products',
  learningMaterials: 'by_learning_materials',
}

/** One movement of a student's balance. */
export class StudentHistoryEntry extends Entity(
  'studentHistory',
  {
    id: key(),
    author: optional<{ name: string; avatar: string | null }>(),
    createdAt: text(startedAt),
    eventId: id(),
    action: text(),
    /** Positive in, negative out. */
    moneyAmount: money(null),
    balanceAfter: money(null),
    note: optional(),
    productId: id(),
    licenseId: id(),
    license: belongsTo('licenses', 'licenseId'),
  },
  { relations: [] },
) {
  static readonly historyGroups = historyGroups

  get date() {
    return dateFormat(this.createdAt, 'yyyy-MM-dd')
  }

  get time() {
    return dateFormat(this.createdAt, 'HH:mm')
  }

  get formattedDate() {
    return dateFormat(this.createdAt, 'dd.MM.yyyy')
  }

  get formattedAmount() {
    return this.moneyAmount
  }

  get icon() {
    // Actions without an entry get the exclamation mark, and amber in `color`. This applies to
    // `service_created`, which is grouped above but has no icon of its own.
    return actions[this.action]?.icon ?? 'mdi-exclamation-thick'
  }

  get color() {
    // A changed event can move the balance either way: 12.5 gives green and -12.5 red. Null counts
    // as 0 and gives red, like an amount of 0.
    if (this.action === 'event_updated') return Number(this.moneyAmount) > 0 ? 'green' : 'red'
    return actions[this.action]?.color ?? 'amber'
  }

  get historyType() {
    const groups = Object.keys(historyGroups) as (keyof typeof historyGroups)[]
    // "theory_cancelled" is found in `events` and gives "by_events". An action outside the groups,
    // such as "joker_refunded", gives an empty string.
    const group = groups.find((name) => historyGroups[name].includes(this.action))
    return group ? historyTypes[group] : ''
  }
}
