import { Entity, text } from './core'
import { address, count, fullAddressOf, id, ids, optional } from './shared'

export class InvoiceAddress extends Entity('invoiceAddresses', {
  id: id(),
  name: text(),
  clientFirstName: text(),
  clientLastName: text(),
  ...address,
  country: optional(),
  nrOfActiveStudents: count(),
  studentsIds: ids(),
}) {
  get address() {
    return fullAddressOf(this)
  }
}
