import type { InvoiceAddress, Sent } from '@/entities'
import { ApiClient, requestPath } from './http'

type Id = number | string
type Address = Sent<typeof InvoiceAddress>

/** The answer holds the record, or it is none. */
const made = { isOptional: false }

export const InvoiceAddressesApi = {
  load: () => ApiClient.get<Address[]>('/invoice-addresses'),
  loadItem: (id: Id) => ApiClient.get<Address>(requestPath('invoice-addresses', id)),
  create: (body: object) => ApiClient.post<Address>('/invoice-addresses', body, made),
  update: (id: Id, body: object) =>
    ApiClient.post<Address>(requestPath('invoice-addresses', id), { ...body, _method: 'PUT' }, made),
  destroy: (id: Id) => ApiClient.delete(requestPath('invoice-addresses', id)),
}
