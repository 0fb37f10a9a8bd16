const german = new Intl.NumberFormat('de-DE', { minimumFractionDigits: 2, maximumFractionDigits: 2 })
const euros = new Intl.NumberFormat('de-DE', { style: 'currency', currency: 'EUR' })

type Amount = string | number | null | undefined

/** Whole cents, in which amounts are added and compared: 0.1 + 0.2 is no 0.3. */
export function cents(euros: number): number {
  return Math.round(Number((euros * 100).toFixed(4)))
}

/** Euros as a number, from what a German reader types ("1.234,50") and from what the service sends ("1234.50"). */
export function amountOf(amount: Amount): number {
  if (typeof amount === 'number') return amount
  const text = (amount ?? '').trim()
  // Points before a comma, or before three digits each, part thousands. Any other point is the service's decimal one.
  const isTyped = text.includes(',') || /^-?\d{1,3}(\.\d{3})+$/.test(text)
  return parseFloat(isTyped ? text.replaceAll('.', '').replace(',', '.') : text) || 0
}

/** "1.234,50", as German fields show and take it. */
export function amountText(euros: number): string {
  return german.format(euros)
}

export function sumOf(euros: readonly number[]): number {
  return euros.reduce((sum, amount) => sum + cents(amount), 0) / 100
}

/** "1.234,50 €". The service sends some amounts as texts with a decimal point. */
export function currency(amount: Amount): string {
  return euros.format(Number(amount ?? 0) || 0)
}
