import { differenceInMinutes, parseISO } from 'date-fns'
import { Entity, text } from './core'
import { id, optional } from './shared'

/** A vehicle's time at the workshop. */
export class ServiceAppointment extends Entity('services', {
  id: id(),
  vehicleId: id(),
  from: text(),
  to: text(),
  /** The whole period; `from` and `to` are its part on the loaded day. */
  labelFrom: text(),
  labelTo: text(),
  notes: optional(),
}) {
  get start() {
    return this.from
  }

  get parsedStart() {
    return parseISO(this.from)
  }

  get parsedEnd() {
    return parseISO(this.to)
  }

  get date() {
    return this.from.slice(0, 10)
  }

  get duration() {
    return differenceInMinutes(this.parsedEnd, this.parsedStart)
  }
}
