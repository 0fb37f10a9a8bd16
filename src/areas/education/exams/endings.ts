import type { License } from '@/entities/License'
import { StudentEntity, type LicenseRequirements } from '@/entities/StudentEntity'
import type { EducationType, ExamResults } from '@/services/LicenseEducationProgress'

/** Where the results tell of an exam or of an education, and whether it ends at an appointment alone. */
const endings = {
  theory_exam: { event: 'theoryExamEventId', date: 'theoryExamPassedAt' },
  mtl_exam: { event: 'mtlExamEventId', date: 'mtlExamPassedAt', needsEvent: true },
  practice_exam: { event: 'practiceExamEventId', date: 'practiceExamPassedAt', needsEvent: true },
  theory_education: { event: 'theoryEducationEventId', date: 'theoryEducationEndedAt' },
  practice_education: { event: 'practiceEducationEventId', date: 'practiceEducationEndedAt' },
} as const satisfies Record<
  EducationType,
  { event: keyof ExamResults; date: keyof ExamResults; needsEvent?: true }
>

export const needsEvent = (type: EducationType) => 'needsEvent' in endings[type]

/** When it was passed or ended; a date that lacks its appointment is none. */
export function endedAt(results: ExamResults | undefined, type: EducationType) {
  const { event, date } = endings[type]
  return needsEvent(type) && !results?.[event] ? undefined : (results?.[date] ?? undefined)
}

/** The appointment at which it was passed or ended, where one is known. */
export const eventOf = (results: ExamResults, type: EducationType) => results[endings[type].event]

/** Calendars mark the appointments at which an exam was passed, and know them from the student's row. */
export function keepPassedExams(studentId: number, licenseId: number, results: ExamResults) {
  const progress = StudentEntity.find(studentId)?.progress ?? []
  const pivot = {
    ...progress.find(({ id }) => id === licenseId)?.pivot,
    practice_exam_event_id: results.practiceExamEventId,
    mtl_exam_event_id: results.mtlExamEventId,
  }
  const others = progress.filter(({ id }) => id !== licenseId)
  StudentEntity.update(studentId, { progress: [...others, { id: licenseId, pivot }] })
}

export interface Ending {
  type: EducationType
  isRequired: boolean
}

/** The exams of a licence. The one for manual transmission is always asked for where there is one. */
export function examsOf(license: License, requirements?: LicenseRequirements): Ending[] {
  const { theoryExamRequired = false, practiceExamRequired = false } = requirements ?? {}
  return [
    ...(license.forTheoryExam ? [{ type: 'theory_exam', isRequired: theoryExamRequired } as const] : []),
    ...(license.isB197 ? [{ type: 'mtl_exam', isRequired: true } as const] : []),
    ...(license.forPractice ? [{ type: 'practice_exam', isRequired: practiceExamRequired } as const] : []),
  ]
}

export const educationsOf = ({ forTheoryExam, forPractice }: License): Ending[] => [
  ...(forTheoryExam ? [{ type: 'theory_education', isRequired: true } as const] : []),
  ...(forPractice ? [{ type: 'practice_education', isRequired: true } as const] : []),
]

/** The required ones that are over. */
export const countEnded = (rows: Ending[], results: ExamResults) =>
  rows.filter(({ type, isRequired }) => isRequired && endedAt(results, type)).length

/** "1/3"; nothing where the requirements ask for no exam at all. */
export function examsSummary(rows: Ending[], results: ExamResults, requirements?: LicenseRequirements) {
  const { theoryExamRequired, practiceExamRequired, mtlExamRequired } = requirements ?? {}
  if (!theoryExamRequired && !practiceExamRequired && !mtlExamRequired) return undefined
  return `${countEnded(rows, results)}/${rows.filter(({ isRequired }) => isRequired).length}`
}
