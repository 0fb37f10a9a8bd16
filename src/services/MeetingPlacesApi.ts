import type { MeetingPlace, Sent } from '@/entities'
import { ApiClient, requestPath } from './http'

type Address = Sent<typeof MeetingPlace>

/** The answer holds the record, or it is none. */
const made = { isOptional: false }

export const MeetingPlacesApi = {
  load: () => ApiClient.get<Address[]>('/meeting-places'),
  loadItem: (id: number) => ApiClient.get<Address>(requestPath('meeting-places', id)),
  create: (body: object) => ApiClient.post<Address>('/meeting-places', body, made),
  update: (id: number, body: object) => ApiClient.put<Address>(requestPath('meeting-places', id), body, made),
  destroy: (id: number) => ApiClient.delete(requestPath('meeting-places', id)),
}
