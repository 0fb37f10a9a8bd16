import { LessonType } from '@/entities/LessonType'
import { PriceCategoryLessonTypeStatus } from '@/entities/PriceCategoryLessonTypeStatus'
import type { StudentEntity } from '@/entities/StudentEntity'
import { useAuthStore } from '@/stores/auth'

export interface LessonTypeOption {
  id: number | null
  /** The key of its text. */
  name: string
  group: string
  disabled: boolean
  doesNotHavePrice: boolean
}

/** Of these groups are the lessons that students can ask for. */
export const bookableGroups = ['normal', 'special', 'instructions']

export const practiceLessonTypes = () =>
  LessonType.query().where('eventTypeId', 'PRACTICE').orderBy('order').get()

/** Students book their free exam under the name of the paid one. */
const nameOf = ({ name }: LessonType) =>
  name === 'lesson_type.gratis_exam' && useAuthStore().actsAsStudent ? 'lesson_type.exam' : name

/**
 * The lesson types for a licence. Whoever pays online can't book what the own price list has no price for; `storedId` stays
 * possible, for it has been booked. Prices are those of a licence: without one, nothing is said about them.
 */
export function lessonTypeOptions(
  lessonTypes: LessonType[],
  licenseId: number | null,
  student: StudentEntity | null,
  storedId?: number | null,
): LessonTypeOption[] {
  const statuses = PriceCategoryLessonTypeStatus.query()
    .where('priceCategoryId', student?.priceCategoryId ?? null)
    .where('licenseId', licenseId)
    .get()
  return lessonTypes
    .filter(({ forLicenses }) => !licenseId || !forLicenses || forLicenses.includes(licenseId))
    .map((type) => {
      const status = statuses.find(({ lessonTypeId }) => lessonTypeId === type.id)
      const isPaidOnline = Boolean(student?.quorvia && licenseId) && type.isPayable
      return {
        id: type.id,
        name: nameOf(type),
        group: type.group,
        disabled: isPaidOnline && !status?.isEnabled && type.id !== storedId,
        doesNotHavePrice: isPaidOnline && !status,
      }
    })
}

/** What a form begins with: the first lesson that can be booked, else the first. Exams, some of them free, are only chosen. */
export function firstBookable(options: LessonTypeOption[]) {
  const lessons = options.filter(({ group }) => bookableGroups.includes(group))
  return (lessons.find(({ disabled }) => !disabled) ?? lessons[0])?.id ?? null
}
