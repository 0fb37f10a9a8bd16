/*
 * Records mileages and refuellings, which are tied together: each refuelling stores the id of an
 * odometer reading made with it. Adding one therefore writes the reading first, and deleting one
 * removes both. The lists mark which entries can go, and only the latest reading of a vehicle
 * qualifies. The office handles the lists and corrections, while teachers too may refuel and ask
 * for the last mileage.
 */
import { add, find, missing, only, records, refuse, remove, type Request } from '../answers'
import { day, german, now } from '../dates'
import { vehicles } from '../reference-data'
import { lastReading, readings, readingsOf, recordReading } from './readings'
import { vehicleOf } from './services'

interface Refueling {
  id: number
  vehicleId: number
  /** It comes with a reading. */
  readingId: number
  date: string
  /** Litres, and cents for each. */
  fuelAmount: number
  fuelPrice: number
  /** Euros. */
  cost: number
  author: string
}

/**
 * The starting cost follows from the other two figures: 38 litres at 172 cents are 6536 cents, or
 * 65.36 euros.
 */
export const refuelings = records((school): Refueling[] =>
  vehicles(school).map(({ id }) => ({
    id,
    vehicleId: id,
    readingId: readingsOf(school, id).find(({ type }) => type === 'FUELING')!.id,
    date: german(day(-4)),
    fuelAmount: 38,
    fuelPrice: 172,
    cost: 65.36,
    author: 'Karin Petersen',
  })),
)

/** A reading can go as long as none builds on it; that of a refuelling goes with it. */
const listedReadings = ({ school }: Request, vehicleId: number) =>
  readingsOf(school, vehicleId).map((reading, index, all) => ({
    ...reading,
    canDelete: index === all.length - 1 && ['REGULAR', 'SERVICE_RESET'].includes(reading.type),
  }))

/**
 * Newest first, which the answer to a new refuelling relies on when it takes the first entry. The
 * stored reading id is replaced by the mileage it stands for, or null if that reading is gone.
 */
const listedRefuelings = ({ school }: Request, vehicleId: number) =>
  refuelings(school)
    .filter((one) => one.vehicleId === vehicleId)
    .map(({ readingId, ...one }) => ({
      ...one,
      mileage: readings(school).find(({ id }) => id === readingId)?.amount ?? null,
      canDelete: readingId === lastReading(school, vehicleId)?.id,
    }))
    .reverse()

const ofTheOffice = only(['school-administrator'], {
  'GET /vehicles/:id/mileages': (request) => listedReadings(request, vehicleOf(request)),
  'POST /vehicles/:id/mileages': (request) => {
    const vehicleId = vehicleOf(request)
    const [amount, isReset] = [Number(request.body.mileage), request.body.serviceReset === true]
    // A regular reading must be higher than the last, and the fallback of -1 lets a first reading
    // be 0. A service reset skips this check, so it can repeat the current mileage.
    if (!isReset && amount <= (lastReading(request.school, vehicleId)?.amount ?? -1))
      refuse({ mileage: 'Der Kilometerstand muss größer als der letzte sein.' })
    recordReading(request, { vehicleId, amount, type: isReset ? 'SERVICE_RESET' : 'REGULAR' })
    return { mileage: listedReadings(request, vehicleId).at(-1) }
  },
  'DELETE /vehicles/:id/mileages/:reading': ({ school, params }) => remove(readings(school), params.reading),

  'GET /vehicles/:id/refueling': (request) => listedRefuelings(request, vehicleOf(request)),
  'DELETE /vehicles/:id/refueling/:refueling': ({ school, params }) => {
    // The reading's id has to be taken before the refuelling is removed, as it is stored nowhere
    // else.
    const { readingId } = find(refuelings(school), params.refueling)
    remove(refuelings(school), params.refueling)
    remove(readings(school), readingId)
  },
})

/** Whoever drives also refuels. */
const ofStaff = only(['school-administrator', 'teacher'], {
  'GET /vehicles/:id/mileages/last': (request) =>
    lastReading(request.school, vehicleOf(request))?.amount ?? null,
  'POST /vehicles/:id/refueling': (request) => {
    const { school, user, body } = request
    const vehicleId = vehicleOf(request)
    const amount = Number(body.mileage)
    const [fuelPrice, fuelAmount] = [Number(body.fuelPrice), Number(body.fuelAmount)]
    // Zero, an empty field and text that is no number all count as missing, and both fields are
    // reported together.
    if (!fuelPrice || !fuelAmount)
      refuse({
        ...(!fuelPrice && { fuelPrice: missing }),
        ...(!fuelAmount && { fuelAmount: missing }),
      })
    // Unlike a regular reading, the same mileage is allowed here, so a refuelling can follow a
    // reading taken at that very kilometre.
    if (amount < (lastReading(school, vehicleId)?.amount ?? 0))
      refuse({ mileage: 'Der Kilometerstand kann nicht kleiner als der letzte sein.' })
    const reading = recordReading(request, { vehicleId, amount, type: 'FUELING' })
    // Litres times cents are rounded to a whole cent and then turned into euros: 40.5 litres at
    // 172 cents give 6966 cents, so 69.66.
    add(refuelings(school), {
      vehicleId,
      readingId: reading.id,
      date: german(now()),
      fuelAmount,
      fuelPrice,
      cost: Math.round(fuelAmount * fuelPrice) / 100,
      author: user.fullName,
    })
    return {
      mileage: listedReadings(request, vehicleId).at(-1),
      refueling: listedRefuelings(request, vehicleId)[0],
    }
  },
})

/**
 * The two groups have no route in common, so neither overwrites the other's.
 */
export const usage = { ...ofTheOffice, ...ofStaff }
