/*
 * Checks what limitsOf makes of empty values: 0 and false turn into null in some fields and must
 * stay in others.
 */
import { expect, test } from 'vitest'
import { limitsOf } from './limits'

test('a limit of 0 is none', () => {
  const form = {
    maxLessonsAmountPerWeek: null,
    maxLessonsAmountPerDay: 0,
    maxLessonsDurationPerDay: 90,
    studentCanDeletePractice: false,
    nonDeletablePeriod: 0,
    isBalanceLimitEnabled: false,
    balanceLimitAmount: 110,
    isNegativeBalanceAllowed: false,
  }
  // A nonDeletablePeriod of 0 and the switches for the balance pass unchanged, and so does a real
  // limit such as 90.
  expect(limitsOf(form)).toEqual({
    maxLessonsAmountPerWeek: null,
    maxLessonsAmountPerDay: null,
    maxLessonsDurationPerDay: 90,
    studentCanDeletePractice: null,
    nonDeletablePeriod: 0,
    isBalanceLimitEnabled: false,
    balanceLimitAmount: 110,
    isNegativeBalanceAllowed: false,
  })
})
