import { Entity, text, value } from './core'
import { id, optional } from './shared'
import { viewer, type UserType } from './viewer'

/** Someone to write to. */
export class ChatParticipant extends Entity(
  'chatParticipants',
  {
    userId: id(),
    avatar: optional(),
    firstName: text(),
    lastName: text(),
    type: value<UserType>('school-administrator'),
  },
  { key: 'userId' },
) {
  get online() {
    return viewer.isOnline(this.userId)
  }

  get fullName() {
    return `${this.firstName} ${this.lastName}`
  }
}
