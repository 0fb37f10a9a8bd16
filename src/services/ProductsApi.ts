import type { OneTimeProduct, ProductCategory, ProductPriceEntity, Sent } from '@/entities'
import { ApiClient, needsData, requestPath } from './http'

export type ProductType = 'one-time-product' | 'lesson-type'

interface SentPrices {
  priceCategoryId: number
  licenseId: number
  /** Closes the licence: what costs nothing stays free. */
  isCompleted: boolean
  products: { id: number; type: ProductType; price: number }[]
}

export interface SavedPrices {
  isPriceListCompleted: boolean
  prices?: Sent<typeof ProductPriceEntity>[]
}

export const ProductsApi = {
  oneTimeProducts: () => ApiClient.get<Sent<typeof OneTimeProduct>[]>('/one-time-products'),
  /** A price that is saved can't be changed any more. */
  savePrices: (prices: SentPrices) => ApiClient.call<SavedPrices>('prices/save', prices, needsData),
  toggleActiveStatus: (id: number, body: object) =>
    ApiClient.put(requestPath('prices', id, 'toggle-active-status'), body),
  loadPriceCategories: () => ApiClient.get('prices/categories'),
  createPriceCategory: (form: object) => ApiClient.post('prices/categories', form),
  addLicensesToPriceCategory: (id: number, form: object) =>
    ApiClient.call(requestPath('prices', 'categories', id, 'add-licenses'), form),
  makeDefault: (id: number) => ApiClient.put(requestPath('prices', 'categories', 'make-default', id)),
  updatePriceCategory: (id: number, form: { name: string }) =>
    ApiClient.put<Sent<typeof ProductCategory>>(requestPath('prices', 'categories', id), form, needsData),
  deletePriceCategory: (id: number) => ApiClient.delete(requestPath('prices', 'categories', id)),
}
