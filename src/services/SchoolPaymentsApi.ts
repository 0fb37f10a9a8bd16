import type { Payment, PaymentCharge, Sent } from '@/entities'
import { ApiClient, requestPath } from './http'

type Id = number | string
export type PaymentRecord = Omit<Sent<typeof Payment>, 'charges'> & { charges?: Sent<typeof PaymentCharge>[] }

/** Money that the office took. */
export interface CashPayment {
  id: number
  /** "yyyy-MM-dd" */
  date: string
  createdAt: string
  studentId: number
  studentName: string
  author: { name: string } | null
  /** Euros. */
  moneyAmount: string
}

export type PaymentType = 'online_payment' | 'cash_payment'

export interface PaymentsQuery extends Record<string, unknown> {
  /** "yyyy-MM-dd HH:mm:ss" */
  startDate?: string
  endDate?: string
  selectedUsers?: number[]
  paymentType: PaymentType
}

/** What the school has received. */
export const SchoolPaymentsApi = {
  load: <Row = PaymentRecord>(params: PaymentsQuery) => ApiClient.get<Row[]>('school/payments', { params }),
  loadItem: (id: Id) => ApiClient.get<PaymentRecord>(requestPath('school', 'payments', id)),
  sameUserPayments: (id: Id) =>
    ApiClient.get<PaymentRecord[]>(requestPath('school', 'payments', id, 'others')),
  uniqueUsers: (params: { paymentType: PaymentType }) =>
    ApiClient.get<{ id: number; name: string }[]>('school/payments/unique-users', { params }),
  downloadReport: (params: PaymentsQuery) =>
    ApiClient.get<Blob>('school/payments/report', { params, responseType: 'blob' }),
  downloadInvoice: (id: Id) =>
    ApiClient.get<Blob>(requestPath('school', 'payments', id, 'invoice'), { responseType: 'blob' }),
}
