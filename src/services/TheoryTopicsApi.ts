import type { TheoryTopic } from '@/entities/TheoryTopic'
import { ApiClient } from './http'

export type TheoryTopicRecord = Partial<
  Pick<TheoryTopic, 'title' | 'type' | 'licensesIds' | 'orderIndex'>
> & {
  id: number | string
}

export const TheoryTopicsApi = {
  load: (params?: Record<string, unknown>) =>
    ApiClient.get<TheoryTopicRecord[]>('/theory-topics', { params }),
}
