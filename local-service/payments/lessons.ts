import { find, refuse, Refusal, type Request } from '../answers'
import { idsOf, type Appointment } from '../appointments'
import { now } from '../dates'
import { discountOf } from '../products/happy-hours'
import { lessonPriceFor } from '../products/prices'
import { lessonTypes } from '../reference-data'
import type { School } from '../school'
import { cents } from './holds'
import { book, updateHold } from './ledger'
import { movements } from './movements'

const isPayable = (school: School, { lessonTypeId }: Appointment) =>
  lessonTypes(school).find(({ id }) => id === lessonTypeId)?.payable === 'payable'

export function costOf(school: School, lesson: Appointment) {
  const { type, duration, studentsIds } = lesson
  const isBooked = ['PRACTICE', 'SIMULATOR'].includes(type) && studentsIds.length > 0
  if (!isPayable(school, lesson) || !isBooked) return 0
  const price = lessonPriceFor(school, learner(school, lesson), lesson) - discountOf(school, lesson)
  return cents((duration / 45) * Math.max(price, 0))
}

/** Who drives, and pays. Others pay by invoice: their lessons have a price, but move no balance. */
const learner = (school: School, lesson: Appointment) => find(school.students, idsOf(lesson)[0])

function move(request: Request, lesson: Appointment, action: string, moneyAmount: number) {
  if (!moneyAmount) return
  const student = learner(request.school, lesson)
  const { id: eventId, licenseId } = lesson
  if (student.quorvia) book(request, student, { action, moneyAmount, eventId, licenseId })
}

/** A theory exam has many learners, each with the own price. It stays as it was entered, and what is deleted gives all back. */
function moveExam(request: Request, exam: Appointment, action: string) {
  const { school } = request
  if (!isPayable(school, exam)) return
  for (const id of idsOf(exam)) {
    const student = find(school.students, id)
    const paid = movements(school)
      .filter(({ eventId, studentId }) => eventId === exam.id && studentId === id)
      .reduce((sum, { moneyAmount }) => sum - moneyAmount, 0)
    const moneyAmount = cents(exam.deletedAt ? paid : -lessonPriceFor(school, student, exam))
    if (student.quorvia && moneyAmount)
      book(request, student, { action, moneyAmount, eventId: exam.id, licenseId: exam.licenseId })
  }
}

/** Charges a lesson, or what it has become dearer or cheaper. An open request costs nothing yet: it holds money. */
export function charge(request: Request, lesson: Appointment, action = 'event_created') {
  const { school } = request
  if (lesson.type === 'THEORY') return moveExam(request, lesson, action)
  if (lesson.status === 'REQUESTED') return updateHold(request, learner(school, lesson))
  const cost = costOf(school, lesson)
  if (cost === lesson.cost) return
  move(request, lesson, action, cents(lesson.cost - cost))
  const { priceCategoryId } = learner(school, lesson)
  Object.assign(lesson, { cost, boughtAt: now(), priceCategoryId })
}

/** Gives back what was paid and not refunded yet. The lesson keeps its cost, for whoever restores it. */
export const giveBack = (request: Request, lesson: Appointment, action = 'event_deleted') =>
  lesson.type === 'THEORY'
    ? moveExam(request, lesson, 'theory_cancelled')
    : move(request, lesson, action, cents(lesson.cost - lesson.refundedAmount))

export const takeAgain = (request: Request, lesson: Appointment) =>
  lesson.type === 'THEORY'
    ? moveExam(request, lesson, 'event_restored')
    : move(request, lesson, 'event_restored', cents(lesson.refundedAmount - lesson.cost))

/** After a change: the lesson costs something else, or somebody else. A missed one stays as it was charged. */
export function recharge(request: Request, before: Appointment, lesson: Appointment) {
  if (lesson.type === 'THEORY') return
  const isOfAnother = idsOf(before)[0] !== idsOf(lesson)[0]
  if (isOfAnother) {
    giveBack(request, before)
    Object.assign(lesson, { cost: 0, refundedAmount: 0 })
  }
  const isMissed = lesson.status && !['ACCEPTED', 'REQUESTED'].includes(lesson.status)
  if (!isMissed) charge(request, lesson, before.cost && !isOfAnother ? 'event_updated' : 'event_created')
  if (before.status === 'REQUESTED') updateHold(request, learner(request.school, before))
}

/** Refunds a missed lesson: an amount, or all that is left of it for the student's joker. */
export function refund(request: Request, lesson: Appointment) {
  const student = learner(request.school, lesson)
  const { useJoker } = request.body
  if (!['MISSED', 'MISSED_PARTIALLY_REFUNDED'].includes(lesson.status ?? ''))
    throw new Refusal(422, 'Nur versäumte Fahrstunden werden erstattet.')
  const open = cents(lesson.cost - lesson.refundedAmount)
  const amount = useJoker ? open : cents(Number(request.body.amount))
  if (useJoker && !student.joker) throw new Refusal(422, 'Der Joker ist schon verbraucht.')
  if (!(amount > 0) || amount > open) refuse({ amount: 'Dieser Betrag kann nicht erstattet werden.' })
  move(request, lesson, useJoker ? 'joker_refunded' : 'refund', amount)
  if (useJoker) student.joker = false
  const status = useJoker
    ? 'JOKER_REFUNDED'
    : amount === open
      ? 'MISSED_REFUNDED'
      : 'MISSED_PARTIALLY_REFUNDED'
  Object.assign(lesson, { status, refundedAmount: cents(lesson.refundedAmount + amount) })
}
