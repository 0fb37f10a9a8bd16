/** Where phones keep the reports of payments and payouts. */
export const salesFolder = 'Umsätze'
