import type { MeetingPlace, Sent } from '@/entities'
import { ApiClient, needsData, requestPath } from './http'

type Address = Sent<typeof MeetingPlace>

export const MeetingPlacesApi = {
  load: () => ApiClient.get<Address[]>('/meeting-places'),
  loadItem: (id: number) => ApiClient.get<Address>(requestPath('meeting-places', id)),
  create: (body: object) => ApiClient.post<Address>('/meeting-places', body, needsData),
  update: (id: number, body: object) =>
    ApiClient.put<Address>(requestPath('meeting-places', id), body, needsData),
  destroy: (id: number) => ApiClient.delete(requestPath('meeting-places', id)),
}
