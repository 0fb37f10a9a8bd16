import { useInstantChange } from '@/composables/useInstantChange'
import { AppointmentEntity } from '@/entities/AppointmentEntity'
import { showConfirm } from '@/helpers/NativeDialogs'
import { isHoliday } from '@/helpers/PublicHolidays'
import { t } from '@/locales/I18n'
import { AppointmentsApi } from '@/services/AppointmentsApi'
import { updateClearsEvaluation } from '@/stores/appointmentPayload'
import { useAppointmentsStore } from '@/stores/appointments'
import { useCalendarStore } from '@/stores/calendar'
import { useMainStore } from '@/stores/main'
import { useGridStore } from '../useGridStore'

/** Nobody drives on holidays; off-times and what concerns no student may lie there. */
const fitsHoliday = ({ type, studentsIds }: AppointmentEntity) =>
  type === 'OFFTIME' || (type === 'SPECIAL' && !studentsIds.length)

/** Moves an appointment at once, and back when the service refuses. */
export function useMoveAppointment() {
  const appointments = useAppointmentsStore()
  const grid = useGridStore()
  const calendar = useCalendarStore()
  const main = useMainStore()

  const { change } = useInstantChange(AppointmentEntity, {
    send: ({ id }, { start }) => AppointmentsApi.drag_n_drop({ id, start: start! }),
    answered: ({ isAvailableForEvaluation }) => ({ isAvailableForEvaluation }),
    tell: main.tellInSheet,
  })

  return async function move(held: AppointmentEntity, start: string) {
    const id = held.id
    // Others may have moved or deleted it while it was held.
    const event = AppointmentEntity.find(id)
    if (!event || start === held.start || start === event.start) return
    if (isHoliday(start.slice(0, 10), calendar.schoolRegions) && !fitsHoliday(event)) return
    const clearsEvaluation = updateClearsEvaluation(event, { ...event, start })
    const question = {
      text: t('messages.are_your_sure_update_clear_evaluation'),
      action: t('btn.update'),
      isDestructive: true,
    }
    if (clearsEvaluation && !(await showConfirm(question))) return

    grid.loadingEvent = id
    const isMoved = await change(event, { start })
    grid.loadingEvent = 0
    if (isMoved && clearsEvaluation) await appointments.clearEvaluation(id)
  }
}
