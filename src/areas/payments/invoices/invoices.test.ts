/*
 * Checks the sums of an invoice and the warnings on its services. Both parts start from one
 * service whose price agrees with its appointment, and each case overrides just the fields it is
 * about.
 */
import { expect, it, test } from 'vitest'
import type { Service } from '@/services/InvoicesApi'
import { t } from '@/locales/I18n'
import { invoiceTotal, netOf, taxLines } from './amounts'
import { serviceWarning } from './serviceWarning'

const service = (fields: Partial<Service>): Service => ({
  id: 1,
  date: '2026-12-01',
  description: 'Fahrstunde',
  costWithoutTax: '84.03',
  taxRate: 19,
  cost: '100.00',
  appointmentCost: '100.00',
  ...fields,
})

// -50 / 1.19 is -42.0168, rounded to -42.02; a rate of 0 divides by 1 and changes nothing.
test.each([
  [119, 19, 100],
  [119, 7, 111.21],
  [119, 0, 119],
  [-50, 19, -42.02],
  [0, 19, 0],
])('%d € at %d %% are %d € without tax', (gross, rate, net) => expect(netOf(gross, rate)).toBe(net))

it('sums each rate in cents, in the order of the given services', () => {
  // '19.00' and 19 must fall into one group, since rates become numbers before they are grouped.
  // The services at 7 % cancel each other out, and must leave 0 rather than a floating-point
  // remainder.
  const services = [
    service({ taxRate: 7, cost: 0.1, costWithoutTax: 0.09 }),
    service({ taxRate: '19.00', cost: '10.00', costWithoutTax: '8.40' }),
    service({ taxRate: 7, cost: 0.2, costWithoutTax: 0.19 }),
    service({ taxRate: 19, cost: 5, costWithoutTax: 4.2 }),
    service({ taxRate: 7, cost: -0.3, costWithoutTax: -0.28 }),
  ]
  expect(taxLines(services)).toEqual([
    { taxRate: 7, net: 0, tax: 0, gross: 0 },
    { taxRate: 19, net: 12.6, tax: 2.4, gross: 15 },
  ])
  expect(invoiceTotal(services)).toBe(15)
})

// Text and icon are chosen separately: a service that was deleted and missed gets the text of the
// one and the icon of the other.
test.each<[string, Partial<Service>, text: string | undefined, icon?: string]>([
  ['matches its appointment', {}, undefined],
  ['follows from no appointment', { appointmentCost: 0 }, undefined],
  ['was billed less a refund', { cost: 70.1, appointmentRefundedAmount: '29.90' }, undefined],
  ['costs a cent more', { cost: '100.01' }, 'price_mismatch', 'mdi-alert-circle'],
  [
    'was deleted and missed',
    { deleted: true, appointmentIsMissed: true },
    'service_deleted',
    'mdi-call-missed',
  ],
  ['lost its appointment', { appointmentMissing: true }, 'event_deleted', 'mdi-alert-circle'],
  [
    'was missed and refunded',
    { appointmentIsMissed: true, appointmentIsRefunded: true },
    'appointment_is_missed',
    'mdi-call-missed',
  ],
  [
    'was refunded in part, at another price',
    { appointmentIsPartlyRefunded: true, cost: 5 },
    'appointment_is_partly_refunded',
    'mdi-cash-refund',
  ],
])('a service that %s', (_, fields, text, icon) => {
  const warning = serviceWarning(service(fields))
  expect(warning?.icon).toBe(icon)
  // The text is only contained, because a partial refund adds its amounts in brackets.
  if (text) expect(warning?.text).toContain(t(`label.${text}`))
})
