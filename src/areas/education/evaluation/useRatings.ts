import { computed } from 'vue'
import { useCurrentUser } from '@/composables/useCurrentUser'
import { useSubmit } from '@/composables/useSubmit'
import { InsightsEvaluationItem } from '@/entities'
import { t } from '@/locales/I18n'
import { InsightsApi, type Rating } from '@/services/InsightsApi'
import { useEvaluation } from './useEvaluation'

type Change = Partial<Omit<Rating, 'itemId'>>

/** The rating of an item in the evaluation that is open. Each change is sent at once, and shown when it has been accepted. */
export function useRating(itemId: number) {
  const { appointmentId, evaluation } = useEvaluation()
  const { isStudent } = useCurrentUser()
  const rating = computed(() => InsightsEvaluationItem.find([itemId, evaluation.value?.id ?? 0]))

  /** Students keep theirs: it is again to be rated. */
  const isRemoval = ({ score }: Change) => score === 0 && !isStudent.value

  const { busy, submit: rate } = useSubmit({
    question: (change: Change) =>
      Boolean(rating.value?.comment) &&
      (isRemoval(change) || change.comment === null) && {
        text: t('messages.delete_evaluation_comment'),
        action: t('btn.delete'),
        isDestructive: true,
      },
    send(change) {
      if (isRemoval(change)) return InsightsApi.removeItemFromAppointmentEvaluation(appointmentId, itemId)
      const { score = 0, isFinal, comment } = rating.value ?? {}
      const body = { itemId, score, isFinal, comment, ...change }
      return score || isStudent.value
        ? InsightsApi.editItemInAppointmentEvaluation(appointmentId, itemId, body)
        : InsightsApi.addItemToAppointmentEvaluation(appointmentId, body)
    },
    done(_, change) {
      // Its page may have been left, and show another lesson by now.
      const evaluationId = evaluation.value?.id
      if (!evaluationId) return
      if (isRemoval(change)) InsightsEvaluationItem.delete([itemId, evaluationId])
      else InsightsEvaluationItem.merge({ itemId, evaluationId, ...change })
    },
  })
  return { rating, busy, rate }
}
