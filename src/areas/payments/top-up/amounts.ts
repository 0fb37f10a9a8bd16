/** Euros; the payment provider takes no less. */
export const leastAmount = 1
export const mostAmount = 10_000
export const quickAmounts = [50, 100, 200, 500, 1000]
/** From here on the school gives its bonus. */
export const bonusAmount = 1000

export const isPayable = (amount: number | null) =>
  amount !== null && amount >= leastAmount && amount <= mostAmount

/** A debt is what somebody comes to pay, when a reminder has led here. */
export function debtOf(balance: number | string | null | undefined, prefill: unknown): number | undefined {
  const amount = Number(balance ?? 0)
  return prefill && amount < 0 ? -amount : undefined
}
