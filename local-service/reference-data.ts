/*
 * Supplies the data that the rest of the service refers to by id: licences, what they require,
 * lesson and event types, topics, vehicles, places and price lists. Most ids come from a position
 * in a table, and later tables name licences by these ids, so the order of entries is part of the
 * data. Licences come first in that chain: requirements, lesson types, topics and price lists are
 * all derived from them.
 */
import { records, samples } from './answers'
import { day } from './dates'
import { inTurn } from './people'

/**
 * Ids are counted through these names in order: B is 1, B197 is 2, BE is 3, A is 4, up to T with
 * 20. Inserting a name shifts all that follow, and `topics` and `vehicles` below refer to licences
 * by fixed numbers.
 */
const groupsOfLicenses: [id: string, name: string, licenses: string[]][] = [
  ['auto', 'Auto', ['B', 'B197', 'BE']],
  ['motorrad', 'Motorrad', ['A', 'A1', 'A2', 'AM', 'Mofa']],
  ['lkw', 'LKW', ['C', 'C1', 'C1E', 'CE', 'BKF-W', 'BKrFQG']],
  ['bus', 'Bus', ['D', 'D1', 'D1E', 'DE']],
  ['zugmaschinen', 'Zugmaschinen', ['L', 'T']],
]

export const licensesGroups = groupsOfLicenses.map(([id, name]) => ({ id, name }))

/**
 * B96 and B196 belong to earlier groups but are appended at the end, where they get 21 and 22 and
 * leave the other ids as they are.
 */
export const licenses = records(() =>
  groupsOfLicenses
    .flatMap(([groupId, , names]) => names.map((name) => ({ name, groupId })))
    .concat({ name: 'B96', groupId: 'auto' }, { name: 'B196', groupId: 'motorrad' })
    .map(({ name, groupId }, index) => ({
      id: index + 1,
      name,
      icon: name,
      order: index,
      price: '250.00',
      groupId,
      requiredMtl: name === 'B197' ? 10 : null,
      // Professional drivers' courses are theory alone.
      forPractice: !/^BK/.test(name),
      forTheory: true,
      forTheoryExam: !/^BK/.test(name),
      forSimulation: groupId === 'auto',
    })),
)

const idsOf = (items: { id: number }[]) => items.map(({ id }) => id)

/**
 * Narrower than the group "auto", which also holds B96.
 */
const carClasses = ['B', 'B197', 'BE']

/** What the education for a licence asks: the service's own template, and those that the school keeps. */
export const licensesRequirements = records((school) => {
  // Entries below spread this first and then override it, so a field they don't mention keeps the
  // value given here.
  const template = {
    active: true,
    isDefault: false,
    basicTheories: 12,
    specialTheories: 2,
    overlands: 5,
    highways: 4,
    nights: 3,
    instructions: 1,
    normals: 10,
    theoryExam: true,
    practiceExam: true,
  }
  const all = licenses(school)
  const cars = idsOf(all.filter(({ name }) => carClasses.includes(name)))
  // `instructions` isn't among these, so the entry that spreads them sets it to 0 itself.
  const none = { basicTheories: 0, specialTheories: 0, overlands: 0, highways: 0, nights: 0, normals: 0 }
  // Later fields win: "Erweiterung" asks 6 basic theories and no normal lessons, but keeps the 2
  // special theories of the template. A school without samples is left with the default entry
  // alone. The ids are written out, so filtering doesn't change them.
  return [
    { ...template, id: 1, name: 'Ersterwerb', isDefault: true, licenses: idsOf(all) },
    { ...template, id: 2, name: 'Erweiterung', basicTheories: 6, normals: 0, licenses: idsOf(all) },
    { ...template, ...none, id: 3, name: 'Umschreibung', instructions: 0, licenses: cars },
    { ...template, id: 4, name: 'Bis 2020', active: false, licenses: cars },
  ].filter(({ isDefault }) => isDefault || school.hasSamples)
})

/**
 * Ids follow the row order, from `normal` with 1 to `vr` with 15. The name and the group decide
 * the rest: `gratis_exam` and `theory_lesson` cost nothing and so need no price, while `mtl_exam`
 * is restricted to the licence B197, found by name. The joker rule goes by the group, so
 * `planned_exam` and `mtl_exam` can be refunded with one, but the types in the group "exam" can't.
 * Simulator types last 60 minutes by default, all others 90.
 */
