/*
 * Keeps the evaluations of driven lessons and answers the routes with which staff and students
 * read, rate and publish them. Staff begin an evaluation, rate items and publish; where
 * self-evaluation is on, the student then rates the same items and publishes too. Requests pass
 * from given (may the user see the lesson) to known (is there an evaluation for them) to open (may
 * they change it now). The lesson carries a short copy of the evaluation's state, which mark must
 * renew whenever that state changes. Published evaluations feed the student's progress and
 * completed items.
 */
import type { EvaluationRecord, InsightsTemplateRecord, RatingRecord } from '../src/services/InsightsApi'
import {
  add,
  find,
  flag,
  forbid,
  form,
  isStaff,
  notFound,
  ofStudents,
  only,
  records,
  Refusal,
  remove,
  samples,
  text,
  type Answers,
  type Request,
} from './answers'
import { withArchived } from './appointment-rules'
import { allAppointments, idsOf, isDriven, type Appointment } from './appointments'
import { templates } from './evaluation-templates'
import { dice } from './people'
import type { School } from './school'

/**
 * Stored without the lesson, which withLesson joins on reading, so that the answer shows the
 * lesson as it is now.
 */
type Evaluation = Omit<EvaluationRecord, 'appointmentData'>

/** What holds for the lesson's licence; without an assignment, the template that is made for it. */
function startOf(school: School, { id, licenseId, studentId }: Appointment) {
  // The student's own assignment wins over a template that merely fits the licence. With neither,
  // no evaluation can begin.
  const student = find(school.students, studentId)
  const assigned = student.licensesWithInsightsTemplate.find((one) => one.licenseId === licenseId)
  const fitting = templates(school).find(({ licenses }) => licenses.some((one) => one.id === licenseId))
  return {
    appointmentId: id,
    templateId: assigned?.templateId ?? fitting?.id ?? notFound(),
    selfEvaluation: assigned?.selfEvaluation ?? false,
    comment: null,
    drivingArea: null,
    isPublished: false,
    isPublishedByStudent: false,
    items: [],
  }
}

const comments = ['Sicher gefahren.', 'Der Schulterblick fehlt noch oft.', null]

/** What was rated in the lessons of the last weeks. */
function past(school: School, lesson: Appointment): Evaluation {
  // The lesson must have an evaluation; the caller sees to that. Its id is kept, so that lesson
  // and evaluation point to each other.
  const { id, isPublished } = lesson.evaluation!
  // The rolls are drawn in a fixed order, first one per item of the template, then those of the
  // chosen items. An extra roll in between changes all later ratings.
  const roll = dice(id + 1)
  const begun = startOf(school, lesson)
  const { items } = find(templates(school), begun.templateId)
  // Only where staff have published and self-evaluation is on, and then for ids with remainder 2
  // or 3: 6 and 7 are done by the student, 4 and 5 still wait.
  const isPublishedByStudent = isPublished && begun.selfEvaluation && id % 4 > 1
  const ratings = items
    .filter(() => roll(4) === 0)
    .map((item): RatingRecord => {
      // A roll of 3 gives 5, the only score that can also become final. A studentScore of 0 means
      // that the student hasn't rated yet.
      const score = 2 + roll(4)
      return {
        itemId: item.id,
        evaluationId: id,
        score,
        studentScore: isPublishedByStudent ? 2 + roll(4) : 0,
        comment: null,
        isFinal: score === 5 && roll(4) === 0,
      }
    })
  return {
    ...begun,
    id,
    isPublished,
    isPublishedByStudent,
    items: ratings,
    comment: comments[id % 3]!,
    drivingArea: id % 2 ? 'Altona' : null,
  }
}

/**
 * Built from the lessons that already carry an evaluation; later ones are added by begin.
 */
const evaluations = records((school): Evaluation[] =>
  allAppointments(school).flatMap((lesson) => (lesson.evaluation ? [past(school, lesson)] : [])),
)

const lessonOf = (school: School, { appointmentId }: Evaluation) =>
  find(allAppointments(school), appointmentId)

const withLesson = (school: School, evaluation: Evaluation) => ({
  ...evaluation,
  appointmentData: lessonOf(school, evaluation),
})

/** What counts in a student's progress, oldest first. */
export const publishedEvaluations = (school: School, studentId: number, licenseId?: number) =>
  evaluations(school)
    .filter(({ isPublished }) => isPublished)
    .map((evaluation) => withLesson(school, evaluation))
    .filter(
      ({ appointmentData: lesson }) =>
        !lesson.deletedAt &&
        (!licenseId || lesson.licenseId === licenseId) &&
        idsOf(lesson).includes(studentId),
    )
    .sort((one, other) => (one.appointmentData.start < other.appointmentData.start ? -1 : 1))

