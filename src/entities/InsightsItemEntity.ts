import { Entity, belongsTo, text } from './core'
import { count, id, key, optional } from './shared'

/** Something that is rated. */
export class InsightsItemEntity extends Entity('InsightsItems', {
  id: key(),
  categoryId: id(),
  category: belongsTo('InsightsCategories', 'categoryId'),
  name: text(),
  description: optional(),
  order: count(),
  color: text(),
  icon: text(),
}) {}
