/*
 * Takes orders for print media and serves sample PDFs to school administrators. An order arrives
 * as nested objects with camel case names and is stored as one flat record with snake case names,
 * by way of `addressOf`, `form` and `flat`.
 */
import { add, flag, form, number, only, records, text } from '../answers'
import { now } from '../dates'
import { pdf } from '../pdf'

const addressFields = ['name', 'firstName', 'lastName', 'street', 'houseNr', 'postcode', 'city'] as const

/** "schoolAddress" and "firstName" are kept as "school_address_first_name". */
const snake = (name: string) => name.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`)

/**
 * With the prefix "delivery_address", the field `houseNr` becomes "delivery_address_house_nr". The
 * prefix keeps the two addresses of an order from overwriting each other.
 */
const flat = (prefix: string, fields: object) =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [`${prefix}_${snake(name)}`, value]))

const addressOf = (sent: unknown) =>
  form(sent, Object.fromEntries(addressFields.map((field) => [field, text])))

const orders = records((): { id: number }[] => [])

/**
 * Any other name in the query still gets a PDF, titled "Muster".
 */
const samples: Record<string, string> = {
  'flyers-pdf': 'Quickstart Flyer',
  'stickers-pdf': 'Individualisierte Aufkleber',
}

export const printMedia = only(['school-administrator'], {
  'GET /school/print-media': ({ school }) => orders(school),
  'POST /school/print-media': ({ school, body }) => {
    // After `flat` these are stored as `price_stickers_price`, `price_tax` and so on.
    const prices = { stickersPrice: number, deliveryPrice: number, nettPrice: number, tax: number }
    return add(orders(school), {
      updated_at: now(),
      school_id: school.record.id,
      flyers: flag(body.flyers),
      stickers_amount: form(body.stickers, { amount: number }).amount,
      delivery_address_status: flag(body.deliveryAddressStatus),
      ...flat('school_address', addressOf(body.schoolAddress)),
      ...flat('delivery_address', addressOf(body.deliveryAddress)),
      ...flat('price', form(body.price, { ...prices, finalPrice: number })),
    })
  },
  'GET /download/pdf': ({ query }) => pdf(samples[String(query.pdf)] ?? 'Muster', ['Muster']),
})
