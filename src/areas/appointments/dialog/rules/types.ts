import type { AppointmentForm } from '@/stores/appointments'

/** What the form of one type of appointment does by itself. Both get a copy of the appointment and write into it. */
export interface TypeRules {
  /** Settles what a form starts with. A stored appointment that is only looked at stays as it is stored. */
  start?(form: AppointmentForm): void
  /** After the user has changed a field: brings along what depends on it. */
  follow?(form: AppointmentForm, changed: keyof AppointmentForm): void
}
