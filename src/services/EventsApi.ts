import type { LessonType, Sent } from '@/entities'
import { ApiClient } from './http'

/** What the service still answers under its older names. */
export const EventsApi = {
  lessonTypes: (params?: Record<string, unknown>) =>
    ApiClient.get<Sent<typeof LessonType>[]>('lesson-types', { params }),
}
