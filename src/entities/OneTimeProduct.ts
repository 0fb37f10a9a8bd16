import { Entity, morphMany, text } from './core'
import { key, optional } from './shared'

/** A product that is billed once for a licence: a basic amount or learning material. */
export class OneTimeProduct extends Entity('one-time-product', {
  id: key(),
  order: optional<number>(),
  key: text(),
  deletedAt: optional(),
  prices: morphMany('productPrices', 'productId', 'productType'),
}) {
  getPrice(priceCategoryId: number, licenseId: number) {
    return this.prices.find(
      (price) => price.priceCategoryId === priceCategoryId && price.licenseId === licenseId,
    )
  }
}
