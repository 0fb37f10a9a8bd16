import { Entity, belongsTo, hasMany, text } from './core'
import { InsightsEvaluationItem } from './InsightsEvaluationItem'
import { count, id, key, optional } from './shared'
import { viewer } from './viewer'

/** A category of a template; categories form a tree. */
export class InsightsCategoryEntity extends Entity('InsightsCategories', {
  id: key(),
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

  /** Rated items in it and below it. Students count what is left for them to rate. */
  get evaluatedItemsAmount(): number {
    const own = this.items.filter(({ id }) => {
      const ratings = InsightsEvaluationItem.query().where('itemId', id)
      return (viewer.type === 'student' ? ratings.where('score', 0) : ratings).exists()
    })
    return this.children.reduce((sum, child) => sum + child.evaluatedItemsAmount, own.length)
  }
}
