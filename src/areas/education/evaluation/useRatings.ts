import type { InjectionKey } from 'vue'
import { useCurrentUser } from '@/composables/useCurrentUser'
import { useInstantChange } from '@/composables/useInstantChange'
import { useDrafts } from '@/composables/work'
import { InsightsEvaluationItem } from '@/entities'
import { showConfirm } from '@/helpers/NativeDialogs'
import { t } from '@/locales/I18n'
import { InsightsApi } from '@/services/InsightsApi'
import { useEvaluation } from './useEvaluation'

const unrated = { score: 0, isFinal: false, comment: null as string | null }
type Rating = typeof unrated & { itemId: number }

/** The ratings of the evaluation that is open. Each change is sent at once. */
export function useRatings() {
  const { appointmentId, evaluation } = useEvaluation()
  const { isStudent } = useCurrentUser()
  const ratingOf = (itemId: number) => InsightsEvaluationItem.find([itemId, evaluation.value?.id ?? 0])

  function find(itemId: number): Rating {
    const { score, isFinal, comment } = ratingOf(itemId) ?? unrated
    return { itemId, score, isFinal, comment }
  }

  /** Students keep a rating that they take back: it is again to be rated. */
  const isRemoval = ({ score }: Partial<Rating>) => score === 0 && !isStudent.value

  function update(itemId: number, rating: Partial<Rating>) {
    // The page may have been left, and show another lesson by now.
    const evaluationId = evaluation.value?.id
    if (!evaluationId) return
    if (isRemoval(rating)) InsightsEvaluationItem.delete([itemId, evaluationId])
    else InsightsEvaluationItem.merge({ ...rating, itemId, evaluationId })
  }

  const { busy, isBusyWith, change, settled } = useInstantChange(
    { find, update },
    {
      send(stored: Rating, wished) {
        const { itemId } = stored
        if (isRemoval(wished)) return InsightsApi.removeItemFromAppointmentEvaluation(appointmentId, itemId)
        const rating = { ...stored, ...wished }
        if (stored.score || isStudent.value)
          return InsightsApi.editItemInAppointmentEvaluation(appointmentId, itemId, rating)
        const { score, isFinal, comment } = rating
        return InsightsApi.addItemToAppointmentEvaluation(appointmentId, {
          itemId,
          score,
          isFinal: isFinal || undefined,
          comment: comment ?? undefined,
        })
      },
    },
  )

  // From one category to the next nobody waits for them.
  useDrafts(() => busy.value)

  async function rate(itemId: number, changes: Partial<Rating>) {
    const losesComment = ratingOf(itemId)?.comment && (isRemoval(changes) || changes.comment === null)
    const question = {
      text: t('messages.delete_evaluation_comment'),
      action: t('btn.delete'),
      isDestructive: true,
    }
    if (losesComment && !(await showConfirm(question))) return false
    return change(itemId, { ...(isRemoval(changes) ? unrated : find(itemId)), ...changes })
  }

  return { ratingOf, rate, isBusyWith, settled }
}

export const ratingsKey: InjectionKey<ReturnType<typeof useRatings>> = Symbol('ratings')
