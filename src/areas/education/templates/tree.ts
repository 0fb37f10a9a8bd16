import { groupBy } from '@/helpers/lists'
import type {
  EvaluationRecord,
  InsightsCategoryRecord,
  InsightsItemRecord,
  InsightsLicenseProgress,
  InsightsTemplateRecord,
  PastRating,
  RatingRecord,
} from '@/services/InsightsApi'

/** What is shown of a rated lesson. */
export interface RatedLesson extends Pick<EvaluationRecord, 'selfEvaluation' | 'isPublishedByStudent'> {
  items: readonly (Omit<RatingRecord, 'itemId' | 'evaluationId'> & { itemId: number | null })[]
}

interface ShownRating {
  /** The instructor's. */
  score?: number
  studentScore?: number
  isFinal: boolean
  comment: string | null
}

/** What is rated, with its rating in one lesson, or with how it went in all lessons until now. */
export interface TreeItem extends InsightsItemRecord {
  rating?: ShownRating
  evaluations?: PastRating[]
  /** The student masters it. */
  isFinished?: boolean
}

export interface TreeNode extends InsightsCategoryRecord {
  subcategories: TreeNode[]
  items: TreeItem[]
  /** Percent; only where progress is shown. */
  progress?: number
}

/** Students learn what the instructor says when they have rated the lesson themselves; until then, `score` is their own. */
export function shownRatings({ selfEvaluation, isPublishedByStudent, items }: RatedLesson, isStaff: boolean) {
  const isToRate = !isStaff && selfEvaluation && !isPublishedByStudent
  return new Map(
    items.map(({ itemId, score, studentScore, isFinal, comment }): [number | null, ShownRating] => {
      if (isToRate) return [itemId, { studentScore: score, isFinal: false, comment: null }]
      const both = selfEvaluation && isPublishedByStudent
      return [itemId, { score, studentScore: both ? studentScore : undefined, isFinal, comment }]
    }),
  )
}

/** The categories of a template below one another, without the empty ones. With ratings, only what is rated is there. */
export function treeOf(
  { categories, items }: Pick<InsightsTemplateRecord, 'categories' | 'items'>,
  {
    ratings,
    progress,
  }: { ratings?: Map<number | null, ShownRating>; progress?: InsightsLicenseProgress } = {},
): TreeNode[] {
  const finished = new Set(progress?.finishedItems)
  const shown = items
    .filter(({ id }) => !ratings || ratings.has(id))
    .map((item): TreeItem => ({
      ...item,
      rating: ratings?.get(item.id),
      evaluations: progress?.evaluationsByItem[item.id],
      isFinished: finished.has(item.id),
    }))
  const itemsOf = groupBy(shown, ({ categoryId }) => categoryId)
  const childrenOf = groupBy(categories, ({ parentId }) => parentId)

  const nodesIn = (parentId: number | null): TreeNode[] =>
    (childrenOf.get(parentId) ?? [])
      .map((category) => ({
        ...category,
        subcategories: nodesIn(category.id),
        items: itemsOf.get(category.id) ?? [],
        progress: progress?.categoriesProgress[category.id],
      }))
      .filter((node) => node.subcategories.length || node.items.length)
  return nodesIn(null)
}

/** Below the name of its group, an item is called by what sets it apart. */
export function labelOf(
  { name, description }: Pick<InsightsItemRecord, 'name' | 'description'>,
  isInGroup: boolean,
) {
  if (isInGroup) return description || name
  return description ? `${name} - ${description}` : name
}
