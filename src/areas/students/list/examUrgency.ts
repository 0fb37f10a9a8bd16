import type { License } from '@/entities/License'
import type { StudentEntity } from '@/entities/StudentEntity'

type Exams = Pick<StudentEntity, 'licensesIdsWithExaminingPeriodInWeeks' | 'hasDocumentsApproved'>

/** How soon the exams of a licence must be passed, once the authority has approved the documents. */
export function examUrgency(
  { id, hasExam }: Pick<License, 'id' | 'hasExam'>,
  { licensesIdsWithExaminingPeriodInWeeks: periods, hasDocumentsApproved }: Exams,
) {
  const weeks = Math.trunc(Number(periods[id!])) || 0
  if (!hasExam) return { color: undefined, isOverdue: false }
  if (weeks <= 0) return { color: undefined, isOverdue: hasDocumentsApproved }
  return { color: weeks > 12 ? 'success' : weeks > 4 ? 'warning' : 'error', isOverdue: false }
}
