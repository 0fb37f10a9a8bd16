import { Entity, text } from './core'
import { address, count, fullAddressOf, id, ids } from './shared'

export class Office extends Entity('offices', {
  id: id(),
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
