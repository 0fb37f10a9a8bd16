import { ProductCategory, ProductPriceEntity } from '@/entities'
import type { PriceCategoryRecord, PricedLicense } from '@/services/PriceCategoriesApi'

/** The licences of a price list, and all prices that it has: the service sends them together. */
export function keepLicenses(priceCategoryId: number, licenses: readonly PricedLicense[]) {
  ProductPriceEntity.delete((price) => price.priceCategoryId === priceCategoryId)
  ProductPriceEntity.insert(
    licenses.flatMap(({ id: licenseId, prices }) =>
      prices.map((price) => ({ ...price, priceCategoryId, licenseId })),
    ),
  )
  ProductCategory.update(priceCategoryId, {
    licensesIds: licenses.map(({ id, isCompleted: completed }) => ({ id, completed })),
  })
}

export function keepPriceList({ licenses = [], ...priceList }: PriceCategoryRecord) {
  ProductCategory.merge(priceList)
  keepLicenses(priceList.id, licenses)
}
