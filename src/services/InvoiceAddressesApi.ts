import type { InvoiceAddress, Sent } from '@/entities'
import { ApiClient, needsData, requestPath } from './http'

type Id = number | string
type Address = Sent<typeof InvoiceAddress>

export const InvoiceAddressesApi = {
  load: () => ApiClient.get<Address[]>('/invoice-addresses'),
  loadItem: (id: Id) => ApiClient.get<Address>(requestPath('invoice-addresses', id)),
  create: (body: object) => ApiClient.post<Address>('/invoice-addresses', body, needsData),
  update: (id: Id, body: object) =>
    ApiClient.call<Address>(requestPath('invoice-addresses', id), { ...body, _method: 'PUT' }, needsData),
  destroy: (id: Id) => ApiClient.delete(requestPath('invoice-addresses', id)),
}
