import { Entity } from './core'
import { id, key, optional } from './shared'

/** Lesson counts by lesson type for one licence. */
export class EducationModel extends Entity('educationModels', {
  id: key(),
  licenseId: id(),
  lessonTypes: optional<Record<string, number>>(),
}) {
  get overland() {
    return this.lessonTypes?.['lesson_type.overland']
  }
  get night() {
    return this.lessonTypes?.['lesson_type.night']
  }
  get highway() {
    return this.lessonTypes?.['lesson_type.highway']
  }
}