export const lessonTypes = records((school) =>
  [
    ['normal', 'PRACTICE', 'normal', '#BFE3D9', '#0C3B33'],
    ['overland', 'PRACTICE', 'special', '#F2D9B8', '#4A3212'],
    ['highway', 'PRACTICE', 'special', '#BBD9F5', '#10365A'],
    ['night', 'PRACTICE', 'special', '#C3C7EE', '#232A66'],
    ['instruction', 'PRACTICE', 'instructions', '#DEC9EE', '#44235E'],
    ['exam', 'PRACTICE', 'exam', '#F6BFBF', '#6B1414'],
    ['gratis_exam', 'PRACTICE', 'exam', '#F6BFBF', '#6B1414'],
    ['repeated_exam', 'PRACTICE', 'exam', '#F6BFBF', '#6B1414'],
    ['planned_exam', 'PRACTICE', 'planned_exam', '#F5C6DC', '#6B1440'],
    ['mtl_exam', 'PRACTICE', 'mtl_exam', '#E3CFC6', '#4A2C20'],
    ['theory_lesson', 'THEORY', 'lesson', '#CFD8DC', '#263238'],
    ['theory_exam', 'THEORY', 'exam', '#F6BFBF', '#6B1414'],
    ['theory_repeated_exam', 'THEORY', 'exam', '#F6BFBF', '#6B1414'],
    ['simulator', 'SIMULATOR', 'simulator', '#B5E3E8', '#0B4247'],
    ['vr', 'SIMULATOR', 'simulator', '#B5E3E8', '#0B4247'],
  ].map(([name, eventTypeId, group, bodyColor, fontColor], index) => ({
    id: index + 1,
    name: `lesson_type.${name}`,
    eventTypeId,
    group,
    bodyColor,
    fontColor,
    order: index,
    payable: name === 'gratis_exam' || group === 'lesson' ? 'no_cost' : 'payable',
    forLicenses: name === 'mtl_exam' ? idsOf(licenses(school).filter((one) => one.name === 'B197')) : null,
    licenseDuration: licenses(school).map(({ id }) => ({ licenseId: id, duration: 45 })),
    multiplier: 1,
    defaultDuration: eventTypeId === 'SIMULATOR' ? 60 : 90,
    canBeDeletedInPast: true,
    canBeEditedInPast: true,
    canBeMissed: eventTypeId === 'PRACTICE',
    canBeMovedInPast: true,
    canBeRefunded: true,
    canBeRefundedWithJoker: group !== 'exam',
    useTeacherDefaultDuration: group === 'normal',
    isDrivingWorktime: eventTypeId === 'PRACTICE',
  })),
)

/**
 * PRACTICE, THEORY and SIMULATOR are the ids that lesson types carry as `eventTypeId`, so they
 * have to be spelled the same in both tables. The other three have no lesson type.
 */
export const eventTypes = records(() => [
  { id: 'OFFTIME', bodyColor: '#C3CDD3', fontColor: '#37474F' },
  { id: 'PLACEHOLDER', bodyColor: '#9CCC65', fontColor: '#1B2E05' },
  { id: 'PRACTICE', bodyColor: '#8FCBBB', fontColor: '#0C3B33' },
  { id: 'THEORY', bodyColor: '#AEBBC2', fontColor: '#263238' },
  { id: 'SPECIAL', bodyColor: '#FFC56B', fontColor: '#4A2F00' },
  { id: 'SIMULATOR', bodyColor: '#7CCBD4', fontColor: '#0B4247' },
])

/**
 * The position decides the kind: the first 12 titles are basic and apply to all licences, the last
 * 2 are special and apply to licences 1 and 2, which are B and B197. A basic title added at the
 * end would be taken for a special one.
 */
export const topics = records((school) =>
  [
    'Persönliche Voraussetzungen',
    'Risikofaktor Mensch',
    'Rechtliche Rahmenbedingungen',
    'Straßenverkehrssystem und seine Nutzung',
    'Vorfahrt und Verkehrsregelungen',
    'Verkehrszeichen und Verkehrseinrichtungen',
    'Andere Teilnehmer im Straßenverkehr',
    'Geschwindigkeit, Abstand und umweltschonende Fahrweise',
    'Verkehrsverhalten bei Fahrmanövern',
    'Ruhender Verkehr',
    'Verhalten in besonderen Situationen',
    'Lebenslanges Lernen',
    'Technische Bedingungen, Personen- und Güterbeförderung',
    'Fahren mit Solokraftfahrzeugen und Zügen',
  ].map((title, index) => ({
    id: `topic-${index + 1}`,
    title,
    type: index < 12 ? 'basic' : 'special',
    orderIndex: String(index + 1),
    licensesIds: index < 12 ? idsOf(licenses(school)) : [1, 2],
  })),
)

