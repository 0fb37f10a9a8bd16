import { Entity, text } from './core'
import { id, optional } from './shared'
import { viewer } from './viewer'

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
    return viewer.isOnline(this.userId)
  }

  get fullName() {
    return `${this.firstName} ${this.lastName}`
  }
}
