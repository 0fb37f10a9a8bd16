import { shallowReactive } from 'vue'
import { AppointmentEntity } from './AppointmentEntity'

/** Lesson requests, held apart so that they never mix with the calendar's rows. */
export class AppointmentRequest extends AppointmentEntity {
  static override readonly entity = 'appointmentsRequests'
  static override readonly state = shallowReactive({ loading: false })
}
