/*
 * Changes the school's invoicing and bonus switches directly on its record.
 */
import { flag, only, refuse } from '../answers'

/** The school's switches for invoices and for the bonus on large payments. */
export const paymentSettings = only(['school-administrator'], {
  'PATCH /school/settings/invoicing': ({ school: { record }, body }) => {
    const { invoicingStatus, invoicingAutomationStatus, invoiceAutomationSchedule: schedule } = body
    // Checked before the first assignment, so a refused schedule leaves the other switches
    // untouched as well. The text "2" passes and is stored as the number 2.
    if (schedule !== undefined && ![1, 2].includes(Number(schedule)))
      refuse({ invoiceAutomationSchedule: 'Bitte wählen Sie einen Zeitplan.' })
    // Fields that were not sent keep their value.
    if (invoicingStatus !== undefined) record.isInvoicingEnabled = flag(invoicingStatus)
    if (invoicingAutomationStatus !== undefined)
      record.isInvoicesAutomationEnabled = flag(invoicingAutomationStatus)
    if (schedule !== undefined) record.invoiceAutomationSchedule = Number(schedule)
  },
  'PATCH /school/settings/payment-bonus': ({ school, body }) => {
    school.record.isPaymentBonusEnabled = flag(body.status)
  },
})
