import { Entity, boolean, morphMany, text, value } from './core'
import { key, optional } from './shared'

/** A kind of lesson, such as a night drive, with what may be done to its appointments. */
export class LessonType extends Entity('lessonTypes', {
  id: key(),
  /** The key of its text: "lesson_type.normal". */
  name: text(),
  eventTypeId: text(),
  /** "no_cost" is free. */
  payable: text(),
  group: text(),
  order: optional<number>(),
  bodyColor: text(),
  fontColor: text(),
  /** Null: for all. */
  forLicenses: optional<number[]>(),
  /** Minutes by licence. */
  licenseDuration: value<{ licenseId: number; duration: number }[]>([]),
  /** How many lessons one appointment counts as. */
  multiplier: optional<number>(),
  /** Minutes where no licence has its own. */
  defaultDuration: optional<number>(),
  canBeDeletedInPast: boolean(),
  canBeEditedInPast: boolean(true),
  canBeMissed: boolean(),
  canBeMovedInPast: boolean(true),
  canBeRefunded: boolean(true),
  canBeRefundedWithJoker: boolean(true),
  useTeacherDefaultDuration: boolean(),
  isDrivingWorktime: boolean(),
  prices: morphMany('productPrices', 'productId', 'productType', 'lesson-type'),
}) {
  get isPayable() {
    return this.payable !== 'no_cost'
  }
}
