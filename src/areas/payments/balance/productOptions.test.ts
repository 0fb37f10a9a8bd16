import { expect, it } from 'vitest'
import { LearningMaterial, OneTimeProduct, ProductPriceEntity } from '@/entities'
import { productOptions, type LicenseBills } from './productOptions'

const keys = ['basic_amount_full', 'basic_amount_partial', 'learning_material']

function options(bills: LicenseBills) {
  const products = OneTimeProduct.create<OneTimeProduct>(keys.map((key, index) => ({ id: index + 1, key })))
  ProductPriceEntity.create([
    {
      id: 1,
      productId: 2,
      productType: 'one-time-product',
      priceCategoryId: 7,
      licenseId: 3,
      price: '1200.50',
    },
    {
      id: 2,
      productId: 1,
      productType: 'one-time-product',
      priceCategoryId: 8,
      licenseId: 3,
      price: '9',
    },
  ])
  const materials = LearningMaterial.create<LearningMaterial>([
    { id: 1, name: 'Buch', licenseId: 3, priceCategoryId: 7, price: '30' },
    { id: 2, name: 'Anderes', licenseId: 4, priceCategoryId: 7 },
  ])
  return productOptions({ products, materials, bills, priceCategoryId: 7, licenseId: 3 })
}

it('each product has the price of this list and licence, and ids that are equal stay apart', () => {
  expect(options({}).map(({ value, price, disabled }) => [value, price, disabled])).toEqual([
    ['1-one-time-product', null, false],
    ['2-one-time-product', 1200.5, false],
    ['3-one-time-product', null, false],
    ['1-learning-material', 30, false],
  ])
})

it('one basic amount closes both, and only the billed one says when', () => {
  const bills = {
    wasBasicAmountFullBilled: true,
    basicAmountPayment: '1350.00',
    basicAmountBilledAt: '2026-05-05 09:30:00',
  }
  expect(options(bills).map(({ disabled, billed }) => [disabled, billed])).toEqual([
    [true, '05.05.2026, 1.350,00 €'],
    [true, ''],
    [false, ''],
    [false, ''],
  ])
})
