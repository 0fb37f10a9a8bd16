/*
 * Stores offices with their counts and member ids, and builds one address from the shared address
 * fields.
 */
import { Entity, text } from './core'
import { address, count, fullAddressOf, ids, key } from './shared'

export class Office extends Entity('offices', {
  id: key(),
  name: text(),
  ...address,
  nrOfActiveStudents: count(),
  nrOfActiveTeachers: count(),
  studentsIds: ids(),
  teachersIds: ids(),
}) {
  get address() {
    return fullAddressOf(this)
  }
}
