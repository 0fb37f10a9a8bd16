/*
 * Fixes what each place shows for the weeks that are left. The first table keeps the default
 * circumstances, the second switches one of them off at a time.
 */
import { expect, test } from 'vitest'
import { examUrgency } from './examUrgency'

/**
 * A result without a colour is the bare word instead, as 'warning' is for a chip at 0 weeks.
 */
const [green, orange, red] = ['success', 'warning', 'error'].map((color) => `weeks ${color}`)

test.for([
  [13, green, green, green],
  [12, orange, orange, orange],
  [5, orange, orange, orange],
  [4, red, red, red],
  [1, red, red, red],
  [0, 'warning', 'warning', 'question'],
  [null, 'warning', 'question', 'question'],
  [undefined, 'warning', 'warning', 'question'],
] as const)('%s weeks left: %s on a chip, %s in the file, %s in the exam list', ([weeks, ...expected]) => {
  const shown = (['chip', 'file', 'exam list'] as const).map((place) => {
    const { shows, color } = examUrgency(place, weeks)
    return color ? `${shows} ${color}` : shows
  })
  expect(shown).toEqual(expected)
})

test.for([
  ['chip', 0, { isApproved: false }, {}],
  ['chip', 0, { hasExam: false }, {}],
  ['chip', 4, { hasExam: false }, { shows: 'weeks' }],
  ['file', 4, { hasExam: false }, { shows: 'weeks' }],
  ['file', 4, { isApproved: false }, { shows: 'question' }],
] as const)('%s, %i weeks, %o: %o', ([place, weeks, circumstances, expected]) => {
  // Without exams the color is there but undefined, which toEqual treats like a missing key.
  expect(examUrgency(place, weeks, circumstances)).toEqual(expected)
})
