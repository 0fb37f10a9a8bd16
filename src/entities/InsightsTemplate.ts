import { Entity, boolean, hasMany, hasManyThrough, text, value } from './core'
import { key, optional } from './shared'

/** What a lesson is rated by. */
export class InsightsTemplate extends Entity('InsightsTemplates', {
  id: key(),
  name: text(),
  description: text(),
  created: optional(),
  updated: optional(),
  isDeleted: boolean(),
  licenses: value<{ id: number; name: string }[]>([]),
  /** Items that the student has already mastered. */
  finishedItems: value<number[]>([]),
  categories: hasMany('InsightsCategories', 'templateId'),
  items: hasManyThrough('InsightsItems', 'InsightsCategories', 'templateId', 'categoryId'),
}) {
  get licensesNames() {
    return this.licenses.map((license) => license.name)
  }

  isAvailableForLicense(licenseId: number) {
    return this.licenses.some((license) => license.id === licenseId)
  }
}
