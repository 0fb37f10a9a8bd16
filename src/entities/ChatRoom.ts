import { parseISO } from 'date-fns'
import { PaginationState } from '@/helpers/PaginationState'
import { ChatMessage } from './ChatMessage'
import { ChatParticipant } from './ChatParticipant'
import { Entity, clientKey, hasMany, text } from './core'
import { count, id, ids, optional } from './shared'
import { viewer, type UserType } from './viewer'

/** The other person of a conversation. */
export interface Partner {
  userId: number
  type: UserType
  firstName: string
  lastName: string
  avatar: string | null
}

/** A conversation, with one person or with the school. */
export class ChatRoom extends Entity(
  'chatRooms',
  {
    id: clientKey(),
    title: optional(),
    type: text('one-to-one'),
    /** Set for a conversation with the school. */
    schoolId: id(),
    unSeenMessagesCount: count(),
    conversationPartner: optional<Partner>(),
    /** User ids. */
    participantsIds: ids(),
    lastMessageId: optional(),
    /** Null while the room exists on this device only. */
    createdAt: optional(),
    messages: hasMany('chatMessages', 'roomId'),
  },
  { state: () => ({ pagination: new PaginationState({ perPage: 50 }) }), relations: [] },
) {
  /** To everyone but its administrators, the school is one party. */
  private get isWithSchool() {
    return this.schoolId !== null && viewer.type !== 'school-administrator'
  }

  get lastMessage() {
    return ChatMessage.find(this.lastMessageId)
  }

  /** When something last happened in it, in milliseconds. */
  get time() {
    return this.lastMessage?.time ?? (this.createdAt ? parseISO(this.createdAt).getTime() : 0)
  }

  get image() {
    return this.isWithSchool ? viewer.school.avatar : this.conversationPartner?.avatar
  }

  get fullTitle() {
    if (this.title) return this.title
    if (this.isWithSchool) return viewer.school.name
    const { firstName, lastName } = this.conversationPartner ?? {}
    return [firstName, lastName].filter(Boolean).join(' ')
  }

  get online() {
    if (this.isWithSchool)
      return ChatParticipant.query()
        .where('type', 'school-administrator')
        .get()
        .some((participant) => participant.online)
    return viewer.isOnline(this.conversationPartner?.userId)
  }
}
