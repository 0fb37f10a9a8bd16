/*
 * Keeps what staff note about a student's exams in a licence: readiness, priority and the
 * beginning of the examining period. Notes live in one map per school, keyed by student and
 * licence, and are first filled from the students' records. Reading goes through examNote, which
 * supplies a blank note where none is stored; writing goes through note, which merges a change
 * into it. The exam list reads the whole map and the weeks computed here.
 */
import { addYears, differenceInDays, parseISO } from 'date-fns'
import { find, flag, number, only, records, refuse, type Request } from './answers'
import { day } from './dates'
import type { Student } from './people'
import type { School } from './school'

/** What staff note about the exams of a student's licence. */
interface ExamNote {
  studentId: number
  licenseId: number
  readyForExam: boolean
  /**
   * Points that the exam list adds to the student's score; 0 adds none.
   */
  priorityScore: number
  /** When the authority's order came; the exams must be passed within a year. */
  examiningPeriodStartedAt: string | null
}

/**
 * The dash keeps pairs apart: without it, student 1 with licence 23 and student 12 with licence 3
 * would share a key.
 */
const keyOf = (studentId: number, licenseId: number) => `${studentId}-${licenseId}`

export const examNotes = records((school) => {
  // Some hundred of a large school, and enough of a small one.
  const readyFrom = school.size === 'large' ? 68 : 51
  const all = school.students.flatMap(({ id, licensesIds, hasDocumentsApproved, progress }) =>
    licensesIds.map((licenseId): ExamNote => {
      // Without a progress record the student counts as 0 percent, and so as not ready.
      const driven = progress.find((one) => one.id === licenseId)?.pivot.practiceProgress ?? 0
      // Student 32 gets priority 2, as 32 divides by 16, and with approved documents a period from
      // day(-349), as 3616 leaves 349. The remainder is at most 362, which keeps these periods
      // within their year. Ids that divide by 5 get none.
      return {
        studentId: id,
        licenseId,
        readyForExam: driven >= readyFrom,
        priorityScore: id % 16 ? 0 : 2,
        examiningPeriodStartedAt: hasDocumentsApproved && id % 5 ? day(-((id * 113) % 363)) : null,
      }
    }),
  )
  return new Map(all.map((note) => [keyOf(note.studentId, note.licenseId), note]))
})

/** Nobody has noted anything yet about licences that were chosen later. */
export const examNote = (school: School, studentId: number, licenseId: number): ExamNote =>
  examNotes(school).get(keyOf(studentId, licenseId)) ?? {
    studentId,
    licenseId,
    readyForExam: false,
    priorityScore: 0,
    examiningPeriodStartedAt: null,
  }

/**
 * Negative once the year is over; callers decide what that means.
 */
export const daysLeft = (startedAt: string) => differenceInDays(addYears(parseISO(startedAt), 1), new Date())

/** Whole weeks until the exams must be passed; null when nobody knows when the period began. */
export function examiningPeriods(
  school: School,
  { id, licensesIds }: Student,
): Record<number, number | null> {
  const weeks = licensesIds.map((licenseId) => {
    const startedAt = examNote(school, id, licenseId).examiningPeriodStartedAt
    // Rounded down, so 34 days are 4 weeks and 35 are 5. A period that has run out shows as 0, not
    // as a negative number.
    return [licenseId, startedAt ? Math.max(0, Math.floor(daysLeft(startedAt) / 7)) : null]
  })
  return Object.fromEntries(weeks) as Record<number, number | null>
}

function note({ school, params }: Request, licenseId: unknown, changes: Partial<ExamNote>) {
  const { id } = find(school.students, params.id)
  const all = examNotes(school)
  // The licence may come as text or number, so it is made a number for key and note alike. Fields
  // that aren't in changes keep their value, and a first note starts from the blank one.
  all.set(keyOf(id, Number(licenseId)), { ...examNote(school, id, Number(licenseId)), ...changes })
}

export const examNoting = only(['school-administrator', 'teacher'], {
  'PATCH /students/:id/licenses/:licenseId/set-ready-for-exam': (request) =>
    note(request, request.params.licenseId, { readyForExam: flag(request.body.status) }),
  'PATCH /students/:id/licenses/:licenseId/set-exam-priority-score': (request) => {
    const priorityScore = number(request.body.score)
    // A missing score fails isInteger and is refused like one out of range.
    if (!Number.isInteger(priorityScore) || priorityScore! < 0 || priorityScore! > 1000)
      refuse({ score: 'Bitte geben Sie eine ganze Zahl von 0 bis 1000 an.' })
    note(request, request.params.licenseId, { priorityScore: priorityScore! })
  },
  'PUT /students/:id/set-examining-period-start-date': (request) => {
    // Here the licence comes in the body, not in the address.
    const { licenseId, date } = request.body
    note(request, licenseId, { examiningPeriodStartedAt: String(date) })
  },
})
