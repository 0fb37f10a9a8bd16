import { ApiClient, needsData, requestPath } from './http'

/** A question to the support team, as the list shows it. */
export interface TicketRow {
  id: number
  topic: string
  /** "issue" or "suggestion" */
  type: string
  /** "new", "awaiting_response", "awaiting_reply" or "closed" */
  status: string
  /** Names of a colour and an icon. */
  color: string
  icon: string
  updated: string
  latestMessage: { text: string } | null
}

export interface TicketMessageRecord {
  id: number
  /** The support team responds, the school replies. */
  type: 'response' | 'reply'
  author: string
  createdDiffForHumans: string
  created: string
  /** HTML. */
  text: string
  attachments: { id: number; name: string; url: string }[]
}

export interface TicketRecord extends TicketRow {
  acceptsReply: boolean
  messages: TicketMessageRecord[]
}

export const TicketsApi = {
  load: () => ApiClient.get<TicketRow[]>('/tickets'),
  getTicket: (id: string) => ApiClient.get<TicketRecord>(`/tickets/${requestPath(id)}`),
  create: (form: FormData) => ApiClient.post<TicketRow>('/tickets', form, needsData),
  reply: ({ ticket, data }: { ticket: number; data: FormData }) =>
    ApiClient.post<TicketRecord>(`/tickets/${ticket}/reply`, data, needsData),
  close: (id: number) => ApiClient.patch<TicketRecord>(`/tickets/${id}/close`, {}, needsData),
  getTypes: () => ApiClient.get<string[]>('/tickets/types'),
}
