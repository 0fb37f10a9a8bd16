import type { AppointmentEntity } from './AppointmentEntity'
import type { Snackbar } from './Snackbar'

/** Every entity type by its name. Relations look their other type up here, so types may refer to each other. */
export interface EntityTypes {
  appointments: AppointmentEntity
  snackbars: Snackbar
}
