import { AppointmentEntity } from './AppointmentEntity'
import { typeState } from './core'

/** Lesson requests, held apart so that they never mix with the calendar's rows. */
export class AppointmentRequest extends AppointmentEntity {
  static override readonly entity = 'appointmentsRequests'
  static override readonly state = typeState(() => ({ loading: false }))
}
