import type { License } from '@/entities/License'
import type { VehicleEntity } from '@/entities/VehicleEntity'

/** Ids; an empty list narrows nothing. */
export interface VehiclesFilters {
  licensesGroups: (string | number)[]
  licenses: number[]
  teachers: number[]
}

type Direction = 'asc' | 'desc'
/** By kilometres, or by the next service. */
export type VehiclesOrder = { by: 'driven' | 'nextAppointment'; direction: Direction } | null

type Value = string | number | null

/** What has no value comes last in both directions. */
function compare(one: Value, other: Value, direction: Direction) {
  if (one === other) return 0
  if (one === null || other === null) return one === null ? 1 : -1
  return one < other === (direction === 'asc') ? -1 : 1
}

function byOrder(one: VehicleEntity, other: VehicleEntity, order: VehiclesOrder) {
  if (!order) return 0
  const { by, direction } = order
  if (by === 'driven') return compare(one.currentMileage, other.currentMileage, direction)
  // Upwards, the latest appointment comes first, and behind the appointments the vehicle with the fewest kilometres left.
  const opposite = direction === 'asc' ? 'desc' : 'asc'
  return (
    compare(one.nextServiceAppointmentAt, other.nextServiceAppointmentAt, opposite) ||
    compare(one.nextServiceAppointmentIn, other.nextServiceAppointmentIn, direction)
  )
}

/** The vehicles of the overview: those that pass every filter, in order, and by name where that says nothing. */
export function listedVehicles(
  vehicles: readonly VehicleEntity[],
  licenses: readonly License[],
  filters: VehiclesFilters,
  order: VehiclesOrder,
) {
  const { licensesGroups: groups, teachers } = filters
  const isFor = (ids: readonly number[]) => (id: number) => ids.includes(id)
  const isLicensed = !groups.length && !filters.licenses.length
  const wanted = licenses
    .filter(({ groupId }) => !groups.length || groups.includes(groupId!))
    .filter(({ id }) => !filters.licenses.length || filters.licenses.includes(id))
    .map(({ id }) => id)
  return vehicles
    .filter(({ isDeleted }) => !isDeleted)
    .filter(({ licensesIds }) => isLicensed || licensesIds.some(isFor(wanted)))
    .filter(({ teachersIds }) => !teachers.length || teachersIds.some(isFor(teachers)))
    .toSorted((one, other) => byOrder(one, other, order) || one.name.localeCompare(other.name))
}
