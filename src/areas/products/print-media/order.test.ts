/*
 * Checks the sums of an order and the form that is sent for it, down to the names and the number
 * of its parts.
 */
import { expect, test } from 'vitest'
import { currency } from '@/helpers/money'
import { noAddress, orderForm, pricesOf } from './order'

// For 500 stickers: 14 + 5.99 = 19.99, the tax is 3.7981 and the sum 23.7881, shown as 3,80 and
// 23,79.
test.each([
  [null, ['0,00', '5,99', '1,14', '7,13']],
  [500, ['14,00', '19,99', '3,80', '23,79']],
  [1000, ['18,00', '23,99', '4,56', '28,55']],
])('%s stickers cost their price, delivery and tax', (amount, expected) => {
  const stickers = { amount, withLogo: false, logoFile: null }
  const { stickersPrice, nettPrice, tax, finalPrice } = pricesOf({ stickers })
  // The last two characters are cut off, so that only the number is compared.
  expect([stickersPrice, nettPrice, tax, finalPrice].map((price) => currency(price).slice(0, -2))).toEqual(
    expected,
  )
})

test('an order names every part, also what is empty', () => {
  const form = orderForm({
    flyers: true,
    stickers: { amount: null, withLogo: false, logoFile: null },
    schoolAddress: { ...noAddress, city: 'Hamburg' },
    newDeliveryAddress: false,
    deliveryAddress: noAddress,
  })
  const parts = [...form]
  expect(parts.slice(0, 4)).toEqual([
    ['flyers', 'true'],
    ['stickers[amount]', ''],
    ['stickers[withLogo]', 'false'],
    ['stickers[logoFile]', ''],
  ])
  // One part for flyers, 3 for stickers, 7 for each of the two addresses, 1 for the delivery
  // status and 5 for the prices.
  expect(parts).toHaveLength(24)
  expect(form.get('schoolAddress[city]')).toBe('Hamburg')
  expect(form.get('deliveryAddressStatus')).toBe('false')
})
