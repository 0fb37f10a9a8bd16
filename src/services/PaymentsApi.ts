import { ApiClient, needsData } from './http'

export const PaymentsApi = {
  /** The page of the payment provider on which this amount can be paid. */
  createCheckoutSession: (body: { amount: number; platform: string; reason?: string }) =>
    ApiClient.call<{ url?: string }>('/checkout-session', body, needsData),
  /** The same for credits of the school, by their number. */
  createSchoolCheckoutSession: (amount: number) =>
    ApiClient.call<{ url?: string }>('/school-checkout-session', { amount }, needsData),
}
