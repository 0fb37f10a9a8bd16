/*
 * Compares a billed service with its appointment and describes the first difference that counts.
 * Icon and text come from two separate chains of conditions, and the text alone decides whether
 * there is a warning.
 */
import { missedIcon } from '@/entities/missedLessons'
import { cents, currency } from '@/helpers/money'
import { t } from '@/locales/I18n'
import type { Service } from '@/services/InvoicesApi'

const alert = { icon: 'mdi-alert-circle', color: 'error' }
const refund = missedIcon('MISSED_REFUNDED')!

/** A service is billed at what its appointment costs, less what was given back. */
function hasOtherPrice({ cost, appointmentCost, appointmentRefundedAmount }: Service) {
  // A price of 0, or none, leaves nothing to compare with, so it is no mismatch.
  const price = Number(appointmentCost ?? 0)
  // Compared in cents, so that floating-point remainders do not count: 100.00 less 29.90 matches a
  // cost of 70.1.
  return price !== 0 && cents(Number(cost)) !== cents(price - Number(appointmentRefundedAmount ?? 0))
}

/** Why a billed service no longer matches its appointment; nothing when it does. */
export function serviceWarning(service: Service): { icon: string; color?: string; text: string } | undefined {
  const { appointmentIsMissed, appointmentIsRefunded, appointmentIsPartlyRefunded } = service
  const sign = appointmentIsMissed
    ? { icon: missedIcon('MISSED')! }
    : appointmentIsRefunded
      ? { icon: refund, color: 'error' }
      : appointmentIsPartlyRefunded
        ? { icon: refund }
        : alert
  const amounts = [service.appointmentRefundedAmount, service.appointmentCost].map(currency).join('/')
  // The order is the precedence: a price is compared only when nothing else explains the
  // difference.
  const text = service.deleted
    ? t('label.service_deleted')
    : service.appointmentMissing
      ? t('label.event_deleted')
      : appointmentIsMissed
        ? t('label.appointment_is_missed')
        : appointmentIsPartlyRefunded
          ? `${t('label.appointment_is_partly_refunded')} (${amounts})`
          : appointmentIsRefunded
            ? t('label.appointment_is_refunded')
            : hasOtherPrice(service) && t('label.price_mismatch')
  // With equal prices the chain ends in false, which becomes undefined here.
  return text ? { ...sign, text } : undefined
}
