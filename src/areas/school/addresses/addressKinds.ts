import { InvoiceAddress } from '@/entities/InvoiceAddress'
import { MeetingPlace } from '@/entities/MeetingPlace'
import { Office } from '@/entities/Office'
import type { Answer } from '@/services/answers'
import { InvoiceAddressesApi } from '@/services/InvoiceAddressesApi'
import { MeetingPlacesApi } from '@/services/MeetingPlacesApi'
import { OfficesApi } from '@/services/OfficesApi'

export type AddressKind = 'office' | 'meetingPlace' | 'invoiceAddress'

const names = [
  ...(['name', 'clientFirstName', 'clientLastName'] as const),
  ...(['street', 'houseNr', 'postcode', 'city', 'country'] as const),
]
type Name = (typeof names)[number]

export type StoredAddress = { id?: number | null } & Partial<Record<Name, string | null>>

interface Kind {
  label: string
  /** Of its list. */
  title: string
  /** Where lists take them from. */
  type: {
    create(records: object[]): unknown
    merge(record: object): unknown
    delete(id: number): unknown
  }
  api: {
    load: () => Promise<Answer<object[]> | false>
    loadItem: (id: number) => Promise<Answer<StoredAddress> | false>
    create: (body: object) => Promise<Answer<object> | null>
    update: (id: number, body: object) => Promise<Answer<object> | false>
    destroy: (id: number) => Promise<Answer<unknown> | false>
  }
}

/** What sets them apart; their form and their lists are the same. */
export const addressKinds: Record<AddressKind, Kind> = {
  office: { label: 'label.office', title: 'route.offices', type: Office, api: OfficesApi },
  meetingPlace: {
    label: 'label.meeting_place',
    title: 'route.meetingPlaces',
    type: MeetingPlace,
    api: MeetingPlacesApi,
  },
  invoiceAddress: {
    label: 'label.invoice_address',
    title: 'label.invoice_addresses',
    type: InvoiceAddress,
    api: InvoiceAddressesApi,
  },
}

/** What the form edits. Offices and meeting places keep the fields that it doesn't show for them. */
export const addressFields = (address: StoredAddress = {}) =>
  Object.fromEntries(names.map((name) => [name, address[name] ?? ''])) as Record<Name, string>

/** Whether name or address hold a text in small letters, in one piece. */
export const searchByFullAddress = (text: string, { name, address }: { name: string; address: string }) =>
  [name, address].some((one) => one.toLowerCase().includes(text))
