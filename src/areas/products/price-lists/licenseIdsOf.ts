import type { ProductCategory } from '@/entities'

/** The service names them by their ids, or with what it knows of their prices. */
export const licenseIdsOf = ({ licensesIds }: ProductCategory) =>
  licensesIds.map((license) => (typeof license === 'number' ? license : license.id))
