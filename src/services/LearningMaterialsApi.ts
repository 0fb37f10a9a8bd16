import type { LearningMaterial, Sent } from '@/entities'
import { ApiClient } from './http'

export const LearningMaterialsApi = {
  load: () => ApiClient.get<Sent<typeof LearningMaterial>[]>('/learning-materials'),
}
