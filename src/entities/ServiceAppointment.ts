import { Entity, text } from './core'
import { id, key, optional } from './shared'
import { Occupied } from './times'

/** A vehicle's time at the workshop. */
export class ServiceAppointment extends Entity(
  'services',
  {
    id: key(),
    vehicleId: id(),
    from: text(),
    to: text(),
    /** The whole period; `from` and `to` are its part on the loaded day. */
    labelFrom: text(),
    labelTo: text(),
    notes: optional(),
  },
  { getters: Occupied },
) {}
