import { ApiClient, needsData } from './http'

/** The school's account as the payment provider describes it. */
export interface PaymentAccount {
  /** None while the school has no account. */
  id: string | null
  payouts_enabled: boolean
  requirements: { errors: { requirement: string }[]; past_due: string[] }
  external_accounts: { data: { id: string; bank_name: string; country: string }[] }
  business_profile: { name: string | null; url: string | null }
  company?: {
    address: Partial<Record<'line1' | 'line2' | 'postal_code' | 'city' | 'country', string | null>>
  }
  settings: {
    payouts: { schedule: { interval: string; weekly_anchor?: string; delay_days: number } }
  }
}

export const PaymentAccountApi = {
  load: () => ApiClient.get<PaymentAccount>('stripe/account-info'),
  /** The provider's page on which the school says who it is. */
  onboard: () => ApiClient.call<{ url?: string }>('stripe/onboard', {}, needsData),
  connectBankAccount: (body: { country: string; currency: string; iban: string }) =>
    ApiClient.post('stripe/create-external-account', body),
}
