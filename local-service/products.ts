import { only, records, type Answers } from './answers'
import { priceLists } from './reference-data'

/** Euros by the product's key. */
export const amounts = {
  basic_amount_full: 450,
  basic_amount_partial: 190.5,
  learning_material: 79.9,
  missed: 65,
}

export const oneTimeProducts = records(() =>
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

export const learningMaterials = records((school) =>
  priceLists(school)
    .flatMap(({ id: priceCategoryId, licensesIds }) =>
      licensesIds.slice(0, 5).flatMap((licenseId) => [
        {
          name: 'Lehrbuch',
          description: 'Mit allen Prüfungsfragen',
          price: '34.90',
          licenseId,
          priceCategoryId,
        },
        { name: 'Lern-App', description: 'Ein Jahr Zugang', price: '49.00', licenseId, priceCategoryId },
      ]),
    )
    .map((material, index) => ({ ...material, id: index + 1 })),
)

const values = (sent: unknown) => [sent ?? []].flat().map(String)

export const products: Answers = only(['school-administrator', 'teacher'], {
  'GET /one-time-products': ({ school }) => oneTimeProducts(school),
  'GET /learning-materials': ({ school, query }) =>
    learningMaterials(school).filter(
      ({ priceCategoryId }) => !query.priceCategoryId || priceCategoryId === Number(query.priceCategoryId),
    ),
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
