import type { Partner } from '@/entities/ChatRoom'
import type { Paged } from '@/helpers/PaginationState'
import { ApiClient, needsData, requestPath } from './http'
import type { UserType } from './UserApi'

interface ParticipantRecord {
  userId: number
  avatar: string | null
  firstName: string
  lastName: string
  type: UserType
}

export interface MessageRecord {
  id: string
  roomId: string
  userId: number
  message: string
  state?: string
  createdAt: string
}

/** A conversation as one of its people sees it. */
export interface RoomRecord {
  id: string
  schoolId: number | null
  participantsIds: number[]
  conversationPartner?: Partner | null
  unSeenMessagesCount?: number
  lastMessageId?: string | null
  lastMessage?: MessageRecord | null
  createdAt: string
}

export type RoomFilters = {
  unseenMessages?: true
  userType?: 'teacher' | 'student'
}

type Page = {
  pagination: true
  perPage?: number
  page: number
}

export const MessengerApi = {
  loadRooms: (params: Page & RoomFilters) => ApiClient.get<Paged<RoomRecord>>('/messenger/rooms', { params }),
  /** The rooms with one person, or with the school when none is named. */
  loadRoomsWith: (participantsIds: number[]) =>
    ApiClient.get<RoomRecord[] | Paged<RoomRecord>>('/messenger/rooms', { params: { participantsIds } }),
  loadRoom: (roomId: string) => ApiClient.get<RoomRecord>(`/messenger/rooms/${requestPath(roomId)}`),
  loadParticipants: (params: Page & { searchText?: string }) =>
    ApiClient.get<Paged<ParticipantRecord>>('/messenger/participants', { params }),
  loadParticipant: (userId: number) => ApiClient.get<ParticipantRecord>(`/messenger/participant/${userId}`),
  /** Whoever loads the first page has seen the messages of the room. */
  loadMessages: ({ roomId, ...params }: { roomId: string; page: number }) =>
    ApiClient.get<Paged<MessageRecord>>(`/messenger/rooms/${requestPath(roomId)}/messages`, { params }),
  /** Makes a room under the id that this device has given it. Without a participant it is one with the school. */
  openRoom: (room: { id: string; participantId?: number }) =>
    ApiClient.call<RoomRecord>('/messenger/rooms/dialog', room, needsData),
  sendMessage: ({ id, roomId, message, createdAt }: Omit<MessageRecord, 'userId'>) =>
    ApiClient.call<MessageRecord>(
      `/messenger/rooms/${requestPath(roomId)}/messages/store`,
      { id, message, createdAt },
      needsData,
    ),
}
