import type { Office, Sent } from '@/entities'
import { ApiClient, needsData, requestPath } from './http'

type Address = Sent<typeof Office> & { id: number; name: string }

export const OfficesApi = {
  load: () => ApiClient.get<Address[]>('/offices'),
  loadItem: (id: number) => ApiClient.get<Address>(requestPath('offices', id)),
  create: (body: object) => ApiClient.post<Address>('/offices', body, needsData),
  update: (id: number, body: object) => ApiClient.put<Address>(requestPath('offices', id), body, needsData),
  destroy: (id: number) => ApiClient.delete(requestPath('offices', id)),
}