/**
 * Vehicles pick their row by id, starting with the first row for id 1.
 */
const cars: [make: string, model: string, gearbox: string, fuel: string, color: string][] = [
  ['Volkswagen', 'Golf', 'MANUAL', 'PETROL', '#1565C0'],
  ['Audi', 'A3', 'AUTOMATIC', 'HYBRID', '#B71C1C'],
  ['Cupra', 'Born', 'AUTOMATIC', 'ELECTRIC', '#37474F'],
  ['BMW', '118d', 'MANUAL', 'DIESEL', '#F5F5F5'],
  ['Volkswagen', 'Polo', 'MANUAL', 'PETROL', '#283593'],
]
/**
 * Typed by the first row of `cars` so that it stays a tuple and can be unpacked in the same way.
 */
const motorcycle: (typeof cars)[0] = ['Yamaha', 'MT-07', 'MANUAL', 'PETROL', '#283593']

/**
 * Each instructor has a car, and every other shares a colleague's; one more was sold, and the last one is a motorcycle. What
 * follows from their records, `local-service/vehicles` adds.
 */
export const vehicles = samples(({ teachers }) => {
  // Expects the instructors' ids to run from 1 without gaps. With 4 instructors the cars are 1 to
  // 4, the sold car is 5 and the motorcycle is 6.
  const sold = teachers.length + 1
  return [...idsOf(teachers), sold, sold + 1].map((id) => {
    // The sold vehicle still counts as a car; only the id after it is the motorcycle.
    const isCar = id <= sold
    const [make, model, gearboxType, fuelType, color] = isCar ? inTurn(cars, id - 1) : motorcycle
    // Several values are derived from the id to vary the samples. Vehicle 1 gets the plate number
    // 100, the year 2022 and the assistants 1, 2 and 4. Vehicle 5 gets no service period, since 5
    // % 5 is 0. The third assistant is at least 3, so it never repeats the first two. The casts
    // widen the types, so that a field filled here may be null later and the other way round.
    return {
      id,
      name: `${make} ${model}`,
      make,
      model,
      gearboxType: gearboxType as string | null,
      fuelType: fuelType as string | null,
      color,
      photo: null as string | null,
      priceModifier: fuelType === 'ELECTRIC' ? '5.00' : '0.00',
      licensePlate: `HH-FN ${99 + id}`,
      licensesIds: isCar ? [1, 2, 3] : [4, 5, 6],
      teachersIds: idsOf(teachers.filter(({ vehiclesIds }) => vehiclesIds.includes(id))),
      driverAssistantsIds: isCar ? [1, 2, 3 + (id % 5)] : [],
      year: (2021 + (id % 4)) as number | null,
      vehicleId: `F${id}` as string | null,
      servicePeriod: (id % 5 ? 20_000 : null) as number | null,
      vin: `WVWZZZ1KZ7P${String(100_000 + id)}` as string | null,
      hsn: '0603' as string | null,
      tsn: null as string | null,
      type: null as string | null,
      createdAt: `${day(-400)} 09:00:00`,
      deletedAt: id === sold ? `${day(-25)} 15:00:00` : null,
    }
  })
})

/**
 * Offices and meeting places share this shape. Parts of the address may be null, but the name is
 * required.
 */
export interface Place {
  id: number
  name: string
  street: string | null
  houseNr: string | null
  postcode: string | null
  city: string | null
}

export const offices = samples((): Place[] => [
  { id: 1, name: 'Hafen', street: 'Hafenstraße', houseNr: '12', postcode: '20359', city: 'Hamburg' },
  { id: 2, name: 'Altona', street: 'Elbchaussee', houseNr: '4', postcode: '22765', city: 'Hamburg' },
])

/**
 * The entries leave out postcode and city, which are the same for both and added afterwards.
 */
export const meetingPlaces = samples((): Place[] =>
  [
    { id: 1, name: 'Bahnhof Altona', street: 'Scheel-Plessen-Straße', houseNr: '17' },
    { id: 2, name: 'TÜV Nord', street: 'Große Bahnstraße', houseNr: '31' },
  ].map((place) => ({ ...place, postcode: '22765', city: 'Hamburg' })),
)

/** A licence can be booked when all its prices are there. */
export const priceLists = samples((school) =>
  [
    { id: 1, name: 'Standard', isDefault: true },
    { id: 2, name: 'Ferienkurs', isDefault: false },
  ].map((list) => ({
    ...list,
    licensesIds: idsOf(licenses(school)).map((id) => ({ id, completed: true })),
  })),
)
