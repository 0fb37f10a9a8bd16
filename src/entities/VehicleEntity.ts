/*
 * Stores vehicles and derives their label and service state. The two service getters read the same
 * appointment but measure differently: one compares exact times, the other counts calendar days.
 */
import { parseISO } from 'date-fns'
import { daysBetween, today } from '@/helpers/days'
import { Entity, text, value } from './core'
import { ids, key, optional } from './shared'

export class VehicleEntity extends Entity('vehicles', {
  id: key(),
  name: text(),
  days: value<unknown[]>([]),
  licensesIds: ids(),
  teachersIds: ids(),
  licensePlate: text(),
  make: text(),
  model: text(),
  year: optional<number>(),
  photo: optional(),
  color: text(),
  /** Euros that a lesson costs more. */
  priceModifier: text(),
  deletedAt: optional(),
  fuelType: optional<'PETROL' | 'DIESEL' | 'GAS' | 'ELECTRIC' | 'HYBRID' | 'OTHER'>(),
  gearboxType: optional<'MANUAL' | 'AUTOMATIC'>(),
  /** The school's own name for it. */
  vehicleId: optional(),
  /** Kilometres between services. */
  servicePeriod: optional<number>(),
  currentMileage: optional<number>(),
  nextServiceAppointmentAt: optional(),
  nextServiceAppointmentTo: optional(),
  /** Kilometres until a service is due; negative when overdue. */
  nextServiceAppointmentIn: optional<number>(),
  createdAt: optional(),
}) {
  get label() {
    // An empty plate adds nothing, so no empty brackets appear after the model.
    return `${this.make} ${this.model} ${this.licensePlate && `(${this.licensePlate})`}`
  }

  get isInService() {
    const { nextServiceAppointmentAt: from, nextServiceAppointmentTo: to } = this
    const now = new Date()
    // Both ends count as in service. If either time is missing the result is false, and nothing is
    // parsed.
    return Boolean(from && to && parseISO(from) <= now && now <= parseISO(to))
  }

  /** Calendar days until the next service. */
  get numberOfDaysTillNow() {
    const from = this.nextServiceAppointmentAt
    // Only the date part is passed on, so the hour of the appointment has no influence. A result
    // of 0 also stands for no appointment, so check `nextServiceAppointmentAt` to tell the two
    // apart.
    return from ? daysBetween(today(), from.slice(0, 10)) : 0
  }

  get isDeleted() {
    return Boolean(this.deletedAt)
  }
}
