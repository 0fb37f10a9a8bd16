import { parseISO } from 'date-fns'
import { Entity, belongsTo, clientKey, number, text, value } from './core'

const now = () => new Date().toISOString()

/** Long lists are sorted by it at each message that comes. */
const times = new WeakMap<object, number>()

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
    const time = times.get(this) ?? parseISO(this.createdAt).getTime()
    times.set(this, time)
    return time
  }
}
