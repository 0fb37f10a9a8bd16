/*
 * Stores named meeting places and builds one address from the shared address fields.
 */
import { Entity, text } from './core'
import { address, fullAddressOf, id } from './shared'

export class MeetingPlace extends Entity('meeting-places', { id: id(), name: text(), ...address }) {
  get address() {
    return fullAddressOf(this)
  }
}
