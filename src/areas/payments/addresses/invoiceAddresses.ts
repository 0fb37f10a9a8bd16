import type { InvoiceAddress } from '@/entities/InvoiceAddress'
import { addressLines } from '@/entities/shared'
import type { StudentEntity } from '@/entities/StudentEntity'

/** One of the school's invoice addresses, or a student's own, which has no id. */
export type ListedAddress = StudentEntity['invoiceAddress'] | InvoiceAddress

const joined = (parts: readonly (string | null | undefined)[], separator = ' ') =>
  parts.filter(Boolean).join(separator)

export const contactOf = ({ clientFirstName, clientLastName }: ListedAddress) =>
  joined([clientFirstName, clientLastName])

export const countryOf = (address: ListedAddress) => ('country' in address ? (address.country ?? '') : '')

/** "Kieler Straße 39, 20095 Hamburg, Deutschland" */
export const lineOf = (address: ListedAddress) => joined([...addressLines(address), countryOf(address)], ', ')

/** The contact person stands beside those addresses that have another name. */
export const subtitleOf = (address: ListedAddress) =>
  joined([address.id ? contactOf(address) : '', lineOf(address)], ', ')

/** Whether the words are found in name, contact person or address; one of several words is enough in the name. */
export function matches(address: ListedAddress, searchText: string): boolean {
  const sought = searchText.trim().toLowerCase()
  const name = address.name.toLowerCase()
  const texts = [name, contactOf(address).toLowerCase(), lineOf(address).toLowerCase()]
  return (
    texts.some((text) => text.includes(sought)) || sought.split(/\s+/).some((word) => name.includes(word))
  )
}
