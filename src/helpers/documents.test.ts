/*
 * Checks that archive names stay distinct even when only their case differs.
 */
import { expect, test } from 'vitest'
import { archiveNames } from './documents'

test('no document of an archive takes the place of another, and each has a name that devices accept', () => {
  const names = ['Liste Jens/Hansen 19:00.pdf', 'Liste', 'liste jens/hansen 19:00.pdf']
  // Numbers are counted without regard to case, so the spellings share one series: (2), (3), (4).
  expect(archiveNames([...names, ...names])).toEqual([
    'Liste Jens_Hansen 19_00.pdf',
    'Liste',
    'liste jens_hansen 19_00 (2).pdf',
    'Liste Jens_Hansen 19_00 (3).pdf',
    'Liste (2)',
    'liste jens_hansen 19_00 (4).pdf',
  ])
})
