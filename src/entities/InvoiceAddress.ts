import { Entity, text } from './core'
import { address, count, fullAddressOf, ids, key, optional } from './shared'

export class InvoiceAddress extends Entity('invoiceAddresses', {
  id: key(),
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
