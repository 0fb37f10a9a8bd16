import { Entity, boolean, money, text } from './core'
import { key, optional } from './shared'

/** A student whose account a parent has linked. */
export class Child extends Entity('children', {
  id: key(),
  name: text(),
  avatar: optional(),
  school: text(),
  balance: money(),
  /** Books and pays online, so the balance is of interest. */
  isQuorvia: boolean(),
  is18yo: boolean(),
  isPermissionGranted: boolean(),
  privacyPolicyAccepted: boolean(),
}) {
  /** Whoever is of age decides which parents may see the account. */
  get canBeChosen() {
    return this.privacyPolicyAccepted && (this.isPermissionGranted || !this.is18yo)
  }
}
