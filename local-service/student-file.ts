/*
 * Builds the full file of one student for administrators, fresh on each request. fileOf starts
 * from the stored student and adds what other modules work out, such as costs, unbilled services,
 * exams, notes and teachers. priceListsOf, lessonPrices and licensesOf supply the parts that need
 * joining with the school's reference data. Nothing here writes to the student or the school
 * itself.
 */
import type { StudentFileRecord } from '../src/services/StudentFileRecord'
import { find, only } from './answers'
import { german } from './dates'
import { costsOf } from './payments/costs'
import { unbilled } from './payments/invoices'
import { appointmentsFor, progressIn, requirementsOf } from './education-progress'
import { examiningPeriods, examNote } from './exam-notes'
import { parentsCount } from './families'
import { addressOf, type Student } from './people'
import { platformFacts } from './products/learning-platform'
import { lessonPriceFor } from './products/prices'
import { notes } from './student-notes'
import { lessonTypes, licenses, offices, priceLists } from './reference-data'
import type { School } from './school'

/**
 * A null or empty date is passed on as it is, so german only sees real values.
 */
const dayText = (date: string | null) => date && german(date)

/**
 * Gives no, one or two entries, the current list before the scheduled one. The current list counts
 * from the day the student was created; the scheduled one has only a day, so midnight is appended.
 */
export function priceListsOf(
  school: School,
  { priceCategoryId, createdAt, scheduledPriceCategory }: Student,
) {
  const named = (id: number, since: string, isCurrent: boolean) => ({
    id,
    name: find(priceLists(school), id).name,
    since,
    isCurrent,
    isScheduled: !isCurrent,
  })
  return [
    ...(priceCategoryId ? [named(priceCategoryId, createdAt, true)] : []),
    ...(scheduledPriceCategory
      ? [named(scheduledPriceCategory.id, `${scheduledPriceCategory.scheduledFrom} 00:00:00`, false)]
      : []),
  ]
}

/**
 * Covers practice lesson types that are not tied to particular licenses. A type that isn't payable
 * is listed at 0 without asking for a price.
 */
const lessonPrices = (school: School, student: Student, licenseId: number) =>
  lessonTypes(school)
    .filter(({ eventTypeId, forLicenses }) => eventTypeId === 'PRACTICE' && !forLicenses)
    .map(({ id: lessonTypeId, name, group, payable }) => ({
      name,
      value: payable === 'payable' ? lessonPriceFor(school, student, { licenseId, lessonTypeId }) : 0,
      event_type_id: 'PRACTICE',
      group: group!,
    }))

/**
 * Follows the order of the school's licenses, not of licensesIds, and an id the school doesn't
 * know is left out.
 */
export function licensesOf(school: School, student: Student) {
  return licenses(school)
    .filter(({ id }) => student.licensesIds.includes(id))
    .map(({ id, name, forTheoryExam, forPractice }) => {
      // An exam is required only if both the student's requirements and the license itself call
      // for it: a license without a theory exam gives false whatever the student's requirement
      // says.
      const { theoryExam, practiceExam } = requirementsOf(school, student, id)
      // Progress is worked out from this student's appointments for this one license, so an exam
      // passed for another doesn't come in through them.
      const { examResults } = progressIn(school, student, id, appointmentsFor(school, student.id, id))
      return {
        id,
        name,
        forTheoryExam,
        forPractice,
        theoryExamRequired: theoryExam && forTheoryExam,
        practiceExamRequired: practiceExam && forPractice,
        theoryExamPassedAt: examResults.theoryExamPassedAt ?? null,
        practiceExamPassedAt: examResults.practiceExamPassedAt ?? null,
        examiningPeriodStartedAt: examNote(school, student.id, id).examiningPeriodStartedAt,
        hasInsights: student.licensesWithInsightsTemplate.some(({ licenseId }) => licenseId === id),
      }
    })
}

/**
 * The spread has to stay first: later keys such as birthDate, educationStartedAt and notes must
 * win over fields of the same name on the student. Without a price category lessonPrices is an
 * empty object; otherwise it is keyed by license id. mobileDevices is 1 or 0, taken from the push
 * setting rather than a count of devices.
 */
function fileOf(school: School, student: Student): StudentFileRecord {
  const { isPushActive, priceCategoryId } = student
  return {
    ...student,
    birthDate: dayText(student.birthDate),
    educationStartedAt: dayText(student.educationStartedAt),
    fullAddress: addressOf(student),
    redazIdoVurezLicense: platformFacts(school, student),
    costsOverview: costsOf(school, student),
    servicesCount: unbilled(school, student).length,
    invoiceAddress: null,
    priceLists: priceListsOf(school, student),
    lessonPrices: priceCategoryId
      ? Object.fromEntries(student.licensesIds.map((id) => [id, lessonPrices(school, student, id)]))
      : {},
    licenses: licensesOf(school, student),
    licensesIdsWithExaminingPeriodInWeeks: examiningPeriods(school, student),
    office: offices(school).find(({ id }) => id === student.officeId)?.name ?? null,
    mobileDevices: Number(isPushActive),
    elternAccounts: parentsCount(school, student.id),
    notes: notes(school).filter(({ studentId }) => studentId === student.id),
    teachers: school.teachers.filter(({ id }) => student.teachersIds.includes(id)),
  }
}

/**
 * The role check wraps the whole table, so a route added here is for administrators only as well.
 */
export const studentFile = only(['school-administrator'], {
  'GET /students-directory/students/:id': ({ school, params }) =>
    fileOf(school, find(school.students, params.id)),
})
