import { Entity, belongsTo, money, text } from './core'
import { id } from './shared'

export class LearningMaterial extends Entity(
  'learningMaterial',
  {
    id: id(),
    name: text(),
    description: text(),
    licenseId: id(),
    license: belongsTo('licenses', 'licenseId'),
    priceCategoryId: id(),
    /** Euros. */
    price: money(),
  },
  { relations: [] },
) {}
