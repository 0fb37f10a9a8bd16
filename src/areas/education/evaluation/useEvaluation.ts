import { computed } from 'vue'
import { useRoute } from 'vue-router'
import { InsightsCategoryEntity, InsightsEvaluation, InsightsEvaluationItem } from '@/entities'
import { idIn } from '@/helpers/query'

/** What the address of an evaluation names, as it is stored while its page is open. */
export function useEvaluation() {
  const route = useRoute()
  const appointmentId = idIn(route.params.id)!
  const evaluation = computed(() => InsightsEvaluation.query().where('appointmentId', appointmentId).first())
  return {
    appointmentId,
    evaluation,
    ratings: () => InsightsEvaluationItem.query().where('evaluationId', evaluation.value?.id ?? null),
    /** The category that is open. */
    category: computed(() => InsightsCategoryEntity.find(idIn(route.params.categoryId))),
    isCategoryOpen: computed(() => Boolean(route.params.categoryId)),
  }
}
