import { amountOf } from '@/helpers/money'
import type { SchoolRecord } from '@/services/SchoolApi'

/** A number as it came, or the text that was typed; empty is no limit. */
type Typed = number | string | null

export const limitsForm = (school: SchoolRecord) => ({
  maxLessonsAmountPerWeek: school.maxLessonsAmountPerWeek as Typed,
  maxLessonsAmountPerDay: school.maxLessonsAmountPerDay as Typed,
  maxLessonsDurationPerDay: school.maxLessonsDurationPerDay as Typed,
  studentCanDeletePractice: Boolean(school.studentCanDeletePractice),
  nonDeletablePeriod: school.nonDeletablePeriod as Typed,
  isBalanceLimitEnabled: school.isBalanceLimitEnabled,
  balanceLimitAmount: school.balanceLimitAmount as Typed,
  isNegativeBalanceAllowed: school.isNegativeBalanceAllowed ?? false,
})

const numberOf = (typed: Typed) => (typed === null || typed === '' ? null : Number(typed))

/** What is sent and kept: numbers, as texts compare wrongly ("90" above "110"). */
export const limitsOf = (form: ReturnType<typeof limitsForm>) => ({
  maxLessonsAmountPerDay: numberOf(form.maxLessonsAmountPerDay) || null,
  maxLessonsAmountPerWeek: numberOf(form.maxLessonsAmountPerWeek) || null,
  maxLessonsDurationPerDay: numberOf(form.maxLessonsDurationPerDay) || null,
  // The service knows no other word for no.
  studentCanDeletePractice: form.studentCanDeletePractice || null,
  nonDeletablePeriod: numberOf(form.nonDeletablePeriod),
  isBalanceLimitEnabled: form.isBalanceLimitEnabled,
  balanceLimitAmount: amountOf(form.balanceLimitAmount),
  isNegativeBalanceAllowed: form.isNegativeBalanceAllowed,
})