/** Items that carry the final mark of a published evaluation. */
export const completedItems = (school: School, studentId: number, licenseId: number) => [
  ...new Set(
    publishedEvaluations(school, studentId, licenseId)
      .flatMap(({ items }) => items)
      .filter(({ isFinal }) => isFinal)
      .map(({ itemId }) => itemId),
  ),
]

/**
 * The student's turn: staff have published, and the student is asked but hasn't published yet.
 */
const isAwaiting = ({ isPublished, selfEvaluation, isPublishedByStudent }: Evaluation) =>
  isPublished && selfEvaluation && !isPublishedByStudent

/** The lesson of the address, if the user may know how it went. */
function given(request: Request): Appointment {
  const lesson = find(allAppointments(request.school), withArchived(request).id)
  // Others get the same answer as for a lesson that doesn't exist, so they don't learn that there
  // is one.
  return isStaff(request) || idsOf(lesson).includes(request.studentId!) ? lesson : notFound()
}

/** Students learn of an evaluation when it is published. */
function known(request: Request) {
  const { id } = given(request)
  const evaluation = evaluations(request.school).find(({ appointmentId }) => appointmentId === id)
  // An unpublished evaluation looks to students as if there were none; callers turn undefined into
  // null or into not found.
  return evaluation && (isStaff(request) || evaluation.isPublished) ? evaluation : undefined
}

/** Staff rate until they publish; where it is collected, the student rates then. */
function open(request: Request): Evaluation {
  const evaluation = known(request) ?? notFound()
  // This user type can read an evaluation through known but not change it.
  if (request.user.type === 'elter') forbid()
  // The same publication closes the evaluation for staff and opens it for the student. Without
  // self-evaluation it is closed for both.
  if (isStaff(request) ? evaluation.isPublished : !isAwaiting(evaluation))
    throw new Refusal(422, 'Die Bewertung ist veröffentlicht und kann nicht mehr geändert werden.')
  return evaluation
}

/** The lesson's own record says whether it has an evaluation. */
function mark(school: School, evaluation: Evaluation) {
  const { id, isPublished } = evaluation
  // Writes a new short copy into the lesson, without ratings. Call it after isPublished has
  // changed, or the lesson keeps the old state.
  lessonOf(school, evaluation).evaluation = { id, isPublished }
}

function begin({ school }: Request, lesson: Appointment) {
  if (!isDriven(lesson)) throw new Refusal(422, 'Nur gefahrene Fahrstunden können bewertet werden.')
  // Added before it is marked, since mark needs the id that the new evaluation only has once it is
  // stored.
  const evaluation = add(evaluations(school), startOf(school, lesson))
  mark(school, evaluation)
  return evaluation
}

const ratingFields = { score: Number, isFinal: flag, comment: text }

/**
 * The id comes from the address as text, so it is turned into a number before comparing.
 */
const ratingOf = ({ items }: Evaluation, itemId: unknown) =>
  items.find((one) => one.itemId === Number(itemId)) ?? notFound()

/** Until students have published, the score is their own. */
const asToBeRated = (rating: RatingRecord) => ({ ...rating, score: rating.studentScore, studentScore: 0 })

/** The part of a template that a student is to rate. */
function ratedPart(template: InsightsTemplateRecord, evaluation: Evaluation): InsightsTemplateRecord {
  // Students rate only what staff have rated, so items without a rating drop out.
  const items = template.items.filter(({ id }) => evaluation.items.some(({ itemId }) => itemId === id))
  const parents = new Map(template.categories.map(({ id, parentId }) => [id, parentId]))
  const kept = new Set<number>()
  // Climbs from each item's category to the root, so that no kept category loses its parent. An
  // item in Abbiegen (1004) keeps 1004, 1003 and 1002; the null parent ends the climb.
  for (const { categoryId } of items)
    for (let id: number | null = categoryId; id; id = parents.get(id) ?? null) kept.add(id)
  return { ...template, items, categories: template.categories.filter(({ id }) => kept.has(id)) }
}

const drivingAreas = samples(() =>
  ['Altona', 'Eimsbüttel', 'Hafencity', 'Wandsbek'].map((area, index) => ({ id: index + 1, area })),
)

/**
 * Adds an area that was typed in for the first time to the suggestions. The spelling must match
 * exactly to count as known.
 */
function remember(school: School, area: string | null) {
  const areas = drivingAreas(school)
  if (area && !areas.some((one) => one.area === area)) add(areas, { area })
}

