import type { LearningMaterial, Sent } from '@/entities'
import { ApiClient, requestPath } from './http'

type Material = Sent<typeof LearningMaterial>

const made = { isOptional: false }

export const LearningMaterialsApi = {
  load: (params?: { priceCategoryId?: number }) =>
    ApiClient.get<Material[]>('/learning-materials', { params }),
  store: (material: Material) => ApiClient.post<Material>('/learning-materials', material, made),
  update: (id: number, material: Material) =>
    ApiClient.put<Material>(requestPath('learning-materials', id), material, made),
  delete: (id: number) => ApiClient.delete(requestPath('learning-materials', id)),
}
