import { useInstantChange } from '@/composables/useInstantChange'
import { AppointmentEntity, VehicleEntity } from '@/entities'
import { AppointmentsApi } from '@/services/AppointmentsApi'
import { appointmentPayload } from '@/stores/appointmentPayload'
import { useMainStore } from '@/stores/main'
import { dayUses } from './dayRecords'
import { useVehiclesCalendarStore } from './useVehiclesCalendarStore'
import { validVehicles } from './vehicleUse'

/** Takes a lesson in hand, and gives it to another vehicle. */
export function useAppointmentDrop() {
  const calendar = useVehiclesCalendarStore()
  const { change, isBusyWith } = useInstantChange(AppointmentEntity, {
    send: (stored: AppointmentEntity, wished) =>
      AppointmentsApi.update(appointmentPayload({ ...stored, ...wished }, 'PRACTICE', 'update'), 'PRACTICE'),
    tell: useMainStore().tellInSheet,
  })
  calendar.isSaving = isBusyWith

  function startAppointmentDragging(lesson: AppointmentEntity) {
    const vehicles = validVehicles(lesson, VehicleEntity.all(), dayUses('lesson'))
    calendar.draggableAppointmentId = lesson.id
    calendar.validVehiclesIds = vehicles.map(({ id }) => id)
  }

  /** Without a vehicle the lesson waits for one again. */
  function appointmentDrop(vehicleId: number | null) {
    // As it is now: others may have changed or deleted it while it was held.
    const { draggableAppointment: lesson, validVehiclesIds } = calendar
    calendar.stopAppointmentDragging()
    if (!lesson || (vehicleId && !validVehiclesIds.includes(vehicleId))) return
    void change(
      lesson.id,
      vehicleId ? { primaryVehicleId: vehicleId } : { primaryVehicleId: null, secondaryVehicleId: null },
    )
  }

  return { startAppointmentDragging, appointmentDrop }
}
