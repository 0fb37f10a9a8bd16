/*
 * Gathers small summaries for one vehicle from the records that the neighbouring modules keep:
 * last mileage, last refuelling, next service, today's reservations and this month's expenses.
 * Nothing here is stored or changed. The reservations card covers those that start today, and
 * names an instructor once even if they hold the vehicle several times.
 */
import { find, only } from '../answers'
import { day } from '../dates'
import { vehicles } from '../reference-data'
import { expenses } from './expenses'
import { vehicleRecord } from './figures'
import { lastReading } from './readings'
import { reservations, vehicleOf } from './services'
import { refuelings } from './usage'

/** The figures on a vehicle's page. */
export const cards = only(['school-administrator'], {
  'GET /cards/vehicles/:id/mileages': (request) => ({
    lastMileage: lastReading(request.school, vehicleOf(request))?.amount,
  }),
  'GET /cards/vehicles/:id/fuelings': (request) => ({
    lastFueling: refuelings(request.school).findLast(({ vehicleId }) => vehicleId === vehicleOf(request)),
  }),
  'GET /cards/vehicles/:id/services': ({ school, params }) => {
    const { nextServiceAppointmentAt, nextServiceAppointmentTo, nextServiceAppointmentIn } = vehicleRecord(
      school,
      find(vehicles(school), params.id),
    )
    // The remaining kilometres can be null, when no service period is set or no reading exists,
    // and negative once the service is overdue.
    return {
      nextServiceAppointmentAt,
      nextServiceAppointmentTo,
      remainingKilometersUntilService: nextServiceAppointmentIn,
    }
  },
  'GET /cards/vehicles/:id/reservations': (request) => ({
    teachers: [
      ...new Set(
        reservations(request.school)
          .filter(({ vehicleId, from }) => vehicleId === vehicleOf(request) && from.startsWith(day(0)))
          .map(({ teacherName }) => teacherName),
      ),
    ],
  }),
  'GET /cards/vehicles/:id/expenses': (request) => {
    // Amounts are texts in euros, so each is turned into whole cents before adding, which keeps
    // fractions from drifting: "289.90" counts as 28990. Without expenses this month the sum is 0.
    const cents = expenses(request.school)
      .filter(
        ({ vehicleId, date }) => vehicleId === vehicleOf(request) && date.startsWith(day(0).slice(0, 7)),
      )
      .reduce((sum, { amount }) => sum + Math.round(Number(amount) * 100), 0)
    return { thisMonthTotalExpenses: cents / 100 }
  },
})
