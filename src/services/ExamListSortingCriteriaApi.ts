import { ApiClient } from './http'

/** What each criterion counts; 0 leaves it out. */
export type ExamListWeights = Record<string, number>

const path = 'exam-list-sorting-criteria'

export const ExamListSortingCriteriaApi = {
  load: (params?: Record<string, unknown>) => ApiClient.get<ExamListWeights>(path, { params }),
  update: (weights: ExamListWeights) => ApiClient.put(path, weights),
  /** Back to the weights that the service starts with. */
  reset: () => ApiClient.delete(path),
}
