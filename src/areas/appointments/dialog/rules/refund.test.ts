import { expect, it } from 'vitest'
import { amountToRefund, refundedShare } from './refund'

it.each([
  ['the missing part of the share', { cost: 50, refunded: 12.5 }, 75, 25],
  ['unrounded', { cost: 10.01, refunded: 0 }, 25, 2.5025],
  ['nothing for a share that has gone back', { cost: 50, refunded: 12.5 }, 25, 0],
  ['nothing for the rest that the sum leaves', { cost: 1.12, refunded: 0.84 }, 75, 0],
  ['nothing for a lesson that cost nothing', { cost: 0, refunded: 0 }, 100, 0],
])('gives back %s', (_, charged, share, amount) => {
  expect(amountToRefund(charged, share)).toBe(amount)
})

it('counts what has gone back, nothing being 0 %', () => {
  expect(refundedShare({ cost: 25, refunded: 10 })).toBe(40)
  expect(refundedShare({ cost: 0, refunded: 0 })).toBe(0)
})
