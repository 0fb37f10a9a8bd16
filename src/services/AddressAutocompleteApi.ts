import { ApiClient, needsData } from './http'

/** A place that the address search has found. What it lacks, it leaves out. */
export interface AddressLookupResult {
  /** Names the place, once in each answer. */
  plus_code: string
  /** Such as "street" or "city". */
  type: string
  address_line1: string
  address_line2: string
  street?: string | null
  housenumber?: string | null
  postcode?: string | null
  city?: string | null
}

export const AddressAutocompleteApi = {
  autocomplete: (query: string) =>
    ApiClient.call<AddressLookupResult[]>('/address-autocomplete', { query }, needsData),
}
