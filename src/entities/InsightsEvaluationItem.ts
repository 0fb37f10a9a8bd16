import { Entity, boolean } from './core'
import { count, id, optional } from './shared'

/** The rating of one item in one lesson. */
export class InsightsEvaluationItem extends Entity(
  'InsightsEvaluationItems',
  {
    itemId: id(),
    evaluationId: id(),
    /** 1 to 5; 0 is not rated. */
    score: count(),
    studentScore: count(),
    comment: optional(),
    /** The student masters it. */
    isFinal: boolean(),
  },
  { key: ['itemId', 'evaluationId'] },
) {}
