import { offeredTypes } from '@/composables/offeredTypes'
import { today } from '@/helpers/days'
import type { AppointmentForm } from '@/stores/appointments'
import { storedAppointment } from './rules/appointment'

/** The types that staff see above the form. Only what isn't stored can become another, and an open placeholder. */
export function typeOptions(form: AppointmentForm) {
  const possible = offeredTypes(form.start || today())
  const isSettled = form.id
    ? storedAppointment(form)?.type !== 'PLACEHOLDER' || (form.type === 'PLACEHOLDER' && form.isRequested)
    : false
  return offeredTypes().map((type) => ({
    id: type.id,
    disabled:
      isSettled ||
      (Boolean(form.id) && type.id === 'SIMULATOR') ||
      !possible.some(({ id }) => id === type.id),
  }))
}
