import { TeacherEntity } from '@/entities/TeacherEntity'
import type { VehicleEntity } from '@/entities/VehicleEntity'
import { dateFormat, toTheMinute } from '@/helpers/texts'
import { t } from '@/locales/I18n'
import type { VehicleStatus } from '@/services/VehiclesApi'

/** "Reservierung - Felix Fischer 20.12.2026 14:00": why a vehicle is not free, for whom and until when. */
function troubleOf({ isAvailable, reason, teacherId, end }: VehicleStatus) {
  if (isAvailable) return undefined
  const holder = [TeacherEntity.find(teacherId)?.fullName, dateFormat(end, toTheMinute)]
    .filter(Boolean)
    .join(' ')
  return [reason && t(`label.reason_${reason}`), holder].filter(Boolean).join(' - ')
}

/**
 * The vehicles of a list. Of those that are not there to be chosen, only `kept` ones stay, so that what was chosen has its
 * name. Where the service couldn't say which are there, all are.
 */
export function vehicleOptions(
  vehicles: readonly VehicleEntity[],
  statuses: readonly VehicleStatus[] | undefined,
  kept: (number | null | undefined)[],
) {
  const byId = new Map(statuses?.map((status) => [status.id, status]))
  return vehicles
    .filter(({ id, isDeleted }) => kept.includes(id) || (!isDeleted && (!statuses || byId.has(id))))
    .map((vehicle) => {
      const { id, name, label, isDeleted } = vehicle
      const status = byId.get(id)
      return {
        id,
        name,
        title: label,
        isDeleted,
        trouble: status && troubleOf(status),
        phone: status?.isAvailable === false ? TeacherEntity.find(status.teacherId)?.phone : null,
      }
    })
}
