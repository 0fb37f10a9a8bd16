import { Entity, text, value } from './core'

export class AppointmentEntity extends Entity('appointments', {
  id: value<number | null>(null),
  start: text(),
  teacherId: value<number | null>(null),
}) {
  static override readonly indexedGetters = ['startDate']

  get startDate() {
    return this.start.slice(0, 10)
  }
}
