import { ApiClient } from './http'
import type { UserType } from './UserApi'

export interface ParticipantRecord {
  userId: number
  avatar: string | null
  firstName: string
  lastName: string
  type: UserType
}

export const MessengerApi = {
  loadParticipant: (userId: number) => ApiClient.get<ParticipantRecord>(`/messenger/participant/${userId}`),
}
