/*
 * Moves an appointment to another start, showing the change before the service has answered.
 * `move` first settles whether the drop counts at all, then hands the new start to
 * `useInstantChange`, which calls `send` and keeps track of what is busy. A move that would clear
 * an evaluation needs a confirmation first.
 */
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

/** Nobody drives on holidays; off-times and what concerns no student may lie there. */
const fitsHoliday = ({ type, studentsIds }: AppointmentEntity) =>
  type === 'OFFTIME' || (type === 'SPECIAL' && !studentsIds.length)

/** Moves an appointment at once, and back when the service refuses. */
export function useMoveAppointment() {
  const appointments = useAppointmentsStore()
  const calendar = useCalendarStore()
  const main = useMainStore()

  const { change, isBusyWith } = useInstantChange(AppointmentEntity, {
    async send(stored: AppointmentEntity, { start = '' }) {
      const { id } = stored
      // Worked out before the request, by comparing the stored appointment with itself at the new
      // start.
      const clearsEvaluation = updateClearsEvaluation(stored, { ...stored, start })
      const answer = await AppointmentsApi.drag_n_drop({ id, start })
      if (!answer) return false
      const { isAvailableForEvaluation } = answer.data
      AppointmentEntity.update(id, { isAvailableForEvaluation })
      if (clearsEvaluation) await appointments.clearEvaluation(id)
      return answer
    },
    tell: main.tellInSheet,
  })

  async function move(held: AppointmentEntity, start: string) {
    const id = held.id
    // Others may have moved or deleted it while it was held.
    const event = AppointmentEntity.find(id)
    // Nothing is sent if it was dropped where it was picked up, or where others have put it
    // meanwhile. Held at ten, moved by others to eight and dropped at ten, it stays at eight.
    if (!event || start === held.start || start === event.start) return
    // The first ten characters of the start are its day.
    if (isHoliday(start.slice(0, 10), calendar.schoolRegions) && !fitsHoliday(event)) return
    const question = {
      text: t('messages.are_your_sure_update_clear_evaluation'),
      action: t('btn.update'),
      isDestructive: true,
    }
    // Asked last, so nobody has to confirm a move that is turned down anyway.
    if (updateClearsEvaluation(event, { ...event, start }) && !(await showConfirm(question))) return
    await change(id, { start })
  }

  return { move, isMoving: isBusyWith }
}
