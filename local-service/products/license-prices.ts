/*
 * Sets licence prices for a school administrator, checking all amounts before storing the first.
 */
import { find, only, refuse } from '../answers'
import { licenses } from '../reference-data'

export const licensePrices = only(['school-administrator'], {
  'PUT /school/settings/licenses-prices': ({ school, body }) => {
    const prices = Object.entries(body.licensesPrices as Record<string, number>)
    // The negated comparison also refuses NaN, which `price < 0` would let through.
    for (const [id, price] of prices)
      if (!(price >= 0)) refuse({ [`licensesPrices.${id}`]: 'Bitte geben Sie einen Betrag ab 0 an.' })
    for (const [id, price] of prices) find(licenses(school), id).price = price.toFixed(2)
  },
})
