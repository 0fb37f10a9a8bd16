import { boolean, number, text, value, type Field } from './core'

/** A row's own id. Rows that aren't stored may lack it, and no screen asks them. */
export const key = () => id() as Field<number, number | null>

/** Ids, and whatever else the service may leave open. */
export const id = () => value<number | null>(null)
export function optional(): Field<string | null>
export function optional<T>(): Field<T | null>
export function optional(): Field<unknown> {
  return value<unknown>(null)
}
/** Services may write them as texts: here each is a number, as the `id` of its row is. */
export const ids = (): Field<number[]> => ({
  cast: (given) => ((given as (number | string)[] | null | undefined) ?? []).map(Number),
})

/** Marks of the screens: the row is selected; something is done to it. */
export const screenFlags = { checked: boolean(), loading: boolean() }

type Address = Readonly<Partial<Record<'street' | 'houseNr' | 'postcode' | 'city', string | null>>>

/** "Hauptstr. 5" and "12345 Berlin", with what there is of them. */
export const addressLines = ({ street, houseNr, postcode, city }: Address) =>
  [
    [street, houseNr],
    [postcode, city],
  ].map((parts) => parts.filter(Boolean).join(' '))

/** "Hauptstr. 5, 12345 Berlin", with what there is of it. */
export const addressOf = (address: Address) => addressLines(address).filter(Boolean).join(', ')

export const address = { street: text(), houseNr: text(), postcode: text(), city: text() }

/** The address with all its separators, as offices and invoices show it. */
export function fullAddressOf({ street, houseNr, postcode, city }: Address): string {
  return `${street} ${houseNr}, ${postcode} ${city}`
}

export const count = () => number()

/** When the program started: the time of records that come without one. */
export const startedAt = new Date().toISOString()
