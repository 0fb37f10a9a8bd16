import { urgencyColor } from '@/areas/education/exams/urgencyColor'

interface Urgency {
  /** The weeks that are left, a warning that none are, or a question after the day on which they began. */
  shows?: 'weeks' | 'warning' | 'question'
  color?: 'success' | 'warning' | 'error'
}

interface Circumstances {
  /** The licence has exams at all. */
  hasExam?: boolean
  /** The authority has approved the student's documents: from then on the weeks count. */
  isApproved?: boolean
}

/**
 * How soon the exams of a licence must be passed, for the place that tells it. The service sends whole weeks, null when
 * nobody knows when they began, and leaves out licences whose weeks are over.
 */
export function examUrgency(
  place: 'chip' | 'file' | 'exam list',
  weeks: number | null | undefined,
  { hasExam = true, isApproved = true }: Circumstances = {},
): Urgency {
  const left = Math.trunc(Number(weeks)) || 0
  const counted: Urgency = { shows: 'weeks', color: hasExam ? urgencyColor(left) : undefined }
  switch (place) {
    case 'chip':
      if (left > 0) return counted
      return hasExam && isApproved ? { shows: 'warning' } : {}
    case 'file':
      if (!isApproved || weeks === null) return { shows: 'question' }
      return left ? counted : { shows: 'warning' }
    case 'exam list':
      return left ? counted : { shows: 'question' }
  }
}
