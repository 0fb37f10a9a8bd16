import { TeacherEntity } from '@/entities/TeacherEntity'
import type { VehicleEntity } from '@/entities/VehicleEntity'
import { dayText } from '@/helpers/days'
import { t } from '@/locales/I18n'
import type { VehicleStatus } from '@/services/VehiclesApi'

/** "Volkswagen Golf (HH-FN 100)" */
export const vehicleName = ({ make, model, licensePlate }: VehicleEntity) =>
  `${make} ${model} (${licensePlate})`

/** "Reservierung - Felix Fischer 20.12.2026 14:00": why a vehicle is not free, for whom and until when. */
function troubleOf({ isAvailable, reason, teacherId, end }: VehicleStatus) {
  if (isAvailable) return undefined
  const until = end && `${dayText(end.slice(0, 10))} ${end.slice(11, 16)}`
  const holder = [TeacherEntity.find(teacherId)?.fullName, until].filter(Boolean).join(' ')
  return [reason && t(`label.reason_${reason}`), holder].filter(Boolean).join(' - ')
}

interface Chosen {
  exceptId?: number | null
  storedId?: number | null
}

/** The vehicles of a list, once it is known for which the service has an answer. */
export function vehicleOptions(
  vehicles: readonly VehicleEntity[],
  statuses: VehicleStatus[] | undefined,
  { exceptId, storedId }: Chosen,
) {
  const byId = new Map(statuses?.map((status) => [status.id, status]))
  return vehicles
    .filter(({ id, isDeleted }) => {
      if (id === exceptId) return false
      return !statuses || (isDeleted ? id === storedId : byId.has(id!))
    })
    .map((vehicle) => {
      const status = byId.get(vehicle.id!)
      const isHeld = status && !status.isAvailable
      return {
        vehicle,
        trouble: status && troubleOf(status),
        phone: isHeld ? TeacherEntity.find(status.teacherId)?.phone : null,
      }
    })
}
