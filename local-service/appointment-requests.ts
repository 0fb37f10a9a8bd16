import { find, isStaff, notFound, only, Refusal, type Answers, type Request } from './answers'
import { checkNotice, mayDelete, remove } from './appointment-changes'
import { answerOf, filled, forbid, given, makeRoom, tell } from './appointment-rules'
import { allAppointments, hasFreeSeats, idOf, idsOf } from './appointments'
import { charge, giveBack, recharge } from './payments/lessons'

const ofStaff = only(['school-administrator', 'teacher'], {
  'PUT /appointments/placeholders/:id/confirm': (request) => {
    const slot = given(request, 'PLACEHOLDER')
    const lesson = filled(request, 'PRACTICE', slot)
    makeRoom(request, lesson)
    Object.assign(slot, lesson, { status: 'ACCEPTED', isRequested: false })
    charge(request, slot)
    return tell(request, 'PlaceholderConfirmed', slot)
  },

  'PUT /appointments/practices/:id/confirm': (request) => {
    const lesson = given(request, 'PRACTICE')
    const confirmed = filled(request, 'PRACTICE', lesson)
    makeRoom(request, confirmed)
    const before = { ...lesson }
    recharge(request, before, Object.assign(lesson, confirmed, { status: 'ACCEPTED', isRequested: false }))
    return tell(request, 'PracticeRequestConfirmed', lesson)
  },

  'PUT /appointments/theories/:id/confirm': (request) => {
    const theory = given(request, 'THEORY')
    const [id] = request.body.studentsIds as number[]
    const wasScannedWithQR = Boolean(request.body.wasScannedWithQR)
    theory.studentsIds = theory.studentsIds.map((one) =>
      id !== undefined && idOf(one) === id ? { id, isPresent: true, wasScannedWithQR } : one,
    )
    return tell(request, 'AppointmentUpdated', theory)
  },
})

/** Whom a request is about. Students act for themselves; parents only read along. */
function participants({ user, studentId, body }: Request): number[] {
  const ids = (body.studentsIds as number[] | undefined) ?? []
  if (user.type === 'elter' || (studentId !== undefined && ids.some((id) => id !== studentId))) forbid()
  return studentId === undefined ? ids : [studentId]
}

const participant = (request: Request): number => participants(request)[0] ?? notFound()

/** Students ask for lessons and join them; staff answer. */
export const appointmentRequests: Answers = {
  ...ofStaff,

  'POST /appointments/placeholders/:id/request': (request) => {
    const id = participant(request)
    const slot = given(request, 'PLACEHOLDER')
    if (slot.isRequested && !slot.hasMultipleRequestsAllowed)
      throw new Refusal(422, 'Dieser Termin wurde gerade vergeben.')
    const { licenseId, meetingPlace } = request.body as { licenseId: number; meetingPlace: string }
    const others = slot.studentsIds.filter((one) => idOf(one) !== id)
    slot.studentsIds = [...others, { id, licenseId, meetingPlace }]
    slot.isRequested = true
    tell(request, 'PlaceholderRequested', slot)
    return answerOf(request, slot)
  },

  'DELETE /appointments/placeholders/:id/decline': (request) => {
    if (request.user.type === 'elter') forbid()
    const slot = given(request, 'PLACEHOLDER')
    slot.studentsIds = slot.studentsIds.filter((one) => !isStaff(request) && idOf(one) !== request.studentId)
    slot.isRequested = slot.studentsIds.length > 0
    tell(request, 'PlaceholderDeclined', slot)
    return answerOf(request, slot)
  },

  'DELETE /appointments/practices/:id/decline': (request) => {
    const lesson = given(request, 'PRACTICE')
    if (lesson.status !== 'REQUESTED') throw new Refusal(422, 'Der Termin ist keine Anfrage mehr.')
    mayDelete(request, lesson)
    return { deleted: [lesson.id], created: remove(request, lesson, 'PracticeRequestDeclined') }
  },

  'POST /appointments/theories/:id/subscribe': (request) => {
    // Students no longer see a lesson that has just filled up, but learn why they can't join.
    const lesson = find(allAppointments(request.school), request.params.id)
    const joining = participants(request).filter((one) => !idsOf(lesson).includes(one))
    if (joining.length && !hasFreeSeats(lesson)) throw new Refusal(422, 'Es ist kein Platz mehr frei.')
    const theory = given(request, 'THEORY')
    const wasScannedWithQR = Boolean(request.body.wasScannedWithQR)
    for (const id of joining) {
      if (!hasFreeSeats(theory)) throw new Refusal(422, 'Es ist kein Platz mehr frei.')
      theory.studentsIds = [...theory.studentsIds, { id, isPresent: wasScannedWithQR, wasScannedWithQR }]
    }
    tell(request, 'TheoryParticipantAdded', theory)
    return answerOf(request, theory)
  },

  'DELETE /appointments/theories/:id/unsubscribe': (request) => {
    const leaving = participants(request)
    const theory = given(request, 'THEORY')
    theory.studentsIds = theory.studentsIds.filter((one) => !leaving.includes(idOf(one)))
    tell(request, 'TheoryParticipantRemoved', theory)
    return answerOf(request, theory)
  },

  'POST /appointments/simulators/:id/subscribe': (request) => {
    const id = participant(request)
    const session = given(request, 'SIMULATOR')
    if (session.studentsIds.length) throw new Refusal(422, 'Dieser Termin wurde gerade vergeben.')
    const { licenseId, lessonTypeId } = request.body as { licenseId: number; lessonTypeId: number }
    Object.assign(session, { studentsIds: [id], licenseId, lessonTypeId })
    charge(request, session)
    tell(request, 'SimulatorSubscribed', session)
    return answerOf(request, session)
  },

  'DELETE /appointments/simulators/:id/unsubscribe': (request) => {
    if (request.user.type === 'elter') forbid()
    const session = given(request, 'SIMULATOR')
    if (!isStaff(request)) checkNotice(request, session)
    giveBack(request, session, 'simulator_cancelled')
    Object.assign(session, { studentsIds: [], licenseId: null })
    tell(request, 'SimulatorUnsubscribed', session)
    return answerOf(request, session)
  },
}
