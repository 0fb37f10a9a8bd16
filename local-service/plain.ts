import { Reply } from './answers'

/** Amounts that services may write as decimal texts. */
const amounts = new Set([
  'balance',
  'availableBalance',
  'moneyAmount',
  'price',
  'costWithoutTax',
  'averageScore',
  'basicAmountPayment',
  'learningMaterialPayment',
  'currentWeek',
  'currentMonth',
])

const words = (text: string) => new Reply(text, { 'content-type': 'text/html; charset=utf-8' })

/** The same answer as other servers give it: amounts and texts without the form of JSON, and a bare word or nothing for null. */
export function plainly(data: unknown, method: string): unknown {
  if (data instanceof Reply) return data
  if (typeof data === 'string') return words(data)
  if (data === null || data === undefined) return words(method === 'POST' ? 'OK' : '')
  const written = JSON.stringify(data, (name, value: unknown) =>
    amounts.has(name) && typeof value === 'number' ? value.toFixed(2) : value,
  )
  return JSON.parse(written)
}
