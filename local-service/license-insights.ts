/*
 * Assigns evaluation templates to a student's licences and works out the progress from published
 * evaluations. An assignment costs one credit, and revoking it in time gives the credit back.
 * `licenseInsights` does the calculation for both the progress view and the PDF. The handlers
 * first pass through `studentAndLicense`, so a licence that the student doesn't have ends there.
 * What a student sees can differ from what staff see, because ratings may be held back.
 */
import { addDays, parseISO, startOfDay } from 'date-fns'
import type { InsightsLicenseProgress } from '../src/services/InsightsApi'
import {
  find,
  flag,
  isStaff,
  notFound,
  number,
  ofStudents,
  only,
  Refusal,
  refuse,
  type Request,
} from './answers'
import { templates } from './evaluation-templates'
import { completedItems, publishedEvaluations } from './evaluations'
import { asCause, changeCredits, checkCredits } from './payments/credits'
import { pdf } from './pdf'
import type { Student } from './people'
import { licenses } from './reference-data'
import type { School } from './school'
import { signatureName } from './student-documents'

/**
 * An empty list gives 0, so progress without items or ratings doesn't become NaN.
 */
const average = (numbers: number[]) =>
  numbers.length ? numbers.reduce((sum, one) => sum + one, 0) / numbers.length : 0

/** What the published evaluations of a licence say. Students who are still to rate a lesson don't see how it was rated. */
export function licenseInsights(
  school: School,
  student: Student,
  licenseId: number,
  isForStaff: boolean,
): InsightsLicenseProgress | undefined {
  const assigned = student.licensesWithInsightsTemplate.find((one) => one.licenseId === licenseId)
  if (!assigned) return undefined
  const { categories, items } = find(templates(school), assigned.templateId)
  const finishedItems = completedItems(school, student.id, licenseId)
  const evaluations = publishedEvaluations(school, student.id, licenseId).map((evaluation) => {
    // With self-evaluation the student rates first. Until that is published, the instructor's
    // scores are withheld from everybody but staff.
    const isHidden = !isForStaff && evaluation.selfEvaluation && !evaluation.isPublishedByStudent
    const score = average(evaluation.items.map((rating) => rating.score)).toFixed(1)
    return { ...evaluation, isHidden, score: isHidden ? '' : score }
  })

  // Lists the ratings for each item of the template. A hidden one keeps its place with null
  // values, and `requireStudentScore` tells that the student's own rating is awaited. Evaluations
  // keep their order, which must run from old to new because `percentOf` takes the last one as the
  // latest.
  const evaluationsByItem = Object.fromEntries(
    items.map(({ id }) => [
      id,
      evaluations.flatMap((evaluation) =>
        evaluation.items
          .filter(({ itemId }) => itemId === id)
          .map(({ score, studentScore, comment, isFinal }) => ({
            id: evaluation.id,
            ...(evaluation.isHidden
              ? { score: null, studentScore: null, comment: null, isFinal: false }
              : { score, studentScore, comment, isFinal }),
            requireStudentScore: evaluation.isHidden,
          })),
      ),
    ]),
  )

  /** The latest rating of each item counts. */
  const percentOf = (chosen: { id: number }[]) =>
    Math.round(
      average(
        chosen.map(({ id }) =>
          finishedItems.includes(id) ? 100 : 20 * (evaluationsByItem[id]!.at(-1)?.score ?? 0),
        ),
      ),
    )
  // Climbs from a category through its parents, so an item in a subcategory counts for each
  // category above it. The climb ends at null or at an unknown parent; it needs parents that don't
  // form a circle.
  const isWithin = (categoryId: number | null, ancestor: number): boolean =>
    categoryId === ancestor ||
    (categoryId !== null &&
      isWithin(categories.find(({ id }) => id === categoryId)?.parentId ?? null, ancestor))

  // Scores up to 5 become percentages by a factor of 20. A finished item (100), one rated 3 (60)
  // and an unrated one (0) give 160 / 3, rounded to 53. Hidden evaluations count neither in
  // `averageScore` nor with their items. A visible average of `0.0` does count, since it is a
  // non-empty string.
  return {
    licenseId,
    insightsTemplateId: assigned.templateId,
    selfEvaluation: assigned.selfEvaluation,
    overallProgress: percentOf(items),
    averageScore: average(evaluations.flatMap(({ score }) => (score ? Number(score) : []))).toFixed(1),
    evaluations: evaluations.map(({ isHidden, ...evaluation }) => ({
      ...evaluation,
      items: isHidden ? [] : evaluation.items,
    })),
    categoriesProgress: Object.fromEntries(
      categories.map(({ id }) => [id, percentOf(items.filter(({ categoryId }) => isWithin(categoryId, id)))]),
    ),
    evaluationsByItem,
    finishedItems,
  }
}

