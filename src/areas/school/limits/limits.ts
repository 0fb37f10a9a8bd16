/*
 * Translates the limits of a school into the values of a form and back into what is sent.
 */
import type { SchoolRecord } from '@/services/SchoolApi'

/**
 * A missing permission becomes false here, so that the switches always have a yes or no.
 */
export const limitsForm = (school: SchoolRecord) => ({
  maxLessonsAmountPerWeek: school.maxLessonsAmountPerWeek,
  maxLessonsAmountPerDay: school.maxLessonsAmountPerDay,
  maxLessonsDurationPerDay: school.maxLessonsDurationPerDay,
  studentCanDeletePractice: Boolean(school.studentCanDeletePractice),
  nonDeletablePeriod: school.nonDeletablePeriod,
  isBalanceLimitEnabled: school.isBalanceLimitEnabled,
  balanceLimitAmount: school.balanceLimitAmount,
  isNegativeBalanceAllowed: school.isNegativeBalanceAllowed ?? false,
})

/**
 * The replacements must follow the spread to take effect. They use || and not ??, because 0 and
 * false have to become null too.
 */
export const limitsOf = (form: ReturnType<typeof limitsForm>) => ({
  ...form,
  maxLessonsAmountPerDay: form.maxLessonsAmountPerDay || null,
  maxLessonsAmountPerWeek: form.maxLessonsAmountPerWeek || null,
  maxLessonsDurationPerDay: form.maxLessonsDurationPerDay || null,
  // The service knows no other word for no.
  studentCanDeletePractice: form.studentCanDeletePractice || null,
})
