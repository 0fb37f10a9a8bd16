import { dateFormat, toTheMinute } from '@/helpers/texts'
import type { ServiceRecord } from '@/services/VehiclesApi'

/** "24.12.2026 08:00 - 12:00", and both days where there are two. */
export function servicePeriod({ from, to }: Pick<ServiceRecord, 'from' | 'to'>): string {
  const isOneDay = from.slice(0, 10) === to.slice(0, 10)
  return `${dateFormat(from, toTheMinute)} - ${dateFormat(to, isOneDay ? 'HH:mm' : toTheMinute)}`
}

/** Service appointments as choices, the newest first, with their notes below. */
export const serviceOptions = (services: readonly ServiceRecord[]) =>
  services
    .toSorted((one, other) => other.from.localeCompare(one.from))
    .map((service) => ({
      value: service.id,
      title: servicePeriod(service),
      subtitle: service.notes ?? undefined,
    }))
