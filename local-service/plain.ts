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

/** The licences of an appointment, whose ids services may write as texts. */
const licenses = new Set(['allowedLicenses', 'notificationLicenses'])

/** Lists of an appointment that services may send as null while they are empty. */
const lists = new Set(['studentsIds', ...licenses])

const words = (text: string) => new Reply(text, { 'content-type': 'text/html; charset=utf-8' })

/** The same answer as other servers give it: amounts and texts without the form of JSON, null for empty lists, and a bare word or nothing for null. */
export function plainly(data: unknown, method: string): unknown {
  if (data instanceof Reply) return data
  if (typeof data === 'string') return words(data)
  if (data === null || data === undefined) return words(method === 'POST' ? 'OK' : '')
  const written = JSON.stringify(data, (name, value: unknown) => {
    if (lists.has(name) && Array.isArray(value) && !value.length) return null
    if (licenses.has(name) && Array.isArray(value)) return value.map(String)
    return amounts.has(name) && typeof value === 'number' ? value.toFixed(2) : value
  })
  return JSON.parse(written)
}
