import type { Office, Sent } from '@/entities'
import { ApiClient, requestPath } from './http'

type Address = Sent<typeof Office> & { id: number; name: string }

/** The answer holds the record, or it is none. */
const made = { isOptional: false }

export const OfficesApi = {
  load: () => ApiClient.get<Address[]>('/offices'),
  loadItem: (id: number) => ApiClient.get<Address>(requestPath('offices', id)),
  create: (body: object) => ApiClient.post<Address>('/offices', body, made),
  update: (id: number, body: object) => ApiClient.put<Address>(requestPath('offices', id), body, made),
  destroy: (id: number) => ApiClient.delete(requestPath('offices', id)),
}