const ofStaff = only(['school-administrator', 'teacher'], {
  'GET /insights/templates': ({ school }) => templates(school),

  'DELETE /insights/appointment/:id/evaluation': (request) => {
    // Goes through known, not open, so staff can delete a published evaluation too.
    const evaluation = known(request) ?? notFound()
    remove(evaluations(request.school), evaluation.id)
    // Without this the lesson would still point to the deleted evaluation.
    lessonOf(request.school, evaluation).evaluation = null
  },

  'POST /insights/appointment/:id/evaluation/items': (request) => {
    const evaluation = open(request)
    const { id: evaluationId, templateId, items } = evaluation
    // The item must belong to the evaluation's template, or it isn't found.
    const { id: itemId } = find(find(templates(request.school), templateId).items, request.body.itemId)
    const rating = { itemId, evaluationId, studentScore: 0, ...form(request.body, ratingFields) }
    // Rating an item again replaces its rating, so there is at most one per item. The new one
    // moves to the end and its studentScore starts at 0.
    evaluation.items = [...items.filter((one) => one.itemId !== itemId), rating]
  },
  'DELETE /insights/appointment/:id/evaluation/items/:item': (request) => {
    const evaluation = open(request)
    const rating = ratingOf(evaluation, request.params.item)
    evaluation.items = evaluation.items.filter((one) => one !== rating)
  },

  'DELETE /insights/appointment/:id/evaluation/publication': (request) => {
    // open would refuse staff here, because the evaluation is published. With self-evaluation
    // there is no way back, as the student may have begun to rate.
    const evaluation = known(request) ?? notFound()
    if (!evaluation.isPublished || evaluation.selfEvaluation)
      throw new Refusal(422, 'Die Veröffentlichung kann nicht zurückgenommen werden.')
    evaluation.isPublished = false
    mark(request.school, evaluation)
  },

  'GET /insights/progress/:student/license/:license/completed-items': ({ school, params }) =>
    completedItems(school, Number(params.student), Number(params.license)),

  'GET /school/driving-areas': ({ school, query }) => {
    const search = (text(query.search) ?? '').toLowerCase()
    return drivingAreas(school).filter(({ area }) => area.toLowerCase().includes(search))
  },
  'DELETE /school/driving-areas/:id': ({ school, params }) => remove(drivingAreas(school), params.id),
})

/** How lessons went. */
export const lessonEvaluations: Answers = {
  ...ofStaff,

  'GET /insights/templates/:template': (request) => {
    const { school, params, query } = request
    const template = find(templates(school), params.template)
    if (!flag(query.awaitingEvaluation)) return template
    // known reads the lesson's id from the address, but here the address holds the template's. The
    // copied request puts the id from the query in its place.
    const lesson = { ...request, params: { id: String(query.appointmentId) } }
    return ratedPart(template, known(lesson) ?? notFound())
  },

  'GET /insights/appointment/:id/evaluation/check': (request) => ({ evaluation: known(request) ?? null }),
  'GET /insights/appointment/:id/evaluation': (request) => {
    // For staff this read also writes: opening a driven lesson without an evaluation begins one.
    // The check route above only looks.
    const evaluation = known(request) ?? (isStaff(request) ? begin(request, given(request)) : notFound())
    // While students still have to rate, they get their own score in place of the staff's, so they
    // don't see it beforehand.
    const isToBeRated = !isStaff(request) && isAwaiting(evaluation)
    return {
      ...withLesson(request.school, evaluation),
      items: isToBeRated ? evaluation.items.map(asToBeRated) : evaluation.items,
    }
  },

  'PUT /insights/appointment/:id/evaluation/items/:item': (request) => {
    const rating = ratingOf(open(request), request.params.item)
    const sent = form(request.body, ratingFields)
    // Changes the stored rating in place. From students only the score is taken, and it lands in
    // studentScore; comment and final mark stay with staff.
    Object.assign(rating, isStaff(request) ? sent : { studentScore: sent.score })
  },

  'POST /insights/appointment/:id/evaluation/publication': (request) => {
    const { school, body } = request
    const evaluation = open(request)
    if (!isStaff(request)) {
      // A score of 0 counts as not rated, so a single open item holds back the publication.
      if (evaluation.items.some(({ studentScore }) => !studentScore))
        throw new Refusal(422, 'Bitte bewerten Sie zuerst alle Punkte.')
      // The lesson's copy holds only isPublished, which doesn't change here, so mark isn't needed.
      evaluation.isPublishedByStudent = true
      return
    }
    // A request that doesn't mention the area keeps the old one, while the comment is replaced in
    // any case.
    const drivingArea = 'drivingArea' in body ? text(body.drivingArea) : evaluation.drivingArea
    Object.assign(evaluation, { comment: text(body.comment), drivingArea, isPublished: true })
    remember(school, drivingArea)
    mark(school, evaluation)
  },

  ...ofStudents({
    'GET /insights/progress/:id/licenses': ({ school, params }) =>
      publishedEvaluations(school, Number(params.id)).filter(isAwaiting),
  }),
}
