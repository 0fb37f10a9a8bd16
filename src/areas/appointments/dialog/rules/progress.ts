import type { LessonType } from '@/entities/LessonType'
import type { LicenseProgressRecord } from '@/services/StudentsApi'

/** Minutes driven and lessons required, by the kind of lesson. */
const fields = {
  'lesson_type.normal': ['practiceNormalsInMinutes', 'practiceNormalsShould'],
  'lesson_type.instructions': ['practiceInstructionsInMinutes', 'practiceInstructionsShould'],
  'lesson_type.overland': ['practiceOverlandsInMinutes', 'practiceOverlandsShould'],
  'lesson_type.highway': ['practiceHighwaysInMinutes', 'practiceHighwaysShould'],
  'lesson_type.night': ['practiceNightsInMinutes', 'practiceNightsShould'],
} as const

/** How many lessons of a kind the student has, booked ones included, against those that the licence asks for. */
export function lessonProgress(lessonType: LessonType | null, progress: LicenseProgressRecord | undefined) {
  const names = fields[lessonType?.name as keyof typeof fields]
  if (!lessonType || !progress || !names) return null
  const [totalValue, requiredSegments] = names.map((name) => progress[name] ?? 0) as [number, number]
  if (!requiredSegments && lessonType.group !== 'special') return null
  return { totalValue, requiredSegments, segmentLength: progress.specialLessonDuration ?? 0 }
}
