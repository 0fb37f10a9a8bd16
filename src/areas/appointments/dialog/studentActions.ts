/*
 * Decides which buttons a student gets in the appointment dialog. The signed-in user and the
 * current appointment come from their stores; anybody but a student, or a start in the past, ends
 * in an empty list. Otherwise a fixed list of candidates is filtered by isShown, and what remains
 * calls the appointments store when run. The rules for students come in at two points:
 * isCancellable hides an action, while isUnpriced leaves it visible but locked.
 */
import { isPast, parseISO } from 'date-fns'
import { takesPart } from '@/entities/AppointmentEntity'
import { useAppointmentsStore } from '@/stores/appointments'
import { useAuthStore } from '@/stores/auth'
import type { DialogAction } from './actions'
import { isCancellable, isUnpriced } from './rules/student'

/** What students can do with the appointment in the dialog. Parents only read along, and what has begun stays as it is. */
export function studentActions(): DialogAction[] {
  const { authUser } = useAuthStore()
  const appointments = useAppointmentsStore()
  const form = appointments.currentAppointment
  // This also holds for a new appointment: with a start in the past, not even "create" is offered.
  // After this line authUser is known to exist, so its id can be used below without a check.
  if (authUser?.type !== 'student' || isPast(parseISO(form.start))) return []

  const { id, type, status, isRequested } = form
  const isSubscribed = Boolean(form.isSubscribed)
  // Theory of another group, such as an exam, can be neither attended nor abandoned here.
  const isLesson = type === 'THEORY' && form.group === 'lesson'

  // Booking and its reversal exclude each other through isRequested or isSubscribed. A requested
  // lesson can be declined without regard to isCancellable, whereas an accepted one must pass it
  // to be deleted.
  const actions: (DialogAction & { isShown: boolean })[] = [
    {
      isShown: status === 'ACCEPTED' && takesPart(authUser.id, form) && isCancellable(form),
      label: 'btn.delete',
      icon: 'mdi-delete',
      look: 'removing',
      question: 'messages.are_your_sure_delete',
      // Passes no flag for an evaluation, unlike the same call for staff.
      run: () => appointments.deleteAppointment(),
    },
    {
      isShown: type === 'PRACTICE' && status === 'REQUESTED',
      label: 'btn.decline',
      icon: 'mdi-minus-circle',
      look: 'removing',
      question: 'messages.are_your_sure_decline_practice',
      run: appointments.declinePractice,
    },
    {
      isShown: id === null,
      label: 'btn.create',
      icon: 'mdi-content-save',
      look: 'main',
      disabled: isUnpriced(form),
      checksFields: true,
      // Passes no options, since a student asks for a placeholder through requestPlaceholder below
      // and creates nothing in its place.
      run: () => appointments.createAppointment(),
    },
    {
      isShown: type === 'PLACEHOLDER' && isRequested,
      label: 'btn.abandon_placeholder',
      icon: 'mdi-minus-circle',
      look: 'removing',
      question: 'messages.are_your_sure_decline_placeholder',
      run: appointments.declinePlaceholder,
    },
    {
      isShown: type === 'PLACEHOLDER' && !isRequested,
      label: 'btn.book_placeholder',
      icon: 'mdi-calendar-question',
      look: 'main',
      disabled: isUnpriced(form),
      checksFields: true,
      // Students can ask for themselves only, so the id is that of the signed-in user.
      run: () => appointments.requestPlaceholder(authUser.id),
    },
    {
      isShown: isLesson && isSubscribed,
      label: 'btn.abandon_theory_lesson',
      icon: 'mdi-minus-circle',
      look: 'removing',
      question: 'messages.are_your_sure_unsubscribe_theory',
      run: appointments.unsubscribeFromTheory,
    },
    {
      isShown: isLesson && !isSubscribed,
      label: 'btn.attend_theory_lesson',
      icon: 'mdi-calendar-question',
      look: 'main',
      run: appointments.subscribeToTheory,
    },
    {
      isShown: type === 'SIMULATOR' && isSubscribed && isCancellable(form),
      label: 'btn.cancel_simulation',
      icon: 'mdi-minus-circle',
      look: 'removing',
      question: 'messages.are_your_sure_unsubscribe_simulator',
      run: appointments.unsubscribeFromSimulator,
    },
    {
      isShown: type === 'SIMULATOR' && !isSubscribed,
      label: 'btn.book_simulation',
      icon: 'mdi-calendar-question',
      look: 'main',
      disabled: isUnpriced(form),
      checksFields: true,
      run: appointments.subscribeToSimulator,
    },
  ]
  return actions.filter(({ isShown }) => isShown)
}
