import { Entity, boolean, clientKey, money, text } from './core'
import { id, optional } from './shared'

/** One price of a price list, for a licence and a product or lesson type. */
export class ProductPriceEntity extends Entity('productPrices', {
  id: clientKey<number>(),
  /** Euros. */
  price: money(),
  productId: id(),
  /** "one-time-product" or "lesson-type" */
  productType: text(),
  priceCategoryId: id(),
  licenseId: id(),
  active: boolean(true),
  createdAt: optional(),
}) {
  /** The service knows it; others exist on this device only. */
  get isCreated() {
    return Boolean(this.createdAt)
  }
}
