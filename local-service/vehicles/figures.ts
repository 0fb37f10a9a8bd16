/*
 * Adds to a stored vehicle the figures that are worked out from its odometer readings and
 * services, afresh on each call, so they can't fall out of step with those records.
 */
import { vehicles } from '../reference-data'
import type { School } from '../school'
import { readingsOf } from './readings'
import { nextService } from './services'

export type Vehicle = ReturnType<typeof vehicles>[number]

/** Kilometres until a service is due, counted from the last one. */
function kilometresLeft(school: School, { id, servicePeriod }: Vehicle) {
  const all = readingsOf(school, id)
  // A vehicle never reset counts from its first reading.
  const start = all.findLast(({ type }) => type === 'SERVICE_RESET') ?? all[0]
  // With a period of 15000, a start at 10300 and a last reading of 19300, 9000 km are driven and
  // 6000 are left. The result goes below zero when the service is overdue.
  return servicePeriod && start ? servicePeriod - (all.at(-1)!.amount - start.amount) : null
}

/** A vehicle with what follows from its records. */
export function vehicleRecord(school: School, vehicle: Vehicle) {
  const next = nextService(school, vehicle.id)
  return {
    ...vehicle,
    currentMileage: readingsOf(school, vehicle.id).at(-1)?.amount ?? null,
    nextServiceAppointmentAt: next?.from ?? null,
    nextServiceAppointmentTo: next?.to ?? null,
    nextServiceAppointmentIn: kilometresLeft(school, vehicle),
  }
}

export const vehicleRecords = (school: School) =>
  vehicles(school).map((vehicle) => vehicleRecord(school, vehicle))
