import type { TheoryTopic } from '@/entities/TheoryTopic'
import { ApiClient } from './http'

type TheoryTopicRecord = Partial<Pick<TheoryTopic, 'title' | 'type' | 'licensesIds' | 'orderIndex'>> & {
  id: number | string
}

type TheoryTopicChange = Omit<TheoryTopicRecord, 'id'>

/** The school's curriculum. */
export const TheoryTopicsApi = {
  load: (params?: Record<string, unknown>) =>
    ApiClient.get<TheoryTopicRecord[]>('/theory-topics', { params }),
  /** One topic may become several. */
  create: (topic: TheoryTopicChange) => ApiClient.post<TheoryTopicRecord[]>('/theory-topics', topic),
  update: (id: number | string, change: TheoryTopicChange) =>
    ApiClient.call(`/theory-topics/${id}`, { ...change, _method: 'PUT' }),
  destroy: (id: number | string, params?: Record<string, unknown>) =>
    ApiClient.delete(`/theory-topics/${id}`, {}, { params }),
  changeOrder: (order: {
    licenseId?: number
    theoryIdsIndexes?: { id: number | string; orderIndex: string }[]
  }) => ApiClient.call('/theory-topics/update-order', { ...order, _method: 'PUT' }),
}
