import { Entity, boolean, hasMany, text, value } from './core'
import { count, ids, key, optional } from './shared'

/** A price list. */
export class ProductCategory extends Entity('productCategories', {
  id: key(),
  name: text(),
  studentsCount: count(),
  studentsIds: ids(),
  isDefault: boolean(),
  /** The service sends ids, or records that also tell whether the licence's prices are complete. */
  licensesIds: value<(number | { id: number; completed: boolean })[]>([]),
  licenseCompletionStatus: optional<{ id: number; completed: boolean }[]>(),
  prices: hasMany('productPrices', 'priceCategoryId'),
}) {}
