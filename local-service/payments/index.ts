import type { Answers } from '../answers'
import { onboardingPage, paymentAccount } from './account'
import { balance } from './balance'
import { basicAmounts } from './basic-amounts'
import { checkout, checkoutPage } from './checkout'
import { costs } from './costs'
import { credits } from './credits'
import { invoiceAddresses } from './invoice-addresses'
import { invoicing } from './invoices'
import { schoolPayouts } from './payouts'
import { schoolPayments } from './school-payments'
import { paymentSettings } from './settings'
import { studentServices } from './student-services'
import { cardReaderScript, terminal } from './terminal'

/** What comes from the payment provider, which knows no session of the program. */
export const providerPages: Answers = { ...checkoutPage, ...onboardingPage, ...cardReaderScript }

/** All that moves money or tells of it. */
export const payments: Answers[] = [
  invoiceAddresses,
  invoicing,
  studentServices,
  balance,
  basicAmounts,
  checkout,
  costs,
  credits,
  paymentAccount,
  paymentSettings,
  schoolPayments,
  schoolPayouts,
  terminal,
]