/**
 * Both must exist, and the licence must also be one of the student's own.
 */
function studentAndLicense({ school, params }: Request) {
  const student = find(school.students, params.id)
  const license = find(licenses(school), params.license)
  return student.licensesIds.includes(license.id) ? { student, license } : notFound()
}

const ofStaff = only(['school-administrator', 'teacher'], {
  'GET /insights/template-pdf/student/:id/license/:license': (request) => {
    const { school, query } = request
    const { student, license } = studentAndLicense(request)
    // Passes true for staff, so the PDF includes ratings that the student can't see yet.
    const { insightsTemplateId, evaluations, averageScore, overallProgress } =
      licenseInsights(school, student, license.id, true) ?? notFound()
    const signature = signatureName(school, query.signatureId)
    return pdf(`Diagrammkarte ${student.fullName}`, [
      `Klasse: ${license.name}`,
      `Vorlage: ${find(templates(school), insightsTemplateId).name}`,
      `Gesamtfortschritt: ${overallProgress} %`,
      `Bewertete Termine: ${evaluations.length}, im Durchschnitt ${averageScore}`,
      ...(signature ? ['', `Unterschrieben von ${signature}`] : []),
    ])
  },
})

const ofTheOffice = only(['school-administrator'], {
  'POST /insights/assignment/:id/license/:license': (request) => {
    const { school, body } = request
    const { student, license } = studentAndLicense(request)
    const template = templates(school).find(({ id }) => id === number(body.template))
    if (!template) refuse({ template: 'Bitte wählen Sie eine Vorlage.' })
    // A licence holds one template at a time. To change it, the old assignment has to be revoked
    // first.
    if (student.licensesWithInsightsTemplate.some(({ licenseId }) => licenseId === license.id))
      throw new Refusal(422, 'Diese Klasse hat schon eine Vorlage.')
    // Comes after the other checks and before the student is changed, so a refusal leaves no
    // half-made assignment. The credit is taken once the assignment is in place.
    checkCredits(school, 1)
    const assignment = {
      licenseId: license.id,
      templateEnabledAt: new Date().toISOString(),
      templateId: template.id,
      selfEvaluation: flag(body.selfEvaluation),
    }
    student.licensesWithInsightsTemplate = [...student.licensesWithInsightsTemplate, assignment]
    student.hasInsightsEnabled = true
    changeCredits(request, { type: 'insights_template_assignment', amount: -1, ...asCause(student) })
    return assignment
  },

  'DELETE /insights/assignment/:id/license/:license': (request) => {
    const { student, license } = studentAndLicense(request)
    const assignment =
      student.licensesWithInsightsTemplate.find(({ licenseId }) => licenseId === license.id) ?? notFound()
    // The day of assignment and the seven after it are open for revocation. A template assigned on
    // the 1st at 15:00 can be revoked until the end of the 8th, since the limit is the start of
    // the 9th.
    if (new Date() >= addDays(startOfDay(parseISO(assignment.templateEnabledAt)), 8))
      throw new Refusal(422, 'Die Frist für den Widerruf ist abgelaufen.')
    const others = student.licensesWithInsightsTemplate.filter((one) => one !== assignment)
    // The flag must follow the list: it stays true while another licence still has a template.
    Object.assign(student, { licensesWithInsightsTemplate: others, hasInsightsEnabled: others.length > 0 })
    changeCredits(request, { type: 'insights_template_revocation', amount: 1, ...asCause(student) })
  },
})

export const insightsOfLicenses = {
  ...ofStaff,
  ...ofTheOffice,
  ...ofStudents({
    'GET /insights/progress/:id/license/:license': (request) => {
      const { student, license } = studentAndLicense(request)
      // The role of the person asking decides whether unpublished self-evaluations hide their
      // scores.
      const progress = licenseInsights(request.school, student, license.id, isStaff(request))
      if (!progress) throw new Refusal(400, 'Für diese Klasse ist keine Vorlage zugewiesen.')
      return progress
    },
  }),
}
