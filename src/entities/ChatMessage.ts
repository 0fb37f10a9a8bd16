import { dateTimeOf } from '@/helpers/days'
import { Entity, belongsTo, clientKey, number, text, value } from './core'

/** As the service writes it: both are sorted as texts. */
const now = () => dateTimeOf(new Date())

export class ChatMessage extends Entity('chatMessages', {
  /** Made here: a message is on screen before the service has it. */
  id: clientKey(),
  userId: number(null),
  roomId: text(null),
  room: belongsTo('chatRooms', 'roomId'),
  message: text(),
  /** "loading", "arrived", "seen" or "error" */
  state: text('loading'),
  createdAt: value<string>(now),
  updatedAt: value<string>(now),
}) {}
