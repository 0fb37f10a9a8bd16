/*
 * Checks that licence and text narrow the list together, and that neither case nor outer spaces
 * matter.
 */
import { expect, test } from 'vitest'
import { filtered } from './filtered'

const templates = [
  { description: 'Vorstellung zur Prüfung ', licenseId: 1 },
  { description: 'Arbeitsbuch', licenseId: 4 },
  { description: 'PRÜFUNG am Samstag', licenseId: null },
]

// The last column holds positions in templates, not licence ids.
test.each([
  [null, null, [0, 1, 2]],
  [1, '', [0]],
  [null, ' prüfung', [0, 2]],
  [4, 'prüfung', []],
])('templates of licence %s with "%s"', (licenseId, text, expected) => {
  expect(filtered(templates, { licenseId, text })).toEqual(expected.map((index) => templates[index]))
})
