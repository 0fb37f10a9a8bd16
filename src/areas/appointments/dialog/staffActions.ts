/*
 * Builds the buttons that staff get in the appointment dialog. The current form is read from the
 * appointments store, a few facts are derived from it once, and then the candidate actions are
 * written down in a fixed order, each with its own condition in isShown; a final filter keeps
 * those that apply. Most actions call a method of the store when run, while signing, refunding and
 * scanning are handed in by the caller. Conditions, labels and questions are worked out when the
 * list is built, so a list describes the form as it was at that moment.
 */
import { isPast, parseISO } from 'date-fns'
import { canScan, isScanTime } from '@/areas/theory/scanning'
import type { AppointmentType } from '@/entities/AppointmentEntity'
import { updateClearsEvaluation } from '@/stores/appointmentPayload'
import { useAppointmentsStore } from '@/stores/appointments'
import { useSchoolStore } from '@/stores/school'
import { isDeletedForGood } from '../details/rules'
import type { DialogAction } from './actions'
import {
  createdPlaceholder,
  hasDeletedStudent,
  hasNoPriceList,
  isHistory,
  lessonTypeOf,
  storedAppointment,
  studentOf,
} from './rules/appointment'

/**
 * Asks for four fields only, so it also works for an event that is not a whole form. Stored theory
 * shows the action if canScan agrees; outside the time that isScanTime accepts it stays visible
 * but disabled. The object has no declared type, so without "as const" look would widen to string
 * and no longer fit DialogAction.
 */
export const scanAction = (
  event: { id: number | null; type: AppointmentType; start: string; duration: number | null },
  run: DialogAction['run'],
) => ({
  isShown: event.type === 'THEORY' && event.id !== null && canScan(),
  label: 'label.scan_qr',
  icon: 'mdi-qrcode-scan',
  look: 'quiet' as const,
  disabled: !isScanTime(event),
  staysFree: true,
  run,
})

