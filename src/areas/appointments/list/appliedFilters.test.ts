/*
 * Checks the filters in force by way of the file name made from them, which covers their texts,
 * order and separators at once, and checks that a single value can be taken out of the filters.
 * Texts, lesson types and one licence are set up before each test.
 */
import { beforeEach, expect, test } from 'vitest'
import { LessonType, License } from '@/entities'
import { withoutFilter } from '@/helpers/filters'
import { I18n } from '@/locales/I18n'
import type { AppointmentsFilters } from '@/services/AppointmentsApi'
import { appliedFilters, generateFileName } from './appliedFilters'

beforeEach(() => {
  // The bar parts singular from plural; names are asked for with a count of 1, so "Übungsfahrt" is
  // expected.
  I18n.install('de', {
    event_type: { PRACTICE: 'Fahrstunde' },
    eventStatus: { MISSED: 'Versäumt' },
    lesson_type: { normal: 'Übungsfahrt | Übungsfahrten', night: 'Nachtfahrt | Nachtfahrten' },
  })
  LessonType.create([
    { id: 1, name: 'lesson_type.normal' },
    { id: 2, name: 'lesson_type.night' },
  ])
  License.create([{ id: 1, name: 'B' }])
})

/**
 * Only 7 has a name and serves as both teacher and student; 8 and 9 act as people not loaded yet.
 */
const people = new Map([[7, { fullName: 'Mia Koch' }]])
const nameOf = (filters: AppointmentsFilters) => generateFileName(appliedFilters(filters, people, people))

test.each<[AppointmentsFilters, string]>([
  [{}, ''],
  [{ startDates: ['2026-12-01'] }, ' vom 01.12.2026'],
  [
    { startDates: ['2026-12-01', '2026-12-31'], type: 'PRACTICE', missed: true },
    ' vom 01.12.2026 bis 31.12.2026 Fahrstunde Versäumt',
  ],
  [{ lessonTypes: [1, 2], licenses: [1], teacher: 7 }, '-Übungsfahrt-Nachtfahrt B Mia Koch'],
  // The names are still on their way.
  [{ students: [7, 8], teacher: 9 }, ' Mia Koch'],
])('the file for %j is named by its filters', (filters, ending) => {
  expect(nameOf(filters)).toBe(`Terminübersicht${ending}`)
})

test('a chip takes off its own value alone', () => {
  const filters: AppointmentsFilters = { type: 'PRACTICE', licenses: [1, 2] }
  expect(withoutFilter(filters, { key: 'licenses', id: 1 })).toEqual({ type: 'PRACTICE', licenses: [2] })
  // toEqual treats an undefined property like a missing one, so either would pass.
  expect(withoutFilter(filters, { key: 'type' })).toEqual({ type: undefined, licenses: [1, 2] })
})
