import { Entity, text } from './core'
import { id, key, optional } from './shared'
import type { WeekDay } from './TeacherEntity'

/** A discount on one kind of lesson at certain hours. */
export class HappyHour extends Entity('happy-hours', {
  id: key(),
  licenseId: id(),
  lessonTypeId: id(),
  /** A list, or a text with commas. */
  days: optional<string | WeekDay[]>(),
  /** "HH:mm": a lesson counts that starts then or later, and before `timeTo`. */
  timeFrom: optional(),
  timeTo: optional(),
  discount: text('0'),
}) {
  get daysArr(): WeekDay[] {
    const days = typeof this.days === 'string' ? this.days.split(',') : (this.days ?? [])
    return days.filter(Boolean) as WeekDay[]
  }
}
