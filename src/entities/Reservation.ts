import { Entity, text } from './core'
import { id, key, optional } from './shared'
import { Occupied } from './times'

/** An instructor's reservation of a vehicle. */
export class Reservation extends Entity(
  'reservations',
  {
    id: key(),
    vehicleId: id(),
    from: text(),
    to: text(),
    teacherId: id(),
    teacherName: optional(),
  },
  { getters: Occupied },
) {}
