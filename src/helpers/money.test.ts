import { expect, test } from 'vitest'
import { amountOf, amountText, cents, currency, sanitizePrice, sumOf } from './money'

test.each([
  ['1.234,50', 1234.5],
  ['-0,05', -0.05],
  ['12', 12],
  ['', 0],
  [null, 0],
  ['none', 0],
  [19.99, 19.99],
])('what a German reader types, %j, is %d euros', (typed, euros) => {
  expect(amountOf(typed)).toBe(euros)
})

test('amounts add up to the cent', () => {
  expect(sumOf([0.1, 0.2, 1000.7])).toBe(1001)
  expect([1.005, 8.165, 1.1 * 3].map(cents)).toEqual([101, 817, 330])
  expect(amountText(1234.5)).toBe('1.234,50')
  expect(currency('1234.5')).toBe('1.234,50\u00a0€')
})

test("the service's decimal point and the typed comma change into each other", () => {
  expect(sanitizePrice('1234567.89', ',')).toBe('1.234.567,89')
  expect(sanitizePrice('1.234.567,89')).toBe(1234567.89)
  expect(sanitizePrice(12.5)).toBe(12.5)
})
