/*
 * Checks the platform's rules on small tables: which codes fit which classes, how licence ids turn
 * into classes, and where the colours change. The passwords differ from call to call, so a sample
 * of fifty is tested instead of fixed values.
 */
import { expect, test } from 'vitest'
import { License } from '@/entities'
import { PasswordGenerator } from '@/helpers/PasswordGenerator'
import { classesOf, isCodeSuitableForStudent } from './codeTypes'
import { colorByPercentage } from './colorByPercentage'

// "AB" has no "-", so the whole text is its type. "XX" has no entry in the table, so it suits
// nobody, not even for B.
test.each([
  ['PM-12345678', ['T'], true],
  ['EB-12345678', ['B', 'C'], true],
  ['EB-12345678', ['C'], false],
  ['AB', ['Mofa'], true],
  ['XX-12345678', ['B'], false],
])('the code %s for %s: %s', (code, classes, isSuitable) => {
  expect(isCodeSuitableForStudent(code, classes)).toBe(isSuitable)
})

test('special kinds of B are learned as B, once', () => {
  // classesOf gets nothing but ids, so the records must exist before it is called.
  License.create([
    { id: 1, name: 'B' },
    { id: 2, name: 'B197' },
    { id: 3, name: 'C' },
  ])
  expect(classesOf([1, 2, 3])).toEqual(['B', 'C'])
  expect(classesOf([])).toEqual([])
})

test.each([
  [null, undefined],
  [0, undefined],
  [49, 'error'],
  [50, 'warning'],
  [79, 'warning'],
  [80, 'success'],
])('%s percent are %s', (percent, color) => {
  expect(colorByPercentage(percent)).toBe(color)
})

test('passwords for the platform can be read out', () => {
  const passwords = Array.from({ length: 50 }, PasswordGenerator.readable)
  expect(passwords.filter((password) => !/^[A-Z0-9]{8}$/.test(password))).toEqual([])
  expect(new Set(passwords).size).toBe(50)
})
