import { expect, it } from 'vitest'
import { priceOf } from './price'
import { creditsColor } from './useSchoolCredits'

it.each([
  [30, 'success'],
  [29, 'warning'],
  [11, 'warning'],
  [10, 'error'],
])('%i credits are %s', (credits, color) => expect(creditsColor(credits)).toBe(color))

it.each([
  [25, { net: 125, tax: 23.75, total: 148.75 }],
  [100, { net: 500, tax: 95, total: 595 }],
])('%i credits have their price', (credits, price) => expect(priceOf(credits)).toEqual(price))
