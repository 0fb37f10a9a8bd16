/*
 * Checks the names of lists within one archive.
 */
import { expect, test } from 'vitest'
import { archiveNames } from './attendanceLists'

const lesson = {
  teacherName: 'Jens/Hansen',
  teacherFullName: undefined,
  formattedDate: '01.12.2026',
  startTime: '19:00',
  endTime: '20:30',
}

test('no list of an archive takes the place of another, and each has a name that devices accept', () => {
  const nameless = { ...lesson, teacherName: null }
  // The third name differs from the first only in case and gets a 2; the fourth finds that taken,
  // too, and gets a 3. Without a teacher, the name simply closes up.
  expect(archiveNames([lesson, nameless, { ...lesson, teacherName: 'jens/hansen' }, lesson])).toEqual([
    'Anwesenheitsliste Jens_Hansen 01.12.2026 19_00 20_30.pdf',
    'Anwesenheitsliste 01.12.2026 19_00 20_30.pdf',
    'Anwesenheitsliste jens_hansen 01.12.2026 19_00 20_30 (2).pdf',
    'Anwesenheitsliste Jens_Hansen 01.12.2026 19_00 20_30 (3).pdf',
  ])
})
