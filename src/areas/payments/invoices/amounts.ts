import { groupBy } from '@/helpers/lists'
import { cents, sumOf } from '@/helpers/money'
import type { Service } from '@/services/InvoicesApi'

/** Euros without the tax that they hold. */
export const netOf = (gross: number, taxRate: number) => cents(gross / (1 + taxRate / 100)) / 100

const total = (services: readonly Service[], field: 'cost' | 'costWithoutTax') =>
  sumOf(services.map((service) => Number(service[field])))

export const invoiceTotal = (services: readonly Service[]) => total(services, 'cost')

/** What is taxed at each rate, in the order in which the services bring the rates. */
export function taxLines(services: readonly Service[]) {
  return Array.from(
    groupBy(services, ({ taxRate }) => Number(taxRate)),
    ([taxRate, taxed]) => {
      const [net, gross] = [total(taxed, 'costWithoutTax'), total(taxed, 'cost')]
      return { taxRate, net, tax: sumOf([gross, -net]), gross }
    },
  )
}
