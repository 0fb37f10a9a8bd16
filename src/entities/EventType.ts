import { Entity, text, type Field } from './core'
import type { AppointmentType } from './AppointmentEntity'
import { optional } from './shared'

/** The colours of an appointment type, whose code is the key. */
export class EventType extends Entity('eventTypes', {
  id: optional<AppointmentType>() as Field<AppointmentType>,
  bodyColor: text(),
  fontColor: text(),
}) {}
