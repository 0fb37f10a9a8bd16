import type { Paged } from '@/helpers/PaginationState'
import { ApiClient, needsData, requestPath } from './http'

/** Euros, as a number or as a text with a decimal point. */
type Amount = number | string
type Id = number | string

/** Something delivered to a student, or to somebody else, that can be billed. */
export interface Service {
  /** A text for what was entered on an invoice without a student. */
  id: number | string
  /** "yyyy-MM-dd" */
  date: string
  description: string
  costWithoutTax: Amount
  /** Percent. */
  taxRate: Amount
  cost: Amount
  formattedDate?: string
  licenseId?: number | null
  isDeletable?: boolean
  deleted?: boolean
  /** What has become of the appointment since. */
  appointmentMissing?: boolean
  appointmentIsMissed?: boolean
  appointmentIsRefunded?: boolean
  appointmentIsPartlyRefunded?: boolean
  appointmentCost?: Amount | null
  appointmentRefundedAmount?: Amount | null
}

export interface Invoice {
  id: number
  number: string
  date: string
  /** Dates as the service words them. */
  formattedDate: string
  fullFormattedDate: string
  startDate: string
  endDate: string
  paidAt: string | null
  /** None when it went to somebody else. */
  studentId: number | null
  studentName: string | null
  studentNumber: string
  clientName: string
  companyName: string | null
  addressLine1: string
  addressLine2: string
  country: string | null
  email: string | null
  amount: Amount
  isPaid: boolean
  isCanceled: boolean
  isSentToStudent: boolean
  isCreatedAutomatically: boolean
  fileName: string
  services: Service[]
}

export interface InvoiceForm {
  studentId: Id | null
  company: string
  clientName: string
  addressLine1: string
  addressLine2: string
  country: string
  note: string
  email: string
}

export const InvoicesApi = {
  load: (params: Record<string, unknown>) => ApiClient.get<Paged<Invoice>>('/invoices', { params }),
  loadItem: (id: Id) => ApiClient.get<Invoice>(requestPath('invoices', id)),
  /** For services of a student, by their ids. */
  create: (body: InvoiceForm & { services: Service['id'][] }) =>
    ApiClient.post<Invoice>('/invoices', body, needsData),
  createStudentless: (body: InvoiceForm & { services: Service[] }) =>
    ApiClient.post<Invoice>('/studentless-invoices', body, needsData),
  /** The day as "yyyy-MM-dd". */
  markAsPaid: (id: Id, date: string) =>
    ApiClient.patch<Invoice>(requestPath('invoices', id), { isPaid: true, date }, needsData),
  cancel: (id: Id) => ApiClient.delete<Invoice>(requestPath('invoices', id), {}, needsData),
  downloadInvoice: (id: Id) =>
    ApiClient.get<Blob>(requestPath('invoices', id, 'download'), { responseType: 'blob' }),
  sendInvoice: (id: Id) => ApiClient.call<Invoice>(requestPath('invoices', id, 'send'), {}, needsData),
}
