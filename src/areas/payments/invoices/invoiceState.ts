import { t } from '@/locales/I18n'
import type { Invoice } from '@/services/InvoicesApi'

const states = {
  canceled: { icon: 'mdi-close', color: 'grey-darken-1', text: 'label.canceled' },
  paid: { icon: 'mdi-cash-check', color: 'success', text: 'label.paid' },
  open: { icon: 'mdi-cash-remove', color: 'error', text: 'label.open' },
}

/** How far an invoice is. One that was cancelled after it was paid counts as cancelled. */
export function invoiceState({ isCanceled, isPaid }: Pick<Invoice, 'isCanceled' | 'isPaid'>) {
  const { text, ...look } = states[isCanceled ? 'canceled' : isPaid ? 'paid' : 'open']
  return { ...look, text: t(text) }
}
