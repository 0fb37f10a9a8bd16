import type { ProductPriceEntity, Sent } from '@/entities'
import { ApiClient, requestPath } from './http'

export const PricesApi = {
  load: (params: {
    priceCategoryId?: number | null
    licensesIds?: readonly number[]
    productType?: string
  }) => ApiClient.get<Sent<typeof ProductPriceEntity>[]>('/prices', { params }),
  setActiveStatus: (id: number | string, active: boolean) =>
    ApiClient.patch(requestPath('prices', id, 'active-status'), { active }),
}
