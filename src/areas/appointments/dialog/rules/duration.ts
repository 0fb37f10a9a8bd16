import type { LessonType } from '@/entities/LessonType'
import type { TeacherEntity } from '@/entities/TeacherEntity'
import { dayLength, minuteOf } from '@/helpers/wallClock'

/** An appointment may end at midnight, not later. */
export const minutesUntilMidnight = (start: string) => dayLength - minuteOf(start.slice(11))

interface Plan {
  /** Minutes of the slot as it was when the dialog opened. */
  opened: number
  start: string
  teacher?: Pick<TeacherEntity, 'lessonDuration'> | null
  fewestLessons: number
  lessonType?: Pick<LessonType, 'licenseDuration' | 'multiplier' | 'useTeacherDefaultDuration'> | null
  licenseId?: number | null
}

const mostLessons = 5

/** How many lessons of an instructor fill a slot. */
export const lessonsIn = (slot: number, lesson: number, fewest: number) =>
  Math.min(Math.max(Math.ceil(slot / lesson), fewest), mostLessons)

/**
 * The minutes that a driving lesson gets from what has been chosen for it. The slot becomes whole lessons of the instructor;
 * a kind of lesson with a length of its own for the licence has that length, and one that goes by the instructor's makes
 * the slot longer, never shorter. What reaches past midnight is cut there.
 */
export function plannedDuration({
  opened,
  start,
  teacher,
  fewestLessons,
  lessonType,
  licenseId,
}: Plan): number {
  const lesson = teacher?.lessonDuration || 0
  const slot = lesson ? lesson * lessonsIn(opened, lesson, fewestLessons) : opened

  function ofLessonType() {
    if (!teacher || !lessonType || !licenseId) return slot
    const multiplier = lessonType.multiplier || 1
    if (lessonType.useTeacherDefaultDuration) return Math.max(slot, lesson * multiplier)
    const own = lessonType.licenseDuration.find((one) => one.licenseId === licenseId)?.duration
    return (own || slot) * multiplier
  }

  return Math.min(ofLessonType(), minutesUntilMidnight(start))
}
