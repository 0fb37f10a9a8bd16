import { Entity, belongsTo, hasMany, text } from './core'
import { InsightsEvaluationItem } from './InsightsEvaluationItem'
import { count, id, optional } from './shared'
import { viewer } from './viewer'

/** A category of a template; categories form a tree. */
export class InsightsCategoryEntity extends Entity('InsightsCategories', {
  id: id(),
  templateId: id(),
  /** Null at the top. */
  parentId: id(),
  name: optional(),
  description: optional(),
  order: count(),
  color: text(),
  icon: text(),
  template: belongsTo('InsightsTemplates', 'templateId'),
  parent: belongsTo('InsightsCategories', 'parentId'),
  children: hasMany('InsightsCategories', 'parentId'),
  items: hasMany('InsightsItems', 'categoryId'),
}) {
  get siblings(): InsightsCategoryEntity[] {
    return InsightsCategoryEntity.query().where('parentId', this.parentId).get()
  }

  /** Students count what their instructor has left to them. */
  get evaluatedItemsAmount() {
    const ratings = InsightsEvaluationItem.query()
    if (viewer.type === 'student') ratings.where('score', 0)
    const rated = new Set(ratings.get().map((rating) => rating.itemId))
    const items = this.children.length ? this.children.flatMap((child) => child.items) : this.items
    return items.filter((item) => rated.has(item.id)).length
  }
}
