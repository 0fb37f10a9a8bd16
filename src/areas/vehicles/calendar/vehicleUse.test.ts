/*
 * Checks when one use of a vehicle stands in the way of another, which vehicles a lesson could
 * have instead, and how a period is cut to a day. The uses are made from entities by lessonUse,
 * reservationUse and serviceUse, so the tables cover that conversion too. Vehicle 7 is the
 * contested one, instructor 1 asks for it, and instructor 2 is the colleague.
 */
import { expect, it } from 'vitest'
import { AppointmentEntity, Reservation, ServiceAppointment, VehicleEntity } from '@/entities'
import { checkForOverlaps, partOf, lessonUse, reservationUse, serviceUse, validVehicles } from './vehicleUse'

const day = '2030-03-05'
const at = (time: string) => `${day} ${time}:00`

/**
 * Lasts from minute 600 to 690 and has no vehicle unless the fields name one.
 */
const lesson = (fields: object = {}) =>
  new AppointmentEntity({ id: 1, teacherId: 1, licenseId: 1, start: at('10:00'), duration: 90, ...fields })
/**
 * Differs in id and instructor, so that neither exception of checkForOverlaps applies and time and
 * vehicle decide.
 */
const other = (fields: object) => lessonUse(lesson({ id: 2, teacherId: 2, primaryVehicleId: 7, ...fields }))
/**
 * The default id equals that of the lesson, which shows that the same id in another kind is not
 * the same record.
 */
const reservation = (from: string, to: string, teacherId: number, id = 1) =>
  reservationUse(new Reservation({ id, vehicleId: 7, teacherId, from: at(from), to: at(to) }), day)
/**
 * Begins at minute 675, a quarter before the lesson ends at 690, and so overlaps it.
 */
const service = serviceUse(
  new ServiceAppointment({ id: 1, vehicleId: 7, from: at('11:15'), to: at('12:00') }),
  day,
)

it.each([
  ['another lesson', other({}), true],
  ['a lesson that has it as second vehicle', other({ primaryVehicleId: 3, secondaryVehicleId: 7 }), true],
  ['a lesson with another vehicle', other({ primaryVehicleId: 3 }), false],
  ['a lesson that ends as it begins', other({ start: at('09:00'), duration: 60 }), false],
  ['a lesson that begins as it ends', other({ start: at('11:30') }), false],
  ['a lesson within it', other({ start: at('10:15'), duration: 15 }), true],
  ['the lesson itself', lessonUse(lesson({ primaryVehicleId: 7 })), false],
  ["a colleague's reservation", reservation('09:00', '10:15', 2), true],
  ["a colleague's reservation that ends as it begins", reservation('09:00', '10:00', 2), false],
  ["the instructor's own reservation", reservation('09:00', '12:00', 1), false],
  ['a service', service, true],
])('for a lesson from 10:00 to 11:30, %s is in the way: %3$s', (_, use, isTaken) => {
  // The lesson asks for vehicle 7 without having it, as when a new vehicle is being sought.
  expect(checkForOverlaps(lessonUse(lesson()), 7, [use])).toBe(isTaken)
})

it.each([
  ["a colleague's lesson with the same id", other({ id: 5 }), true],
  ["the instructor's own lesson", lessonUse(lesson({ primaryVehicleId: 7 })), false],
  ['the reservation itself', reservation('09:00', '11:00', 1, 5), false],
  ["the instructor's other reservation", reservation('09:00', '11:00', 1, 6), true],
])('for a reservation from 10:00 to 12:00, %s is in the way: %3$s', (_, use, isTaken) => {
  // The one asked for has id 5, so the rows with id 5 tell a lesson of that id from the
  // reservation itself.
  expect(checkForOverlaps(reservation('10:00', '12:00', 1, 5), 7, [use])).toBe(isTaken)
})

it('a lesson can have what its instructor drives, with its licence, and not its own vehicles', () => {
  const vehicle = (id: number, fields: object = {}) =>
    new VehicleEntity({ id, licensesIds: [1], teachersIds: [1], ...fields })
  const vehicles = [
    vehicle(1),
    vehicle(2),
    vehicle(3, { licensesIds: [2] }),
    vehicle(4, { teachersIds: [2] }),
    vehicle(5, { deletedAt: at('08:00') }),
    vehicle(6),
    vehicle(7),
  ]
  // Vehicles 1 and 2 are its own, 3 has another licence, 4 another instructor, 5 is archived and 7
  // is in service from 11:15. That leaves 6.
  const held = lesson({ primaryVehicleId: 1, secondaryVehicleId: 2 })
  expect(validVehicles(held, vehicles, [service]).map(({ id }) => id)).toEqual([6])
})

it('of a period over several days its part of the day counts, by the clock on the wall', () => {
  expect(partOf({ from: '2030-03-04 08:00:00', to: '2030-03-06 08:00:00' }, day)).toEqual({
    from: 0,
    to: 1440,
  })
  // On this day the clock goes from 2 to 3.
  expect(partOf({ from: '2030-03-31 01:00:00', to: '2030-03-31 04:00:00' }, '2030-03-31')).toEqual({
    from: 60,
    to: 240,
  })
})
