import { Entity, boolean, text } from './core'
import { key, optional } from './shared'

/** A parent who is linked to the signed-in student. */
export class Parent extends Entity('parents', {
  id: key(),
  name: text(),
  avatar: optional(),
  /** The student of age lets this parent see the account. */
  isPermissionGranted: boolean(),
}) {}
