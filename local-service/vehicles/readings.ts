/*
 * Keeps the odometer readings of the school's vehicles, starting with three for each. New ones are
 * added through recordReading, which stamps the time and the user's name but doesn't check the
 * amount, so callers must do that first. Other modules take the last entry of a vehicle as its
 * current mileage.
 */
import { add, records, type Request } from '../answers'
import { day, german, now } from '../dates'
import { vehicles } from '../reference-data'
import type { School } from '../school'

/** What an odometer said. */
interface Reading {
  id: number
  vehicleId: number
  /** Kilometres. */
  amount: number
  /**
   * SERVICE_RESET marks the point from which the kilometres to the next service are counted anew.
   */
  type: 'INITIAL' | 'REGULAR' | 'FUELING' | 'SERVICE_RESET'
  /** As lists show it. */
  createdAt: string
  author: string
}

export const readings = records((school): Reading[] =>
  vehicles(school)
    .flatMap(({ id: vehicleId }) => {
      // Vehicle 2 ends at 20600, after 11600 and 19960.
      const latest = 18_000 + vehicleId * 1_300
      // Oldest first, because lastReading goes by position and not by date.
      return [
        { vehicleId, amount: latest - 9_000, type: 'INITIAL' as const, createdAt: german(day(-400)) },
        { vehicleId, amount: latest - 640, type: 'REGULAR' as const, createdAt: german(day(-30)) },
        { vehicleId, amount: latest, type: 'FUELING' as const, createdAt: german(day(-4)) },
      ]
    })
    .map((reading, index) => ({ ...reading, id: index + 1, author: 'Karin Petersen' })),
)

/** In the order in which they were recorded. */
export const readingsOf = (school: School, vehicleId: number) =>
  readings(school).filter((one) => one.vehicleId === vehicleId)

/**
 * Undefined for a vehicle without readings, so callers need a fallback.
 */
export const lastReading = (school: School, vehicleId: number) => readingsOf(school, vehicleId).at(-1)

export const recordReading = (
  { school, user }: Request,
  reading: Pick<Reading, 'vehicleId' | 'amount' | 'type'>,
) => add(readings(school), { ...reading, createdAt: german(now()), author: user.fullName })
