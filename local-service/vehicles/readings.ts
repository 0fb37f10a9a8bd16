import { format, parseISO } from 'date-fns'
import { add, records, type Request } from '../answers'
import { day } from '../people'
import { vehicles } from '../reference-data'
import type { School } from '../school'

/** What an odometer said. */
export interface Reading {
  id: number
  vehicleId: number
  /** Kilometres. */
  amount: number
  type: 'INITIAL' | 'REGULAR' | 'FUELING' | 'SERVICE_RESET'
  /** As lists show it. */
  createdAt: string
  author: string
}

export const shownDay = (moment: Date | string) =>
  format(typeof moment === 'string' ? parseISO(moment) : moment, 'dd.MM.yyyy')

export const readings = records((school): Reading[] =>
  vehicles(school)
    .flatMap(({ id: vehicleId }) => {
      const latest = 18_000 + vehicleId * 1_300
      return [
        { vehicleId, amount: latest - 9_000, type: 'INITIAL' as const, createdAt: shownDay(day(-400)) },
        { vehicleId, amount: latest - 640, type: 'REGULAR' as const, createdAt: shownDay(day(-30)) },
        { vehicleId, amount: latest, type: 'FUELING' as const, createdAt: shownDay(day(-4)) },
      ]
    })
    .map((reading, index) => ({ ...reading, id: index + 1, author: 'Karin Petersen' })),
)

/** In the order in which they were recorded. */
export const readingsOf = (school: School, vehicleId: number) =>
  readings(school).filter((one) => one.vehicleId === vehicleId)

export const lastReading = (school: School, vehicleId: number) => readingsOf(school, vehicleId).at(-1)

export const recordReading = (
  { school, user }: Request,
  reading: Pick<Reading, 'vehicleId' | 'amount' | 'type'>,
) => add(readings(school), { ...reading, createdAt: shownDay(new Date()), author: user.fullName })
