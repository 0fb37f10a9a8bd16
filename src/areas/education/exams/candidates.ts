import type { AppointmentEntity } from '@/entities/AppointmentEntity'
import type { EducationType } from '@/services/LicenseEducationProgress'

type Condition = (appointment: AppointmentEntity, licenseId: number) => boolean

/** The appointments at which an exam is passed or an education ends. */
const conditions: Record<EducationType, Condition> = {
  theory_exam: ({ type, group, licenseId }, id) => type === 'THEORY' && group === 'exam' && licenseId === id,
  mtl_exam: ({ isPractice, isAccepted, lessonTypeName, licenseId }, id) =>
    isPractice && isAccepted && lessonTypeName === 'lesson_type.mtl_exam' && licenseId === id,
  practice_exam: ({ isPractice, group, licenseId }, id) => isPractice && group === 'exam' && licenseId === id,
  theory_education: ({ type, group, allowedLicenses }, id) =>
    type === 'THEORY' && group === 'lesson' && allowedLicenses.includes(id),
  practice_education: ({ isPractice, isAccepted, group, lessonTypeName, licenseId }, id) =>
    isPractice &&
    isAccepted &&
    licenseId === id &&
    group !== 'planned_exam' &&
    lessonTypeName !== 'lesson_type.planned_driving',
}

/**
 * Those of a student's appointments that can be chosen, newest first: only what has taken place. An education ends at one of
 * the last five lessons.
 */
export function candidatesFor(
  type: EducationType,
  licenseId: number,
  appointments: readonly AppointmentEntity[],
) {
  const found = appointments
    .filter((one) => one.isPast && !one.deletedAt && conditions[type](one, licenseId))
    .sort((one, other) => other.start.localeCompare(one.start))
  return type.endsWith('exam') ? found : found.slice(0, 5)
}
