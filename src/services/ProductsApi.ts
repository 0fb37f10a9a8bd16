import type { OneTimeProduct, Sent } from '@/entities'
import { ApiClient } from './http'

export const ProductsApi = {
  oneTimeProducts: () => ApiClient.get<Sent<typeof OneTimeProduct>[]>('/one-time-products'),
}
