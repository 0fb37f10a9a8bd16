/** The rates that a service can be billed at, in percent. */
export const TaxRates = [19, 7, 0].map((value) => ({ title: `${value}%`, value }))
