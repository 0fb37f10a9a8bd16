/*
 * Reads and records which exams and education parts a student has finished in a licence. The state
 * lives in the student's `progress`, one entry per licence, and `endsOf` reads it for everything
 * else here. Passing and resetting both go through `end`, which writes an appointment and a time,
 * or null for both, and answers with the fresh `resultsIn`. Signatures are kept apart from the
 * student, in a map for each school.
 */
import type { LicenseProgress } from '../src/entities/StudentEntity'
import type { EducationType, ExamResults } from '../src/services/LicenseEducationProgress'
import { Refusal, find, number, only, records, refuse, text, type Request } from './answers'
import { examiningPeriods } from './exam-notes'
import type { Student } from './people'
import type { School } from './school'

/**
 * Each name has exactly one underscore, which the renaming in `resultsIn` relies on. The suffix
 * `exam` also decides between passed and ended.
 */
const types = [
  'theory_exam',
  'mtl_exam',
  'practice_exam',
  'theory_education',
  'practice_education',
] as const satisfies EducationType[]

type Ends = Partial<Record<`${EducationType}_${'event_id' | 'at'}`, number | string | null>>

/** What a student has ended in a licence. It stands in the student's record, where calendars read it. */
const endsOf = ({ progress }: Student, licenseId: number) =>
  (progress.find(({ id }) => id === licenseId)?.pivot ?? {}) as Ends

/** The student passed an exam of the licence at this appointment. */
export const hasPassedAt = (student: Student, licenseId: number, appointmentId: number) =>
  types.some(
    (type) => type.endsWith('exam') && endsOf(student, licenseId)[`${type}_event_id`] === appointmentId,
  )

/**
 * The keys join student and licence, such as `12-3`.
 */
const signatures = records(() => new Map<string, string>())

export function resultsIn(school: School, student: Student, licenseId: number): ExamResults {
  const ends = endsOf(student, licenseId)
  const named = types.flatMap((type) => {
    // Turns the stored names into those of the answer: `mtl_exam_at` becomes `mtlExamPassedAt`,
    // and `practice_education_at` becomes `practiceEducationEndedAt`.
    const name = type.replace(/_\w/, (letter) => letter.charAt(1).toUpperCase())
    return [
      [`${name}EventId`, ends[`${type}_event_id`] ?? null],
      [`${name}${type.endsWith('exam') ? 'PassedAt' : 'EndedAt'}`, ends[`${type}_at`] ?? null],
    ]
  })
  // Whoever brought the theory exam along has no event for it, so the day the student was created
  // stands in. Its spread must follow the named values to override them.
  const cameWithTheory = student.licensesIdsWithTheoryExam.includes(licenseId)
  return {
    ...(Object.fromEntries(named) as ExamResults),
    ...(cameWithTheory && { theoryExamPassedAt: student.createdAt }),
    educationSignature: signatures(school).get(`${student.id}-${licenseId}`) ?? null,
    examiningPeriodInWeeks: examiningPeriods(school, student)[licenseId] ?? 0,
  }
}

function end({ school, params, body }: Request, eventId: number | null, at: string | null) {
  // An unknown type is refused before anything changes, since it becomes part of the keys written
  // below.
  const type = types.find((one) => one === body.educationType)
  if (!type) throw new Refusal(422, 'Diese Prüfung gibt es nicht.')
  const student = find(school.students, params.id)
  const licenseId = Number(body.licenseId)
  const pivot = { ...endsOf(student, licenseId), [`${type}_event_id`]: eventId, [`${type}_at`]: at }
  // The old entry is taken out before the new one is appended, so a licence never has two. The new
  // one starts from the old values, which keeps the other exams.
  const others = student.progress.filter(({ id }) => id !== licenseId)
  student.progress = [...others, { id: licenseId, pivot: pivot as LicenseProgress }]
  // A recorded or reset theory exam must also clear this mark. Otherwise `resultsIn` would go on
  // answering with the creation date.
  if (type === 'theory_exam')
    student.licensesIdsWithTheoryExam = student.licensesIdsWithTheoryExam.filter((id) => id !== licenseId)
  return resultsIn(school, student, licenseId)
}

export const exams = only(['school-administrator', 'teacher'], {
  'GET /students/:id/exam-results': ({ school, params, query }) => {
    const student = find(school.students, params.id)
    if (query.license) return resultsIn(school, student, Number(query.license))
    // The id is made up from both parts: student 12 with licence 3 gives 1203. It stays unique
    // while licence ids are below 100.
    return student.licensesIds.map((licenseId) => ({
      id: student.id * 100 + licenseId,
      studentId: student.id,
      licenseId,
      ...resultsIn(school, student, licenseId),
    }))
  },
  'PUT /students/:id/exam-results': (request) => {
    const { educationType, eventId, passedAt } = request.body
    if (!passedAt) refuse({ passedAt: 'Bitte wählen Sie einen Tag.' })
    // A theory exam may be recorded without an appointment, these two may not.
    if (!eventId && ['practice_exam', 'mtl_exam'].includes(String(educationType)))
      refuse({ eventId: 'Bitte wählen Sie einen Termin.' })
    return end(request, number(eventId), text(passedAt))
  },
  'PUT /students/:id/reset-education-status': (request) => end(request, null, null),
  'PUT /students/:id/education-signature': ({ school, params, body }) => {
    const { id } = find(school.students, params.id)
    const educationSignature = text(body.educationSignature) ?? ''
    // `Number` brings the licence to the form that `resultsIn` uses in its key.
    signatures(school).set(`${id}-${Number(body.licenseId)}`, educationSignature)
    return { educationSignature }
  },
})
