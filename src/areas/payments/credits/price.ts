import { cents } from '@/helpers/money'

/** Euros, without tax. */
export const creditPrice = 5
export const taxRate = 19

/** What so many credits cost, in euros. */
export function priceOf(credits: number) {
  const net = credits * creditPrice
  const tax = cents((net * taxRate) / 100) / 100
  return { net, tax, total: net + tax }
}
