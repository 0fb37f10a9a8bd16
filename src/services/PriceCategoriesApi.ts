import type { ProductCategory, Sent } from '@/entities'
import { ApiClient } from './http'

/** The price lists of the school. */
export const PriceCategoriesApi = {
  load: () => ApiClient.get<Sent<typeof ProductCategory>[]>('price-categories'),
}
