import { OneTimeProduct } from '@/entities/OneTimeProduct'

/** The costs in a contract, with the products whose prices they begin with. */
export const costKeys = {
  basicAmountFull: 'basic_amount_full',
  basicAmountPartial: 'basic_amount_partial',
  learningMaterialAmount: 'learning_material',
  missed: 'missed',
} as const

type Cost = keyof typeof costKeys

/** Euros. */
export type Costs = Record<Cost, number | null>

/** The first licence bears the full basic amount, each further one a part of it. */
export const bears = (cost: Cost, position: number) =>
  cost !== (position === 0 ? 'basicAmountPartial' : 'basicAmountFull')

export function proposedCosts(licensesIds: readonly number[], priceCategoryId: number | null) {
  const priceOf = (key: string, licenseId: number) => {
    const product = OneTimeProduct.all().find((one) => one.key === key)
    return Number(priceCategoryId && product?.getPrice(priceCategoryId, licenseId)?.price) || null
  }
  return Object.fromEntries(
    licensesIds.map((id, position) => [
      id,
      Object.fromEntries(
        Object.entries(costKeys).map(([cost, key]) => [
          cost,
          bears(cost as Cost, position) ? priceOf(key, id) : 0,
        ]),
      ) as Costs,
    ]),
  )
}

/** The licences of a contract as the service takes them. */
export function contractLicenses(licensesIds: readonly number[], costs: Record<number, Costs>) {
  return licensesIds.map((id) => {
    const { missed, ...amounts } = costs[id]!
    const sent = Object.fromEntries(Object.entries(amounts).map(([cost, value]) => [cost, value ?? 0]))
    return { id, ...sent, missed: missed || null }
  })
}
