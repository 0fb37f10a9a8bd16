/*
 * Works out what an order of flyers and stickers costs, and turns the order into a form for the
 * service and into a summary for the reader. The form and the summary of a new order both take
 * their prices from pricesOf, so what is shown and what is sent agree. For a stored order nothing
 * is calculated again: its summary repeats the prices that were saved with it.
 */
import type { PrintMedia } from '@/entities'

/**
 * Address takes its keys from here, and noAddress its fields and their order, which is then the
 * order of the parts in the form.
 */
export const addressFields = [
  'name',
  'firstName',
  'lastName',
  'street',
  'houseNr',
  'postcode',
  'city',
] as const

export type Address = Record<(typeof addressFields)[number], string>

/**
 * One shared object, so spread it into a new one before a field is changed.
 */
export const noAddress = Object.fromEntries(addressFields.map((name) => [name, ''])) as Address

/**
 * Each size needs an entry in stickerPrices; without one the pack would cost 0.
 */
export const packs = [500, 1000] as const

export interface Order {
  flyers: boolean
  stickers: { amount: number | null; withLogo: boolean; logoFile: File | null }
  schoolAddress: Address
  newDeliveryAddress: boolean
  deliveryAddress: Address
}

/** Euros for a pack. */
const stickerPrices: Record<number, number | undefined> = { 500: 14, 1000: 18 }
/** Each order is delivered, also one of free flyers. */
const deliveryPrice = 5.99

/** Euros, which are rounded only where they are shown. */
export function pricesOf({ stickers }: Pick<Order, 'stickers'>) {
  // Without a pack 0 is looked up, which has no price, so the stickers cost 0 and only the
  // delivery remains.
  const stickersPrice = stickerPrices[stickers.amount ?? 0] ?? 0
  const nettPrice = stickersPrice + deliveryPrice
  // Delivery is taxed as well: without stickers 0.19 * 5.99 = 1.1381, which makes 7.1281 in all.
  const tax = 0.19 * nettPrice
  return { stickersPrice, deliveryPrice, nettPrice, tax, finalPrice: nettPrice + tax }
}

/** The service wants every part, also an empty one. */
export function orderForm(order: Order): FormData {
  const form = new FormData()
  // Goes down into objects and puts each field in brackets, so that stickers becomes
  // stickers[amount] and so on. Null and undefined are sent as empty text, but false and 0 as
  // "false" and "0".
  const append = (name: string, value: unknown) => {
    // Must be asked first: a File is an object too, but has no entries of its own, so the logo
    // would drop out of the form.
    if (value instanceof File) form.append(name, value)
    else if (typeof value === 'object' && value !== null)
      for (const [field, part] of Object.entries(value)) append(`${name}[${field}]`, part)
    else form.append(name, String(value ?? ''))
  }
  append('flyers', order.flyers)
  append('stickers', order.stickers)
  append('schoolAddress', order.schoolAddress)
  // Tells whether the delivery address counts; its seven parts follow in either case.
  append('deliveryAddressStatus', order.newDeliveryAddress)
  append('deliveryAddress', order.deliveryAddress)
  append('price', pricesOf(order))
  return form
}

/** What an order says before it is sent and after. */
export interface Summary {
  schoolAddress: Address
  /** Without one the delivery goes to the school. */
  deliveryAddress: Address | undefined
  flyers: boolean
  stickers: number | null
  prices: ReturnType<typeof pricesOf>
}

export const summaryOf = (order: Order): Summary => ({
  schoolAddress: order.schoolAddress,
  deliveryAddress: order.newDeliveryAddress ? order.deliveryAddress : undefined,
  flyers: order.flyers,
  stickers: order.stickers.amount,
  prices: pricesOf(order),
})

/**
 * Brings the flat columns of a stored order into the same shape as summaryOf, so that one view can
 * show both. Missing parts of an address become empty text.
 */
export function storedSummary(order: PrintMedia): Summary {
  const address = (kind: 'school' | 'delivery'): Address => ({
    name: order[`${kind}_address_name`] ?? '',
    firstName: order[`${kind}_address_first_name`] ?? '',
    lastName: order[`${kind}_address_last_name`] ?? '',
    street: order[`${kind}_address_street`] ?? '',
    houseNr: order[`${kind}_address_house_nr`] ?? '',
    postcode: order[`${kind}_address_postcode`] ?? '',
    city: order[`${kind}_address_city`] ?? '',
  })
  return {
    schoolAddress: address('school'),
    deliveryAddress: order.delivery_address_status ? address('delivery') : undefined,
    flyers: order.flyers,
    stickers: order.stickers_amount,
    prices: {
      stickersPrice: order.price_stickers_price,
      deliveryPrice: order.price_delivery_price,
      nettPrice: order.price_nett_price,
      tax: order.price_tax,
      finalPrice: order.price_final_price,
    },
  }
}
