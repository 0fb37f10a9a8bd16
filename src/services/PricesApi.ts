import type { ProductPriceEntity, Sent } from '@/entities'
import { ApiClient } from './http'

export const PricesApi = {
  load: (params: {
    priceCategoryId?: number | null
    licensesIds?: readonly number[]
    productType?: string
  }) => ApiClient.get<Sent<typeof ProductPriceEntity>[]>('/prices', { params }),
}
