import { expect, test } from 'vitest'
import { examUrgency } from './examUrgency'

test.for([
  { weeks: 13, color: 'success' },
  { weeks: 12, color: 'warning' },
  { weeks: 5, color: 'warning' },
  { weeks: 4, color: 'error' },
  { weeks: 0, color: undefined, isOverdue: true },
  { weeks: undefined, color: undefined, isOverdue: true },
  { weeks: 0, hasDocumentsApproved: false, color: undefined },
  { weeks: 4, hasExam: false, color: undefined },
])('$weeks weeks left: $color', ({ weeks, color, ...more }) => {
  const { hasExam = true, hasDocumentsApproved = true, isOverdue = false } = more
  const periods: Record<number, number> = weeks === undefined ? {} : { 1: weeks }
  expect(
    examUrgency({ id: 1, hasExam }, { licensesIdsWithExaminingPeriodInWeeks: periods, hasDocumentsApproved }),
  ).toEqual({ color, isOverdue })
})
