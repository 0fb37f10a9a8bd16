import { takesPart } from '@/entities/AppointmentEntity'
import type { LessonType } from '@/entities/LessonType'
import { PriceCategoryLessonTypeStatus } from '@/entities/PriceCategoryLessonTypeStatus'
import { StudentEntity } from '@/entities/StudentEntity'
import type { AppointmentForm } from '@/stores/appointments'
import { hasNoPriceList } from './appointment'

/** Others get no new lessons. */
export const isLearning = ({ active, educationStatus, isDeleted }: StudentEntity) =>
  active && educationStatus === 'learning' && !isDeleted

/** Whoever is learning now can be invited; whoever takes part already has a name, whatever has become of him. */
export const invitableStudents = (form: AppointmentForm, isFitting: (student: StudentEntity) => boolean) =>
  StudentEntity.all().filter(
    (student) => (isLearning(student) && isFitting(student)) || takesPart(student.id, form),
  )

/** Those of them who pay online and have no price for it. */
export function barredStudents(
  students: readonly StudentEntity[],
  licenseId: number | null,
  lessonType: LessonType | null,
): number[] {
  const priced = new Set(
    PriceCategoryLessonTypeStatus.query()
      .where('licenseId', licenseId)
      .where('lessonTypeId', lessonType?.id ?? null)
      .get()
      .map(({ priceCategoryId }) => priceCategoryId),
  )
  return students
    .filter(
      (student) =>
        hasNoPriceList(student) ||
        (student.quorvia && lessonType?.isPayable && !priced.has(student.priceCategoryId)),
    )
    .map(({ id }) => id)
}
