import { Entity, boolean, clientKey } from './core'
import { id, optional } from './shared'

/** Whether a price list offers a lesson type for a licence. */
export class PriceCategoryLessonTypeStatus extends Entity('priceCategoryLessonTypeStatuses', {
  id: clientKey<number>(),
  priceCategoryId: id(),
  licenseId: id(),
  lessonTypeId: id(),
  isEnabled: boolean(true),
  type: optional(),
}) {}
