import { expect, it } from 'vitest'
import { isSought } from './isSought'

it.each([
  ['', true],
  ['   ', true],
  ['KALENDER', true],
  ['rechnung kalender', true],
  ['rechnung  konto', false],
  [' konto ', false],
])('"%s" among topics: %s', (searchText, isFound) => {
  expect(isSought('Kalender druckt leere Seiten', searchText)).toBe(isFound)
})
