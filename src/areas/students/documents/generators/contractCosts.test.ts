/*
 * Checks both ends of a contract's costs: the proposal made from stored prices, and the list sent
 * once amounts were typed. The products and prices are created anew before each test because
 * proposedCosts reads them from the entities.
 */
import { beforeEach, expect, test } from 'vitest'
import { OneTimeProduct, ProductPriceEntity } from '@/entities'
import { contractLicenses, proposedCosts } from './contractCosts'

/**
 * The second test picks 4 before 1. Integer keys of an object iterate in ascending order, so only
 * the array of ids can keep that order.
 */
const [b, a] = [1, 4]
const price = (productId: number, licenseId: number, amount: string, priceCategoryId = 1) => ({
  productId,
  licenseId,
  priceCategoryId,
  price: amount,
  productType: 'one-time-product',
})

beforeEach(() => {
  const keys = ['basic_amount_full', 'basic_amount_partial', 'learning_material', 'missed']
  OneTimeProduct.create(keys.map((key, index) => ({ id: index + 1, key })))
  // Product 3 costs '0.00' and becomes null, just as a price that is not there does.
  ProductPriceEntity.create([
    ...[b, a].flatMap((license) => [price(1, license, '1450.50'), price(2, license, '190.5')]),
    price(3, b, '0.00'),
    price(4, a, '65.00'),
    price(1, b, '99.00', 2),
  ])
})

test('the licence that was picked first bears the full basic amount, also after another one is gone', () => {
  const missing = { learningMaterialAmount: null, missed: null }
  const full = { basicAmountFull: 1450.5, basicAmountPartial: 0 }
  const partial = { basicAmountFull: 0, basicAmountPartial: 190.5 }
  expect(proposedCosts([b, a], 1)).toEqual({
    [b]: { ...missing, ...full },
    [a]: { ...missing, ...partial, missed: 65 },
  })
  expect(proposedCosts([a], 1)[a]).toMatchObject(full)
  expect(proposedCosts([b], 2)[b]).toMatchObject({ basicAmountFull: 99 })
  // Without a price category there is nothing to look up, so an amount that the licence bears is
  // null, not 0.
  expect(proposedCosts([b], null)[b]).toMatchObject({ basicAmountFull: null })
})

test('amounts are sent as they were typed, in the order of picking', () => {
  const typed = { ...proposedCosts([a, b], 1) }
  typed[a] = { ...typed[a]!, basicAmountFull: 1450.5, missed: 0 }
  expect(contractLicenses([a, b], typed)).toEqual([
    { id: a, basicAmountFull: 1450.5, basicAmountPartial: 0, learningMaterialAmount: 0, missed: null },
    { id: b, basicAmountFull: 0, basicAmountPartial: 190.5, learningMaterialAmount: 0, missed: null },
  ])
})
