/*
 * Lists what a signed-in student may do with the event that the store holds, each action tied to a
 * function of `writes`. A new event can only be saved; a stored one is judged by its type, its
 * status and whether the student takes part or has asked for it. Joining and leaving exclude each
 * other, so at most one of the two is listed.
 */
import type { DialogAction } from '@/areas/appointments/dialog/actions'
import { isCancellable } from '@/areas/appointments/dialog/rules/student'
import { t } from '@/locales/I18n'
import { useAuthStore } from '@/stores/auth'
import { groupOf, hasBegun, startOf, storedEvent } from './rules/event'
import type { EventWrites } from './useEventWrites'
import { useOlderEventsStore } from './useOlderEventsStore'

/** What students can do with the event in the dialog. Parents only read along, and what has begun stays as it is. */
export function studentActions(writes: EventWrites): DialogAction[] {
  const { authUser } = useAuthStore()
  const store = useOlderEventsStore()
  const event = store.newEventModel
  const { id, type, status, requests, teacherId } = event
  // A new event passes even when its time is over, because the student can still move it; `save`
  // checks that later.
  if (authUser?.type !== 'student' || (id !== null && hasBegun(event))) return []

  const stored = storedEvent(event)
  // False for a new event of the same type, which therefore gets no button for deleting or
  // booking.
  const isStored = (one: string) => id !== null && type === one
  const isTheory = isStored('THEORY') && groupOf(event) === 'lesson'
  // Goes by the stored row, so students chosen in the dialog but not saved don't count.
  const takesPart = stored?.studentsIds.includes(authUser.id) ?? false
  const hasAsked = requests.some(({ studentId }) => studentId === authUser.id)
  const mayCancel = isCancellable({ start: startOf(event) })

  // Checks the start when the button is pressed, since it may have changed or passed after the
  // list was built. A start in the past brings up an alert and writes nothing.
  function save() {
    if (!hasBegun(event)) return writes.save()
    store.eventErrorAlertToggle({ message: t('alert.event_cant_be_created_in_past') })
  }

  // Spread first into an entry, so that the entry can replace a value, as deleting does with its
  // icon.
  const withdrawing = { icon: 'mdi-minus-circle', look: 'removing' } as const
  const booking = { icon: 'mdi-calendar-question', look: 'main' } as const
  // Changing an accepted lesson is bound by the same time limit as deleting it. A request that
  // nobody has accepted can be withdrawn without that limit.
  const actions: (DialogAction & { isShown: boolean })[] = [
    {
      ...withdrawing,
      isShown: isStored('PRACTICE') && status === 'ACCEPTED' && mayCancel,
      label: 'btn.delete',
      icon: 'mdi-delete',
      run: writes.delete,
    },
    {
      ...withdrawing,
      isShown: isStored('PRACTICE') && status === 'REQUESTED',
      label: 'btn.decline',
      run: writes.delete,
    },
    {
      isShown: id === null || (isStored('PRACTICE') && status === 'ACCEPTED' && mayCancel),
      label: 'btn.ok',
      icon: 'mdi-content-save',
      look: 'main',
      disabled: !teacherId,
      checksFields: true,
      run: save,
    },
    {
      ...withdrawing,
      isShown: isStored('PLACEHOLDER') && hasAsked,
      label: 'btn.abandon_placeholder',
      run: writes.withdrawRequest,
    },
    {
      ...booking,
      isShown: isStored('PLACEHOLDER') && !hasAsked,
      label: 'btn.book_placeholder',
      checksFields: true,
      run: writes.requestPlaceholder,
    },
    {
      ...withdrawing,
      isShown: isTheory && takesPart && mayCancel,
      label: 'btn.abandon_theory_lesson',
      run: writes.abandonTheory,
    },
    {
      ...booking,
      isShown: isTheory && !takesPart,
      label: stored?.isTheoryFull ? 'messages.max_num_participants_reached' : 'btn.attend_theory_lesson',
      disabled: stored?.isTheoryFull,
      run: writes.attendTheory,
    },
    {
      ...withdrawing,
      isShown: isStored('SIMULATOR') && takesPart && mayCancel,
      label: 'btn.cancel_simulator',
      run: writes.cancelSimulator,
    },
    {
      ...booking,
      isShown: isStored('SIMULATOR') && !takesPart,
      label: 'btn.book_simulator',
      checksFields: true,
      run: writes.bookSimulator,
    },
  ]
  return actions.filter(({ isShown }) => isShown)
}
