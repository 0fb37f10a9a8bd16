import { Entity, number, text } from './core'
import { key } from './shared'

/** Another school's place and numbers; the signed-in user's own is the store `school`. */
export class School extends Entity('schools', {
  id: key(),
  name: text(),
  lat: number(''),
  long: number(''),
  mobile: text(),
  fax: text(),
}) {}
