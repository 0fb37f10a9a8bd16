import { settings } from '@/settings'
import { loadScript } from './script'

/** The payment provider's libraries for the browser and for card readers, where the build has a key. */
export async function loadPaymentLibraries(): Promise<boolean> {
  if (!settings.paymentKey) return false
  await Promise.all([
    loadScript('https://js.stripe.com/v3/'),
    loadScript('https://js.stripe.com/terminal/v1/'),
  ])
  return true
}
