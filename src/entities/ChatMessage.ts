import { parseISO } from 'date-fns'
import { Entity, belongsTo, clientKey, number, text, value } from './core'

const now = () => new Date().toISOString()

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
}) {
  /** Milliseconds: the service and this device write their times in different forms. */
  get time() {
    return parseISO(this.createdAt).getTime()
  }
}
