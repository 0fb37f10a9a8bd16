import { expect, test } from 'vitest'
import { License } from '@/entities/License'
import type { ExamResults } from '@/services/LicenseEducationProgress'
import { countEnded, educationsOf, endedAt, examsOf, examsSummary } from './endings'

const passed = '2025-03-12 10:00:00'
const theory: ExamResults = { theoryExamPassedAt: passed }
const practice: ExamResults = { practiceExamPassedAt: passed, practiceExamEventId: 7 }
const car = { name: 'B', forTheoryExam: true, forPractice: true }
const both = { theoryExamRequired: true, practiceExamRequired: true }

test.for<[string, object, object | undefined, ExamResults, string | undefined]>([
  ['both asked, one passed', car, both, theory, '1/2'],
  ['what is not asked for does not count', car, { practiceExamRequired: true }, theory, '0/1'],
  ['a practice exam without its appointment', car, both, { practiceExamPassedAt: passed }, '0/2'],
  ['three of B197', { ...car, name: 'B197' }, both, { ...theory, ...practice }, '2/3'],
  ['B197 that asks for no other exam', { ...car, name: 'B197' }, {}, practice, undefined],
  ['no requirements at all', car, undefined, theory, undefined],
])('%s', ([, license, requirements, results, summary]) => {
  const asked = requirements && { licenseId: 1, licenseRequirementId: 1, ...requirements }
  expect(examsSummary(examsOf(new License(license), asked), results, asked)).toBe(summary)
})

test('a licence for the theory exam alone has one education to end', () => {
  const educations = educationsOf(new License({ forTheoryExam: true }))
  const results = { theoryEducationEndedAt: passed, practiceEducationEndedAt: passed }
  expect(countEnded(educations, results)).toBe(1)
  expect(endedAt(results, 'practice_education')).toBe(passed)
})
