import { useChanges } from '@/composables/work'
import { useAppointmentsStore, type AppointmentForm } from '@/stores/appointments'
import { changed } from './rules'

/**
 * The appointment in the dialog, for the fields of its form: `v-model="form.teacherId"`. What a change brings with it is
 * settled by the rules of the type, at once and in one place, so that no field has to watch another.
 */
export function useAppointmentForm(): AppointmentForm {
  const appointments = useAppointmentsStore()
  useChanges(() => appointments.currentAppointment.edits.length > 0)
  return new Proxy({} as AppointmentForm, {
    get: (_, name) => Reflect.get(appointments.currentAppointment, name),
    set(_, name, value) {
      const { currentAppointment, initialAppointment } = appointments
      const field = name as keyof AppointmentForm
      appointments.updateAppointmentModel(
        changed(currentAppointment, field, value as never, initialAppointment ?? currentAppointment),
      )
      return true
    },
  })
}
