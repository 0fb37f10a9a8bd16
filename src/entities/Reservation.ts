import { differenceInMinutes, parseISO } from 'date-fns'
import { Entity, text } from './core'
import { id, optional } from './shared'

/** An instructor's reservation of a vehicle. */
export class Reservation extends Entity('reservations', {
  id: id(),
  vehicleId: id(),
  from: text(),
  to: text(),
  teacherId: id(),
  teacherName: optional(),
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
