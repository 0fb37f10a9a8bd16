import type { Payout, Sent, Transaction } from '@/entities'
import { ApiClient, requestPath } from './http'
import type { PaymentRecord } from './SchoolPaymentsApi'

export interface PayoutDetails {
  payout: Sent<typeof Payout>
  payments: PaymentRecord[]
  transactions: Sent<typeof Transaction>[]
}

/** What the payment provider has sent on to the school's bank. */
export const SchoolPayoutsApi = {
  load: () => ApiClient.get<Sent<typeof Payout>[]>('school/payouts'),
  loadItem: (id: string) => ApiClient.get<PayoutDetails>(requestPath('school', 'payouts', id)),
  downloadReport: (id: string) =>
    ApiClient.get<Blob>(requestPath('school', 'payouts', id, 'report'), { responseType: 'blob' }),
}
