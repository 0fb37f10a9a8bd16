import { only, records, type Answers } from './answers'
import { priceLists } from './reference-data'

/** Euros by the product's key. */
const amounts = {
  basic_amount_full: 450,
  basic_amount_partial: 190.5,
  learning_material: 79.9,
  missed: 65,
}

const oneTimeProducts = records(() =>
  Object.keys(amounts).map((key, index) => ({ id: index + 1, order: index, key, deletedAt: null })),
)

export const prices = records((school) =>
  priceLists(school)
    .flatMap(({ id: priceCategoryId, isDefault, licensesIds }) =>
      licensesIds.flatMap((licenseId) =>
        Object.values(amounts).map((amount, index) => ({
          priceCategoryId,
          licenseId,
          productId: index + 1,
          price: (isDefault ? amount : amount * 0.8).toFixed(2),
        })),
      ),
    )
    .map((price, index) => ({
      ...price,
      id: index + 1,
      productType: 'one-time-product',
      active: true,
      createdAt: '2025-01-01 09:00:00',
    })),
)

const values = (sent: unknown) => [sent ?? []].flat().map(String)

export const products: Answers = only(['school-administrator', 'teacher'], {
  'GET /one-time-products': ({ school }) => oneTimeProducts(school),
  'GET /prices': ({ school, query }) => {
    const isChosen = (name: string, value: unknown) =>
      !values(query[name]).length || values(query[name]).includes(String(value))
    return prices(school).filter(
      ({ priceCategoryId, licenseId, productType }) =>
        isChosen('priceCategoryId', priceCategoryId) &&
        isChosen('licensesIds', licenseId) &&
        isChosen('productType', productType),
    )
  },
})
