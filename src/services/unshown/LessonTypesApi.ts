/*
 * Reads lesson types, or their amounts by licence, from version 1; without an answer both give
 * `false`.
 */
import type { LessonType, Sent } from '@/entities'
import { ApiClient, type Query } from '../http'

export const LessonTypesApi = {
  load: (params?: Query) => ApiClient.get<Sent<typeof LessonType>[]>('/lesson-types', { params }),
  amountByLicense: (params?: Query) => ApiClient.get('/lesson-types/amount-by-license', { params }),
}