/** What staff can do with the appointment in the dialog, from the quietest action to the main one. */
export function staffActions({
  sign,
  refund,
  scan,
}: Record<'sign' | 'refund' | 'scan', DialogAction['run']>): DialogAction[] {
  const appointments = useAppointmentsStore()
  const form = appointments.currentAppointment
  const { id, type, status } = form
  // The type in the form can already differ from the stored one, so the actions for missed
  // lessons, working time and removal go by what is stored.
  const stored = storedAppointment(form)
  // A stored PLACEHOLDER that was switched to PRACTICE in the form still counts as a PLACEHOLDER
  // when it is removed. Without a stored appointment, the type of the form serves.
  const storedType = stored?.type ?? type
  const placeholder = createdPlaceholder(form)
  const student = studentOf(form)
  const lessonType = lessonTypeOf(form)
  // Looks at initialAppointment, not at the form being edited. It picks the wording of the
  // questions and goes along to the store as an argument.
  const hasEvaluation = Boolean(appointments.initialAppointment?.evaluation?.id)

  // Either kind of request swaps update and removal for decline and confirm.
  const isRequest = (type === 'PLACEHOLDER' && form.isRequested) || status === 'REQUESTED'
  const isBookedSimulator = type === 'SIMULATOR' && Boolean(form.isSubscribed)
  const isOpen = !isHistory(form)

  // This can end as undefined or null, which is why isShown admits both. Where it is truthy,
  // TypeScript also knows that lessonType exists, so the joker refund can read from it without
  // another check.
  const isRefundable = student?.quorvia && lessonType?.canBeMissed && lessonType.canBeRefunded

  // The order survives the filter, so moving an entry moves its button.
  const actions: (DialogAction & { isShown: boolean | null | undefined })[] = [
    scanAction(form, scan),
    {
      isShown:
        id !== null &&
        stored?.lessonType?.canBeMissed &&
        !form.hasSignature &&
        status === 'ACCEPTED' &&
        isPast(parseISO(form.start)),
      label: 'btn.missed',
      icon: 'mdi-call-missed',
      look: 'quiet',
      question: hasEvaluation
        ? 'messages.are_your_sure_miss_clear_evaluation'
        : 'messages.are_your_sure_set_missed_practice',
      // The flag was fixed together with the question, so the store is told the same as the user
      // was asked.
      run: () => appointments.setMissedStatus(hasEvaluation),
    },
    {
      isShown:
        useSchoolStore().hasJoker && status === 'MISSED' && isRefundable && lessonType.canBeRefundedWithJoker,
      label: 'btn.joker_refund',
      icon: '$jokerHat',
      look: 'quiet',
      disabled: !student?.joker,
      question: 'messages.are_your_sure_refund_with_joker',
      // The arrow keeps whatever run is called with from reaching refundPractice as an argument.
      run: () => appointments.refundPractice(),
    },
    {
      isShown: isRefundable && (status === 'MISSED' || status === 'MISSED_PARTIALLY_REFUNDED'),
      label: 'btn.refund',
      icon: 'mdi-cash-refund',
      look: 'quiet',
      run: refund,
    },
    {
      isShown:
        id !== null &&
        isOpen &&
        ((type === 'PRACTICE' && status === 'ACCEPTED') || (type === 'SPECIAL' && stored?.isWorkTime)),
      label: form.hasSignature ? 'label.show_signature' : 'label.sign',
      icon: 'mdi-signature-freehand',
      look: 'quiet',
      run: sign,
    },
    {
      isShown: id !== null && isOpen && !isRequest && !isBookedSimulator,
      ...(isDeletedForGood({ type: storedType })
        ? { label: 'btn.delete', icon: 'mdi-delete', question: 'messages.are_your_sure_delete' }
        : {
            label: 'btn.archive',
            icon: 'mdi-archive-arrow-down',
            question: hasEvaluation
              ? 'messages.are_your_sure_archive_clear_evaluation'
              : 'messages.are_your_sure_archive',
          }),
      look: 'removing',
      // Deleting and archiving share this one call; storedType changes just the label, the icon
      // and the question.
      run: () => appointments.deleteAppointment(hasEvaluation),
    },
    {
      isShown: isOpen && isBookedSimulator,
      label: 'btn.decline',
      icon: 'mdi-minus-circle',
      look: 'removing',
      question: 'messages.are_your_sure_unsubscribe_simulator',
      run: appointments.unsubscribeFromSimulator,
    },
    {
      // The notes of a missed lesson can still be written.
      isShown: id !== null && !isRequest && !placeholder && !hasDeletedStudent(form),
      label: 'btn.update',
      icon: 'mdi-content-save-edit',
      look: 'main',
      disabled: type === 'SIMULATOR' && hasNoPriceList(student),
      checksFields: true,
      question: updateClearsEvaluation(appointments.initialAppointment ?? form, form)
        ? 'messages.are_your_sure_update_clear_evaluation'
        : 'messages.are_your_sure_update',
      run: appointments.updateAppointment,
    },
    {
      isShown: isOpen && (id === null || placeholder !== null),
      label: placeholder ? 'btn.update' : 'btn.create',
      icon: 'mdi-content-save',
      look: 'main',
      checksFields: true,
      // With a placeholder whose id is 5, the options are oldPlaceholderId 5 and
      // skipEmptyPlaceholders; a plain new appointment passes an empty object.
      run: () =>
        appointments.createAppointment(
          placeholder ? { oldPlaceholderId: placeholder.id, skipEmptyPlaceholders: true } : {},
        ),
    },
    {
      isShown: isOpen && isRequest,
      label: 'btn.decline',
      icon: 'mdi-minus-circle',
      look: 'removing',
      ...(type === 'PLACEHOLDER'
        ? {
            question: 'messages.are_your_sure_decline_placeholder',
            run: appointments.declinePlaceholder,
          }
        : { question: 'messages.are_your_sure_decline_practice', run: appointments.declinePractice }),
    },
    {
      isShown: isOpen && isRequest,
      label: 'btn.confirm',
      icon: 'mdi-check-circle',
      look: 'main',
      checksFields: true,
      ...(type === 'PLACEHOLDER'
        ? {
            disabled: hasNoPriceList(student),
            question: 'messages.are_your_sure_confirm_placeholder',
            // Relies on a requested placeholder naming its student: the "!" only tells the
            // compiler so and checks nothing at run time.
            run: () => appointments.confirmPlaceholder(form.placeholderRequestedStudent!),
          }
        : {
            disabled: hasNoPriceList(student) && lessonType?.isPayable !== false,
            question: 'messages.are_your_sure_confirm_practice',
            run: appointments.confirmPractice,
          }),
    },
  ]
  // Hides null and undefined like false. The isShown property stays on the objects that are
  // returned.
  return actions.filter(({ isShown }) => isShown)
}
