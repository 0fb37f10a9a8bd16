import type { LearningMaterial, Sent } from '@/entities'
import { ApiClient, needsData, requestPath } from './http'

type Material = Sent<typeof LearningMaterial>

export const LearningMaterialsApi = {
  load: (params?: { priceCategoryId?: number }) =>
    ApiClient.get<Material[]>('/learning-materials', { params }),
  store: (material: Material) => ApiClient.post<Material>('/learning-materials', material, needsData),
  update: (id: number, material: Material) =>
    ApiClient.put<Material>(requestPath('learning-materials', id), material, needsData),
  delete: (id: number) => ApiClient.delete(requestPath('learning-materials', id)),
}
