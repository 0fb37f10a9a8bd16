/*
 * Gives enterRecord what it needs for a vehicle's page: its route names, loading, storing and the
 * check for archived ones.
 */
import { enterRecord } from '@/composables/enterRecord'
import { VehicleEntity } from '@/entities/VehicleEntity'
import { VehiclesApi } from '@/services/VehiclesApi'

export const enterVehicle = enterRecord({
  page: 'vehicles.vehicle',
  list: 'vehicles',
  load: VehiclesApi.loadItem,
  store: (vehicle) => VehicleEntity.insert(vehicle),
  // A vehicle that is not among the entities does not count as closed.
  isClosed: (id) => Boolean(VehicleEntity.find(id)?.isDeleted),
})
