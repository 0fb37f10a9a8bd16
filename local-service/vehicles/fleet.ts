/*
 * Manages the vehicles themselves: listing, form choices, creating, changing, deleting, restoring
 * and a printable list of driver assistants. Forms go through read, which refuses bad input before
 * anything is stored, and assign then ties vehicle and teachers together on both sides. Answers
 * with a whole vehicle go through vehicleRecord, so they include mileage and service figures.
 * Deleting sets a date and keeps the record.
 */
import { add, file, find, form, list, missing, number, only, refuse, text, type Request } from '../answers'
import { now } from '../dates'
import { locales } from '../locales'
import { pdf } from '../pdf'
import { licenses, licensesGroups, vehicles } from '../reference-data'
import type { School } from '../school'
import { vehicleRecord, vehicleRecords, type Vehicle } from './figures'
import { recordReading } from './readings'

/**
 * An id is the place in the locale's list plus one. Reordering that list would change which
 * assistant a stored id means.
 */
const driverAssistants = Object.keys(locales.de.driver_assistants).map((name, index) => ({
  id: index + 1,
  translation_key_name: `driver_assistants.${name}.name`,
  translation_key_description: `driver_assistants.${name}.description`,
}))

const manufacturers = {
  Audi: ['A3', 'Q4'],
  BMW: ['118d', '320d'],
  Cupra: ['Born'],
  Volkswagen: ['Golf', 'ID.3', 'Polo'],
  Yamaha: ['MT-07'],
}

function read({ body }: Request) {
  const sent = form(body, {
    vehicleId: text,
    photo: file,
    make: text,
    color: text,
    model: text,
    year: number,
    fuelType: text,
    gearboxType: text,
    licensePlate: text,
    priceModifier: number,
    servicePeriod: number,
    vin: text,
    hsn: text,
    tsn: text,
    type: text,
  })
  const { make, model, licensePlate, year, servicePeriod } = sent
  // Errors are collected first and refused together, so the form can show them all at once.
  const errors: Record<string, string> = {}
  for (const name of ['make', 'model', 'licensePlate'] as const) if (!sent[name]) errors[name] = missing
  // Only NaN is an error here: a null value passes, which makes year and service period optional.
  for (const [name, value] of Object.entries({ year, servicePeriod }))
    if (Number.isNaN(value)) errors[name] = 'Bitte geben Sie eine Zahl ein.'
  if (Object.keys(errors).length) refuse(errors)
  // The name is always rebuilt from make and model. The price modifier becomes a text with two
  // decimals, so 0.5 turns into "0.50" and null into "0.00".
  return {
    ...sent,
    name: `${make} ${model}`,
    make: make!,
    model: model!,
    licensePlate: licensePlate!,
    color: sent.color ?? '',
    priceModifier: (sent.priceModifier ?? 0).toFixed(2),
    licensesIds: list(Number)(body.licenses),
    driverAssistantsIds: list(Number)(body.driverAssistants),
  }
}

/** Who drives a vehicle stands in both records. */
function assign(school: School, vehicle: Vehicle, teachersIds: number[]) {
  vehicle.teachersIds = teachersIds
  for (const teacher of school.teachers) {
    const others = teacher.vehiclesIds.filter((id) => id !== vehicle.id)
    const isDriving = teachersIds.includes(teacher.id)
    // A teacher's list is replaced only if it disagrees with the new drivers. For vehicle 3 and
    // drivers [1, 2], teacher 2 with [3] stays as is, teacher 1 with [5] gets [5, 3], and teacher
    // 4 with [3, 5] gets [5].
    if (isDriving !== teacher.vehiclesIds.includes(vehicle.id))
      teacher.vehiclesIds = isDriving ? [...others, vehicle.id] : others
  }
}

/**
 * Deleted vehicles are found as well, which restoring depends on.
 */
const given = ({ school, params }: Request) => find(vehicles(school), params.id)

export const fleet = only(['school-administrator'], {
  'GET /vehicles': ({ school }) => vehicleRecords(school).filter(({ deletedAt }) => !deletedAt),
  'GET /vehicles/formData': ({ school }) => ({
    manufacturers: Object.entries(manufacturers).map(([make, models]) => ({ make, models })),
    fuelTypes: ['PETROL', 'DIESEL', 'ELECTRIC', 'HYBRID', 'GAS', 'OTHER'],
    gearboxTypes: ['MANUAL', 'AUTOMATIC'],
    driverAssistants,
    licenseGroups: licensesGroups.map((group) => ({
      ...group,
      licenses: licenses(school).filter(({ groupId }) => groupId === group.id),
    })),
  }),
  'GET /vehicles/:id': (request) => vehicleRecord(request.school, given(request)),
  'POST /vehicles': (request) => {
    const { school, body } = request
    const { photo = null, ...sent } = read(request)
    // The vehicle starts without drivers, since assign needs its id before it can enter it in the
    // teachers' lists.
    const vehicle = add<Vehicle>(vehicles(school), {
      ...sent,
      photo,
      teachersIds: [],
      createdAt: now(),
      deletedAt: null,
    })
    assign(school, vehicle, list(Number)(body.teachers))
    const amount = number(body.initialMileage)
    // The comparison is with null, so an initial mileage of 0 is recorded too, while an empty one
    // leaves the vehicle without a reading.
    if (amount !== null) recordReading(request, { vehicleId: vehicle.id, amount, type: 'INITIAL' })
    return vehicleRecord(school, vehicle)
  },
  'PUT /vehicles/:id': (request) => {
    // read finishes before Object.assign writes, so a refused form leaves the vehicle untouched.
    // Its id, createdAt and deletedAt survive, as read returns none of them.
    const vehicle = Object.assign(given(request), read(request))
    assign(request.school, vehicle, list(Number)(request.body.teachers))
    return vehicleRecord(request.school, vehicle)
  },
  'PATCH /vehicles/:id/teachers': (request) =>
    assign(request.school, given(request), list(Number)(request.body.teachers)),
  'DELETE /vehicles/:id': (request) => {
    // The drivers stay assigned, so a restored vehicle has them again.
    given(request).deletedAt = now()
  },
  'PATCH /vehicles/:id/restore': (request) => {
    given(request).deletedAt = null
  },
  'GET /vehicles/:id/assistants-list-pdf': (request) => {
    const { name, licensePlate, driverAssistantsIds } = given(request)
    // Ids count from 1 and this array from 0, so id 1 takes the first text. It must come from the
    // same locale object that the ids were built from.
    const texts = Object.values(locales.de.driver_assistants)
    return pdf(`Fahrerassistenzsysteme: ${name}, ${licensePlate}`, [
      '',
      ...driverAssistantsIds.map((id) => texts[id - 1]!.name),
    ])
  },
})
