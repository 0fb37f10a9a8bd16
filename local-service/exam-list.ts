/*
 * Ranks the students who are ready for a practical exam by a score, and lets administrators set
 * the weights behind it. Each note marked as ready is joined with the student, the progress in the
 * licence and the weeks left in the examining period. Those who can't or needn't be registered
 * drop out. The rest get the sum of the weights whose criterion holds, plus their personal
 * priority. The weights are kept per school; the list itself is computed on every request.
 */
import { find, number, only, records, refuse } from './answers'
import { allAppointments, idsOf, type Appointment } from './appointments'
import { now } from './dates'
import { progressIn, requirementsOf } from './education-progress'
import { daysLeft, examiningPeriods, examNotes } from './exam-notes'
import { licenses } from './reference-data'
import type { School } from './school'

/**
 * The weights to start with and to return to. Its keys also decide which criteria exist and which
 * names a change may carry.
 */
const standard = {
  '10_COMPLETED_PRACTICES': 3,
  '15_PASSED_THEORY_EXAM': 3,
  '20_AUDIT_ORDER_GREEN': 1,
  '25_AUDIT_ORDER_YELLOW': 2,
  '30_AUDIT_ORDER_RED': 4,
  '35_AUDIT_ORDER_NOT_SET': 0,
  '40_FAILED_PRACTICE_EXAM': 1,
}

type Criterion = keyof typeof standard

/**
 * A copy per school, since changes are written into it and the standard must stay as it is for the
 * reset.
 */
const weights = records(() => ({ ...standard }))

const isExam = ({ group }: Appointment) => group === 'exam'

/** The order in which students should be registered for their exams. */
function examList(school: School) {
  // Sorts all appointments by student in one pass, instead of searching them again for each note.
  // Every student starts with an empty list, so the lookup below finds one even without
  // appointments; ids of nobody in the school are skipped.
  const byStudent = new Map<number, Appointment[]>(school.students.map(({ id }) => [id, []]))
  for (const one of allAppointments(school))
    if (!one.deletedAt) for (const id of idsOf(one)) byStudent.get(id)?.push(one)
  const moment = now()

  return [...examNotes(school).values()]
    .filter(({ readyForExam }) => readyForExam)
    .flatMap(({ studentId, licenseId, priorityScore, examiningPeriodStartedAt }) => {
      const student = find(school.students, studentId)
      const own = byStudent.get(studentId)!.filter((one) => !one.licenseId || one.licenseId === licenseId)
      const { theoryExam, practiceExam } = requirementsOf(school, student, licenseId)
      const { theoryTopics, practices, ...progress } = progressIn(school, student, licenseId, own)
      const { theoryExamPassedAt, practiceExamPassedAt, practiceExamsCount } = progress.examResults
      // An unknown beginning doesn't count as run out. Days are needed here, because 0 weeks can
      // still mean up to six days left.
      const hasRunOut = examiningPeriodStartedAt !== null && daysLeft(examiningPeriodStartedAt) <= 0
      const isScheduled = own.some((one) => isExam(one) && one.start > moment)
      // An empty array makes flatMap leave the student out.
      if (student.deletedAt || !student.active || !practiceExam) return []
      if (hasRunOut || isScheduled || practiceExamPassedAt) return []

      const weeks = examiningPeriods(school, student)[licenseId] ?? null
      // At most one of the four order criteria holds, as their ranges don't overlap: 13 weeks are
      // green, 12 and 5 yellow, 4 and 0 red, null is not set.
      const holds: Record<Criterion, boolean> = {
        '10_COMPLETED_PRACTICES': progress.practiceProgress >= 100,
        '15_PASSED_THEORY_EXAM': !theoryExam || Boolean(theoryExamPassedAt),
        '20_AUDIT_ORDER_GREEN': weeks !== null && weeks > 12,
        '25_AUDIT_ORDER_YELLOW': weeks !== null && weeks > 4 && weeks <= 12,
        '30_AUDIT_ORDER_RED': weeks !== null && weeks <= 4,
        '35_AUDIT_ORDER_NOT_SET': weeks === null,
        '40_FAILED_PRACTICE_EXAM': practiceExamsCount > 0,
      }
      // Criteria with weight 0 don't appear in the breakdown at all. With the standard weights,
      // practice done (3), theory passed (3), 10 weeks left (2) and a priority of 2 give 10.
      const breakdown = Object.entries(weights(school))
        .filter(([name, weight]) => weight && holds[name as Criterion])
        .concat(priorityScore ? [['PERSONAL_PRIORITY_SCORE', priorityScore]] : [])
      return {
        student_id: studentId,
        license_id: licenseId,
        studentName: student.fullName,
        licenseName: find(licenses(school), licenseId).name,
        score: breakdown.reduce((sum, [, points]) => sum + points, 0),
        score_breakdown: Object.fromEntries(breakdown),
        examining_period_in_weeks: weeks,
        theoryExamRequired: theoryExam,
        practiceExamRequired: practiceExam,
        progress,
        examOrganization: student.examOrganization?.name ?? null,
      }
    })
    .sort((one, other) => other.score - one.score || one.studentName.localeCompare(other.studentName, 'de'))
}

export const examPlanning = only(['school-administrator'], {
  'GET /exam-list': ({ school }) => examList(school),
  'GET /exam-list-sorting-criteria': ({ school }) => weights(school),
  'PUT /exam-list-sorting-criteria': ({ school, body }) => {
    const sent = Object.keys(standard).map((name) => [name, number(body[name])] as const)
    // A weight that is missing or no number fails isInteger, so a change must send all of them.
    // All wrong ones are gathered, so that the answer can name each.
    const wrong = sent.filter(([, weight]) => !Number.isInteger(weight) || weight! < 0 || weight! > 10)
    if (wrong.length)
      refuse(
        Object.fromEntries(wrong.map(([name]) => [name, 'Bitte geben Sie eine ganze Zahl von 0 bis 10 an.'])),
      )
    Object.assign(weights(school), Object.fromEntries(sent))
  },
  'DELETE /exam-list-sorting-criteria': ({ school }) => {
    // Writes the standard values into the school's object, which keeps its identity.
    Object.assign(weights(school), standard)
  },
})
