/*
 * Works out from the open event and its stored row which buttons staff get, and ties each to a
 * function of `writes`. The flags are computed first; every entry then carries `isShown`, and the
 * filter at the end keeps the order of the list. What is being edited comes from `event`, whereas
 * missing, refunding and simulator bookings go by the stored row, so unsaved changes don't affect
 * those.
 */
import type { DialogAction } from '@/areas/appointments/dialog/actions'
import { scanAction } from '@/areas/appointments/dialog/staffActions'
import { StudentEntity } from '@/entities/StudentEntity'
import { useAuthStore } from '@/stores/auth'
import { useSchoolStore } from '@/stores/school'
import { eventDuration, groupOf, hasBegun, isMissed, startOf, storedEvent } from './rules/event'
import type { EventWrites } from './useEventWrites'
import type { EventModel } from './useOlderEventsStore'

/** What staff can do with the event in the dialog, from the quietest action to the main one. */
export function staffActions(event: EventModel, writes: EventWrites, scan: () => void): DialogAction[] {
  const { id, type, status, specialType, requests, subscriber, studentsIds, teacherId } = event
  const stored = storedEvent(event)
  const isPractice = type === 'PRACTICE'
  const isRequest = isPractice ? status === 'REQUESTED' : type === 'PLACEHOLDER' && requests.length > 0
  const isBookedSimulator = stored?.eventType === 'SIMULATOR' && stored.studentsIds.length > 0
  // For other staff an exam follows the general rule in `lacks` and needs an instructor.
  const isExam = groupOf(event) === 'exam' && useAuthStore().currentUser?.type === 'school-administrator'

  // A new event has no stored group and can't be missed. Once a signature is stored, it can't
  // either.
  const canBeMissed =
    !isRequest && ['normal', 'special'].includes(stored?.group ?? '') && !stored?.signature && hasBegun(event)
  // Only `MISSED` qualifies, so a lesson that is refunded already offers no second refund.
  const isRefundable = canBeMissed && stored?.status === 'MISSED'

  // What keeps OK locked: an exam or a booked simulator without students, otherwise a missing
  // instructor, except for open simulators and special events other than `STANDARD`.
  function lacks() {
    if (isExam || isBookedSimulator) return !studentsIds.length
    return !teacherId && type !== 'SIMULATOR' && !(type === 'SPECIAL' && specialType !== 'STANDARD')
  }

  // Delete and decline exclude each other, and so do confirm and OK, because their conditions use
  // `isRequest` in opposite ways.
  const actions: (DialogAction & { isShown: boolean })[] = [
    scanAction({ ...event, start: startOf(event), duration: eventDuration(event) }, scan),
    {
      isShown: canBeMissed && !isMissed(event),
      label: 'btn.missed',
      icon: 'mdi-call-missed',
      look: 'quiet',
      question: 'messages.are_your_sure_set_missed_practice',
      run: writes.setMissed,
    },
    {
      isShown: isRefundable && useSchoolStore().hasJoker,
      label: 'btn.joker_refund',
      icon: '$jokerHat',
      look: 'quiet',
      disabled: !StudentEntity.find(studentsIds[0])?.joker,
      run: () => writes.refund(true),
    },
    {
      isShown: isRefundable,
      label: 'btn.full_refund',
      icon: 'mdi-cash-refund',
      look: 'quiet',
      run: () => writes.refund(false),
    },
    {
      isShown: id !== null && !isRequest && !isBookedSimulator && !isMissed(event),
      label: 'btn.delete',
      icon: 'mdi-delete',
      look: 'removing',
      question: 'messages.are_your_sure_delete',
      run: writes.delete,
    },
    {
      isShown: id !== null && (isRequest || isBookedSimulator),
      label: 'btn.decline',
      icon: 'mdi-minus-circle',
      look: 'removing',
      ...(isPractice && { question: 'messages.are_your_sure_delete' }),
      run: isBookedSimulator
        ? writes.declineSimulator
        : isPractice
          ? writes.declinePractice
          : writes.declinePlaceholder,
    },
    {
      isShown: isRequest,
      label: 'btn.confirm',
      icon: 'mdi-check-circle',
      look: 'main',
      disabled: !isPractice && !subscriber,
      checksFields: true,
      run: isPractice ? writes.confirmPractice : writes.confirmPlaceholder,
    },
    {
      isShown: !isRequest,
      label: 'btn.ok',
      icon: 'mdi-content-save',
      look: 'main',
      disabled: lacks(),
      checksFields: true,
      run: writes.save,
    },
  ]
  return actions.filter(({ isShown }) => isShown)
}
