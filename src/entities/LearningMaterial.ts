import { Entity, belongsTo, money, text } from './core'
import { id, key } from './shared'

export class LearningMaterial extends Entity(
  'learningMaterial',
  {
    id: key(),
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
