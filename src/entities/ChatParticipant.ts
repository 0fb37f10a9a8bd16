import { useMessengerStore } from '@/stores/messenger'
import { Entity, text } from './core'
import { id, optional } from './shared'

/** Someone to write to. */
export class ChatParticipant extends Entity(
  'chatParticipants',
  {
    userId: id(),
    avatar: optional(),
    firstName: text(),
    lastName: text(),
    type: text('school-administrator'),
  },
  { key: 'userId', state: () => ({ loading: false, searchText: '' }) },
) {
  get online() {
    return useMessengerStore().onlineParticipantsIds.has(this.userId ?? NaN)
  }

  get fullName() {
    return `${this.firstName} ${this.lastName}`
  }
}
