/*
 * Stores print orders flat, with the school's address, a separate delivery address and the price
 * parts side by side. Field names are in snake case, unlike those of most other entities, and must
 * be read that way.
 */
import { Entity, boolean, money, text } from './core'
import { id, key, optional } from './shared'

/** An order of printed promotional material. */
export class PrintMedia extends Entity('printMedia', {
  id: key(),
  updated_at: text(),
  pdf: text(),
  price: money(null),
  /** Free of charge. */
  flyers: boolean(),
  school_id: id(),
  school_address_name: optional(),
  school_address_first_name: optional(),
  school_address_last_name: optional(),
  school_address_street: optional(),
  school_address_house_nr: optional(),
  school_address_postcode: optional(),
  school_address_city: optional(),
  /** Set when the delivery goes elsewhere than the invoice. */
  delivery_address_status: optional<boolean>(),
  delivery_address_name: optional(),
  delivery_address_first_name: optional(),
  delivery_address_last_name: optional(),
  delivery_address_street: optional(),
  delivery_address_house_nr: optional(),
  delivery_address_postcode: optional(),
  delivery_address_city: optional(),
  stickers_amount: optional<number>(),
  stickers_logo_file: text(),
  /** Euros. */
  price_stickers_price: money(),
  price_delivery_price: money(),
  price_nett_price: money(),
  price_tax: money(),
  price_final_price: money(),
}) {
  get date() {
    // Cuts the text without parsing it: "2024-05-01T08:30:00Z" gives "2024-05-01". No time zone is
    // applied, and an empty text stays empty.
    return this.updated_at.slice(0, 10)
  }
}
