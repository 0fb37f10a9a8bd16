import { Entity, belongsToMany, boolean } from './core'
import { id, key, optional } from './shared'

/** How one lesson went. */
export class InsightsEvaluation extends Entity('InsightsEvaluations', {
  id: key(),
  appointmentId: id(),
  appointmentData: optional<object>(),
  comment: optional(),
  drivingArea: optional(),
  isPublished: boolean(),
  isPublishedByStudent: boolean(),
  /** The student rates the lesson too. */
  selfEvaluation: boolean(),
  templateId: id(),
  /** The rated items, each with its rating as `pivot`. */
  items: belongsToMany('InsightsItems', 'InsightsEvaluationItems', 'evaluationId', 'itemId'),
}) {}
