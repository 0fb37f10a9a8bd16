import type { Answers } from '../answers'
import { balance } from './balance'
import { basicAmounts } from './basic-amounts'
import { checkout } from './checkout'

import { costs } from './costs'
import { credits } from './credits'
import { schoolPayments } from './school-payments'
import { paymentSettings } from './settings'
import { terminal } from './terminal'

export { checkoutPage } from './checkout'

/** All that moves money or tells of it. */
export const payments: Answers[] = [
  balance,
  basicAmounts,
  checkout,
  costs,
  credits,
  paymentSettings,
  schoolPayments,
  terminal,
]
