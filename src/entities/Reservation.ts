import { Entity, text } from './core'
import { id, optional } from './shared'
import { Occupied } from './times'

/** An instructor's reservation of a vehicle. */
export class Reservation extends Entity(
  'reservations',
  {
    id: id(),
    vehicleId: id(),
    from: text(),
    to: text(),
    teacherId: id(),
    teacherName: optional(),
  },
  { getters: Occupied },
) {}
