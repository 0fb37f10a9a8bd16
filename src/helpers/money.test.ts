import { expect, test } from 'vitest'
import { amountOf, amountText, cents, currency, readNumber, sumOf } from './money'

test.each([
  ['1.234,50', 1234.5],
  ['-0,05', -0.05],
  ['1.234', 1.234],
  ['1234.50', 1234.5],
  ['20.5', 20.5],
  ['-1234567.89', -1234567.89],
  ['1234.500', 1234.5],
  ['12', 12],
  ['', 0],
  [null, 0],
  ['none', 0],
  [19.99, 19.99],
])('%j, from a field or the service, is %d euros', (text, euros) => {
  expect(amountOf(text)).toBe(euros)
})

test.each([
  ['1.234,50\u00a0€', 1234.5],
  ['EUR 1’234.50', 1234.5],
  ["1'234,50 Euro", 1234.5],
  ['12 345,6', 12345.6],
  ['\u22121.234,50', -1234.5],
  [',50', 0.5],
  ['-.5', -0.5],
  ['1.234', undefined],
  [',125', undefined],
  [',', undefined],
  ['-', undefined],
  ['12 50', undefined],
  ['12,50 $', undefined],
])('%j, as it was pasted, is read as %j', (text, figure) => {
  expect(readNumber(text)).toBe(figure)
})

test('amounts add up to the cent', () => {
  expect(sumOf([0.1, 0.2, 1000.3])).toBe(1000.6)
  expect([1.005, 8.165, 1.1 * 3].map(cents)).toEqual([101, 817, 330])
  expect(amountText(1234.5)).toBe('1.234,50')
  expect(currency('1234.5')).toBe('1.234,50\u00a0€')
})
