import { beforeAll, expect, test } from 'vitest'
import { AppointmentEntity } from '@/entities/AppointmentEntity'
import { LessonType } from '@/entities/LessonType'
import type { EducationType } from '@/services/LicenseEducationProgress'
import { candidatesFor } from './candidates'

beforeAll(() => LessonType.create([{ id: 10, name: 'lesson_type.mtl_exam' }]))

const lesson = { type: 'PRACTICE', licenseId: 1, status: 'ACCEPTED', group: 'normal' }
const theory = { type: 'THEORY', allowedLicenses: ['1', 2], group: 'lesson' }
const appointments = [
  { ...lesson, id: 1, start: '2025-03-01 10:00:00', group: 'exam' },
  { ...lesson, id: 2, start: '2025-03-02 10:00:00', group: 'exam', licenseId: 4 },
  { ...lesson, id: 3, start: '2025-03-03 10:00:00', group: 'mtl_exam', lessonTypeId: 10 },
  { ...lesson, id: 4, start: '2025-03-04 10:00:00', status: 'MISSED' },
  { ...lesson, id: 5, start: '2025-03-05 10:00:00', group: 'planned_exam' },
  { ...theory, id: 6, start: '2025-03-06 19:00:00' },
  { ...theory, id: 7, start: '2025-03-07 19:00:00', allowedLicenses: [4] },
  { id: 8, type: 'THEORY', licenseId: 1, group: 'exam', start: '2025-03-08 08:00:00' },
  { ...lesson, id: 9, start: '2999-03-09 10:00:00' },
  { ...lesson, id: 14, start: '2999-03-14 10:00:00', group: 'exam' },
  { ...lesson, id: 15, start: '2025-03-15 10:00:00', group: 'exam', deletedAt: '2025-03-14 09:00:00' },
  ...[10, 11, 12, 13].map((id) => ({ ...lesson, id, start: `2025-03-${id} 10:00:00` })),
].map((one) => new AppointmentEntity(one as object))

test.for<[EducationType, number[]]>([
  ['theory_exam', [8]],
  ['mtl_exam', [3]],
  ['practice_exam', [1]],
  ['theory_education', [6]],
  // The last five that have taken place, newest first.
  ['practice_education', [13, 12, 11, 10, 3]],
])('%s', ([type, expected]) => {
  expect(candidatesFor(type, 1, appointments).map(({ id }) => id)).toEqual(expected)
})
