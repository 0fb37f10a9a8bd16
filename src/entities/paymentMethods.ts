/*
 * Turns the codes of a payment into what is shown: a translated name, the picture of its method or
 * card brand, and that of its wallet. The lookup tables translate codes into file names, which
 * `picture` turns into addresses.
 */
import { t } from '@/locales/I18n'

const pictures = import.meta.glob<string>('@/assets/payment-methods/*.svg', {
  eager: true,
  import: 'default',
  query: '?url',
})
/**
 * Vite resolves the `@` of the pattern, so the keys begin with /src. A name without a file gives
 * an empty text.
 */
const picture = (name: string) => pictures[`/src/assets/payment-methods/${name}.svg`] ?? ''

const brands = ['visa', 'mastercard', 'amex', 'unionpay']
const transfers: Record<string, string> = { sofort: 'sofort', sepa_debit: 'sepa', giropay: 'giropay' }
const wallets: Record<string, string> = { apple_pay: 'apple-pay', google_pay: 'google-pay', link: 'link' }
/**
 * A transfer added above is thereby accepted by `methodText` too, and needs a translation under
 * its code.
 */
const methods = ['card', 'card_present', ...Object.keys(transfers)]

export type Wallet = { type: string } | null | undefined

export function methodText(method: string | null): string {
  return method && methods.includes(method) ? t(`payment_methods.${method}`) : '?'
}

export function methodIcon(method: string | null, brand: string | null | undefined): string {
  // A card of an unlisted brand gets no picture, while another unlisted method, null included,
  // gets the one named unknown.
  if (method === 'card' || method === 'card_present')
    return brand && brands.includes(brand) ? picture(brand) : ''
  return picture(transfers[method ?? ''] ?? 'unknown')
}

export function walletIcon(method: string | null, wallet: Wallet): string {
  // A card that was present wins over whatever wallet is given; otherwise apple_pay, for example,
  // leads to apple-pay.svg.
  return method === 'card_present' ? picture('card-present') : picture(wallets[wallet?.type ?? ''] ?? '')
}
