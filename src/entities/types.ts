import type { AppointmentEntity } from './AppointmentEntity'

/** Every entity type by its name. Relations look their other type up here, so types may refer to each other. */
export interface EntityTypes {
  appointments: AppointmentEntity
}
