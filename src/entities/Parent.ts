import { Entity, boolean, text } from './core'
import { id, optional } from './shared'

/** A parent who is linked to the signed-in student. */
export class Parent extends Entity('parents', {
  id: id(),
  name: text(),
  avatar: optional(),
  /** The student of age lets this parent see the account. */
  isPermissionGranted: boolean(),
}) {}
