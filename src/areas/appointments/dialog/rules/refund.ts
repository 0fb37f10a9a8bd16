import { cents } from '@/helpers/money'

/** Euros. */
interface Charged {
  cost: number
  refunded: number
}

/** How much of the cost has gone back, in percent. */
export const refundedShare = ({ cost, refunded }: Charged) => (cost ? (refunded / cost) * 100 : 0)

/** What is missing until this share of the cost has gone back. Less than a cent is nothing. */
export function amountToRefund({ cost, refunded }: Charged, share: number): number {
  const amount = (cost * share) / 100 - refunded
  return cents(amount) > 0 ? amount : 0
}
