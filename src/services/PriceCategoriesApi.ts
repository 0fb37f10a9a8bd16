import type { ProductCategory, ProductPriceEntity, Sent } from '@/entities'
import { ApiClient, needsData, requestPath } from './http'

/** A licence of a price list, with the prices that it has. */
export interface PricedLicense {
  id: number
  name: string
  /** Lessons can be booked for it. */
  isCompleted: boolean
  prices: Sent<typeof ProductPriceEntity>[]
}

export interface PriceCategoryRecord {
  id: number
  name: string
  isDefault: boolean
  studentsCount: number
  studentsIds: number[]
  licenses?: PricedLicense[]
}

const pathOf = (...parts: (number | string)[]) => requestPath('price-categories', ...parts)

/** The price lists of the school. `ProductsApi` renames and deletes them. */
export const PriceCategoriesApi = {
  load: () => ApiClient.get<Sent<typeof ProductCategory>[]>('price-categories'),
  get: (id: number) => ApiClient.get<PriceCategoryRecord>(pathOf(id)),
  store: (form: { name: string; licensesIds: number[] }) =>
    ApiClient.post<Sent<typeof ProductCategory>>('price-categories', form, needsData),
  setDefault: (id: number, isDefault: boolean) => ApiClient.patch(pathOf(id, 'default'), { isDefault }),
  getLicenses: (id: number, params?: Record<string, unknown>) =>
    ApiClient.get<PricedLicense[]>(pathOf(id, 'licenses'), { params }),
  /** Answers with all licences of the list. */
  addLicenses: (id: number, form: { licensesIds: number[] }) =>
    ApiClient.call<PricedLicense[] | null>(pathOf(id, 'licenses'), form),
}
