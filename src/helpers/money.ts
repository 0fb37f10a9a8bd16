const german = new Intl.NumberFormat('de-DE', { minimumFractionDigits: 2, maximumFractionDigits: 2 })
const euros = new Intl.NumberFormat('de-DE', { style: 'currency', currency: 'EUR' })

type Amount = string | number | null | undefined

/** Whole cents, in which amounts are added and compared: 0.1 + 0.2 is no 0.3. */
export function cents(euros: number): number {
  return Math.round(Number((euros * 100).toFixed(4)))
}

/** Euros as a number, from fields ("1.234,50") and from the service ("1234.50"). */
export function amountOf(amount: Amount): number {
  if (typeof amount === 'number') return amount
  const text = amount ?? ''
  return parseFloat(text.includes(',') ? text.replaceAll('.', '').replace(',', '.') : text) || 0
}

/**
 * A number as people and programs write it: "1.234,50", "1,234.50 €", "1234.5". Nothing when the text may mean several:
 * in "1.234" the point parts thousands only for somebody who types it, as nobody types three decimals.
 */
export function readNumber(text: string, isTyped = false): number | undefined {
  const plain = text
    .replace(/€|EURO?/i, '')
    .trim()
    .replace('\u2212', '-')
    .replace(/[\s'’](?=\d{3}\b)/g, '')
    .replace(/^-?(?=[.,]\d)/, '$&0')
  if ((isTyped ? /^-?\d+(,\d{3})+$/ : /^-?\d+[.,]\d{3}$/).test(plain)) return undefined
  // Points before a comma may stand anywhere: they stay where they were while somebody changes the digits.
  if (/^-?(\d[\d.]*,\d{0,2}|[1-9]\d{0,2}(\.\d{3})+)$/.test(plain)) return amountOf(plain.replaceAll('.', ''))
  if (/^-?(\d+|[1-9]\d{0,2}(,\d{3})+)(\.\d{0,2})?$/.test(plain)) return amountOf(plain.replaceAll(',', ''))
  return undefined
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
