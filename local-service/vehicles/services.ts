import { records, type Request } from '../answers'
import { day, now } from '../dates'
import { vehicles } from '../reference-data'
import type { School } from '../school'

/** A time in which a vehicle is not there to be driven. */
export interface Period {
  /** "yyyy-MM-dd HH:mm:ss" */
  from: string
  to: string
}

export interface Service extends Period {
  id: number
  vehicleId: number
  notes: string | null
}

interface Reservation extends Period {
  id: number
  vehicleId: number
  teacherId: number
  teacherName: string
}

/** Each vehicle has had one; the next ones lie behind the lessons that are planned. */
export const services = records((school): Service[] =>
  vehicles(school)
    .flatMap(({ id: vehicleId }) => [
      { vehicleId, from: `${day(-70)} 08:00:00`, to: `${day(-70)} 12:00:00`, notes: 'Inspektion' },
      ...(vehicleId % 3 === 1
        ? [{ vehicleId, from: `${day(30)} 08:00:00`, to: `${day(31)} 12:00:00`, notes: 'Hauptuntersuchung' }]
        : []),
    ])
    .map((service, index) => ({ ...service, id: index + 1 })),
)

/** In a large school, instructors hold most of the vehicles every evening. */
const stored = records((school): Reservation[] =>
  school.size === 'large'
    ? Array.from({ length: 7 }, (_, distance) =>
        school.teachers.slice(0, 40).map(({ id, fullName }) => ({
          id: 100 * distance + id,
          vehicleId: id,
          teacherId: id,
          teacherName: fullName,
          from: `${day(distance)} 19:00:00`,
          to: `${day(distance)} 21:00:00`,
        })),
      ).flat()
    : [],
)

/** None holds a vehicle while the school does without them. */
export const reservations = (school: School) =>
  school.record.isVehicleReservationsEnabled ? stored(school) : []

/** The next one, or the one that is under way. */
export function nextService(school: School, vehicleId: number) {
  const moment = now()
  return services(school)
    .filter((one) => one.vehicleId === vehicleId && one.to >= moment)
    .sort((one, other) => (one.from < other.from ? -1 : 1))[0]
}

export const isSameTime = (one: Period, other: Period) => one.from < other.to && other.from < one.to

export const vehicleOf = ({ params }: Request) => Number(params.id)
