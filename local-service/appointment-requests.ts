import type { Participant } from '../src/entities/AppointmentEntity'
import { find, forbid, isStaff, notFound, only, Refusal, type Answers, type Request } from './answers'
import { checkNotice, mayDelete, remove } from './appointment-changes'
import { notifyAbout, peopleOf } from './appointment-notifications'
import { answerOf, checkLimits, filled, given, makeRoom, tell } from './appointment-rules'
import { allAppointments, hasFreeSeats, idOf, idsOf } from './appointments'
import { charge, giveBack, recharge } from './payments/lessons'

const ofStaff = only(['school-administrator', 'teacher'], {
  'PUT /appointments/placeholders/:id/confirm': (request) => {
    const slot = given(request, 'PLACEHOLDER')
    // The price of what the student has asked for is still to be checked.
    const lesson = filled(request, 'PRACTICE', { ...slot, lessonTypeId: null })
    makeRoom(request, lesson)
    const refused = peopleOf(request, slot).filter((person) => !peopleOf(request, lesson).includes(person))
    notifyAbout(request, 'PlaceholderDeclinedNotification', slot, refused)
    Object.assign(slot, lesson, { status: 'ACCEPTED', isRequested: false })
    charge(request, slot)
    notifyAbout(request, 'PlaceholderConfirmedNotification', slot)
    return tell(request, 'PlaceholderConfirmed', slot)
  },

  'PUT /appointments/practices/:id/confirm': (request) => {
    const lesson = given(request, 'PRACTICE')
    const confirmed = filled(request, 'PRACTICE', lesson)
    makeRoom(request, confirmed)
    const before = { ...lesson }
    recharge(request, before, Object.assign(lesson, confirmed, { status: 'ACCEPTED', isRequested: false }))
    notifyAbout(request, 'PracticeConfirmedNotification', lesson)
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
    if (request.studentId !== undefined) checkLimits(request, slot)
    const { licenseId, lessonTypeId, meetingPlace } = request.body as {
      licenseId: number
      lessonTypeId?: number
      meetingPlace: string
    }
    const others = slot.studentsIds.filter((one) => idOf(one) !== id)
    slot.studentsIds = [...others, { id, licenseId, meetingPlace }]
    slot.isRequested = true
    // Where several may ask, nobody would know whose it is.
    if (!slot.hasMultipleRequestsAllowed) slot.lessonTypeId = lessonTypeId ?? null
    tell(request, 'PlaceholderRequested', slot)
    notifyAbout(request, 'PlaceholderRequestedNotification', { ...slot, studentsIds: [id] })
    return answerOf(request, slot)
  },

  'DELETE /appointments/placeholders/:id/decline': (request) => {
    if (request.user.type === 'elter') forbid()
    const slot = given(request, 'PLACEHOLDER')
    const stays = (one: Participant) => !isStaff(request) && idOf(one) !== request.studentId
    const declined = slot.studentsIds.filter((one) => !stays(one))
    slot.studentsIds = slot.studentsIds.filter(stays)
    slot.isRequested = slot.studentsIds.length > 0
    slot.lessonTypeId = null
    tell(request, 'PlaceholderDeclined', slot)
    notifyAbout(request, 'PlaceholderDeclinedNotification', { ...slot, studentsIds: declined })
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
    if (joining.length)
      notifyAbout(request, 'TheoryParticipantAddedNotification', { ...theory, studentsIds: joining })
    return answerOf(request, theory)
  },

  'DELETE /appointments/theories/:id/unsubscribe': (request) => {
    const leaving = participants(request)
    const theory = given(request, 'THEORY')
    theory.studentsIds = theory.studentsIds.filter((one) => !leaving.includes(idOf(one)))
    tell(request, 'TheoryParticipantRemoved', theory)
    notifyAbout(request, 'TheoryParticipantRemovedNotification', { ...theory, studentsIds: leaving })
    return answerOf(request, theory)
  },

  'POST /appointments/simulators/:id/subscribe': (request) => {
    const id = participant(request)
    const session = given(request, 'SIMULATOR')
    if (session.studentsIds.length) throw new Refusal(422, 'Dieser Termin wurde gerade vergeben.')
    const { licenseId, lessonTypeId } = request.body as { licenseId: number; lessonTypeId: number }
    Object.assign(session, { studentsIds: [{ id }], licenseId, lessonTypeId })
    charge(request, session)
    tell(request, 'SimulatorSubscribed', session)
    notifyAbout(request, 'SimulatorSubscribedNotification', session)
    return answerOf(request, session)
  },

  'DELETE /appointments/simulators/:id/unsubscribe': (request) => {
    if (request.user.type === 'elter') forbid()
    const session = given(request, 'SIMULATOR')
    if (!isStaff(request)) checkNotice(request, session)
    giveBack(request, session, 'simulator_cancelled')
    notifyAbout(request, 'SimulatorUnsubscribedNotification', session)
    Object.assign(session, { studentsIds: [], licenseId: null, cost: 0 })
    tell(request, 'SimulatorUnsubscribed', session)
    return answerOf(request, session)
  },
}
