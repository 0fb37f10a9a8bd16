import { userRecord } from './accounts'
import { find, type Answers } from './answers'
import { lessons } from './lessons'
import { locales } from './locales'
import type { School } from './school'

const practice = { forPractice: true, forTheory: true, forTheoryExam: true, forSimulation: true }

export const licenses = ['B', 'B197', 'BE', 'A', 'A1', 'A2', 'AM', 'C', 'CE', 'D', 'T', 'Mofa'].map(
  (name, index) => ({
    id: index + 1,
    name,
    icon: name,
    order: index,
    price: '250.00',
    groupId: /^B/.test(name) ? 'auto' : /^(A|Mofa)/.test(name) ? 'motorrad' : name === 'D' ? 'bus' : 'lkw',
    requiredMtl: name === 'B197' ? 10 : null,
    ...practice,
    forSimulation: /^B/.test(name),
  }),
)

const licensesGroups = [
  { id: 'auto', name: 'Auto' },
  { id: 'motorrad', name: 'Motorrad' },
  { id: 'lkw', name: 'LKW' },
  { id: 'bus', name: 'Bus' },
]

const lessonTypes = [
  ['normal', 'PRACTICE', 'normal', '#00695C'],
  ['overland', 'PRACTICE', 'special', '#5D4037'],
  ['highway', 'PRACTICE', 'special', '#1565C0'],
  ['night', 'PRACTICE', 'special', '#283593'],
  ['instruction', 'PRACTICE', 'instructions', '#6A1B9A'],
  ['exam', 'PRACTICE', 'exam', '#B71C1C'],
  ['gratis_exam', 'PRACTICE', 'exam', '#B71C1C'],
  ['repeated_exam', 'PRACTICE', 'exam', '#B71C1C'],
  ['planned_exam', 'PRACTICE', 'planned_exam', '#AD1457'],
  ['theory_lesson', 'THEORY', 'lesson', '#37474F'],
  ['theory_exam', 'THEORY', 'exam', '#B71C1C'],
  ['simulator', 'SIMULATOR', 'simulator', '#00838F'],
].map(([name, eventTypeId, group, bodyColor], index) => ({
  id: index + 1,
  name: `lesson_type.${name}`,
  eventTypeId,
  group,
  bodyColor,
  fontColor: '#FFFFFF',
  order: index,
  payable: name === 'gratis_exam' || group === 'lesson' ? 'no_cost' : 'payable',
  forLicenses: null,
  licenseDuration: licenses.map(({ id }) => ({ licenseId: id, duration: 45 })),
  multiplier: 1,
  defaultDuration: 90,
  canBeDeletedInPast: true,
  canBeMissed: eventTypeId === 'PRACTICE',
  useTeacherDefaultDuration: group === 'normal',
  isDrivingWorktime: eventTypeId === 'PRACTICE',
}))

const eventTypes = [
  { id: 'OFFTIME', bodyColor: '#78909C', fontColor: '#FFFFFF' },
  { id: 'PLACEHOLDER', bodyColor: '#C5E1A5', fontColor: '#14200A' },
  { id: 'PRACTICE', bodyColor: '#00695C', fontColor: '#FFFFFF' },
  { id: 'THEORY', bodyColor: '#37474F', fontColor: '#FFFFFF' },
  { id: 'SPECIAL', bodyColor: '#EF6C00', fontColor: '#14200A' },
  { id: 'SIMULATOR', bodyColor: '#00838F', fontColor: '#FFFFFF' },
]

const topics = [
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
  orderIndex: index < 12 ? String(index + 1) : `B${index - 11}`,
  licensesIds: index < 12 ? licenses.map(({ id }) => id) : [1, 2],
}))

const vehicles = [
  ['Volkswagen', 'Golf', 'MANUAL', 'PETROL'],
  ['Audi', 'A3', 'AUTOMATIC', 'HYBRID'],
  ['Cupra', 'Born', 'AUTOMATIC', 'ELECTRIC'],
  ['BMW', '118d', 'MANUAL', 'DIESEL'],
  ['Yamaha', 'MT-07', 'MANUAL', 'PETROL'],
].map(([make, model, gearboxType, fuelType], index) => ({
  id: index + 1,
  name: `${make} ${model}`,
  make,
  model,
  gearboxType,
  fuelType,
  licensePlate: `HH-FN ${100 + index}`,
  licensesIds: index === 4 ? [4, 5, 6] : [1, 2, 3],
  teachersIds: [index + 1],
  year: 2021 + (index % 4),
  vehicleId: `F${index + 1}`,
  currentMileage: 18_000 + index * 7_300,
  servicePeriod: 20_000,
}))

const offices = [
  { id: 1, name: 'Hafen', street: 'Hafenstraße', houseNr: '12', postcode: '20359', city: 'Hamburg' },
  { id: 2, name: 'Altona', street: 'Elbchaussee', houseNr: '4', postcode: '22765', city: 'Hamburg' },
]
const priceLists = [{ id: 1, name: 'Standard', isDefault: true, licensesIds: licenses.map(({ id }) => id) }]

/** The lists by the key that the program asks for them with. */
const lists: Record<string, (school: School) => object[]> = {
  t: (school) => school.teachers,
  s: (school) => school.students.filter(({ active }) => active),
  ds: (school) => school.students.filter(({ deletedAt }) => deletedAt),
  pc: () => priceLists,
  pclts: () =>
    lessonTypes.flatMap((type) =>
      licenses.map(({ id: licenseId }) => ({
        id: `${type.id}-${licenseId}`,
        priceCategoryId: 1,
        licenseId,
        lessonTypeId: type.id,
        isEnabled: true,
      })),
    ),
  lt: () => lessonTypes,
  et: () => eventTypes,
  v: () => vehicles,
  mp: () => offices,
  tt: () => topics,
  lg: () => licensesGroups,
  l: () => licenses,
  o: () => offices,
}

export const referenceData: Answers = {
  ...lessons,
  'GET /locales': () => locales,
  'GET /school': ({ school }) => school.record,
  'GET /school/data': ({ school, query }) => {
    const keys = query.filters ? String(query.filters).split(',') : Object.keys(lists)
    return Object.fromEntries(keys.map((key) => [key, lists[key]?.(school) ?? []]))
  },
  'GET /licenses': () => licenses,
  'GET /licenses/school': () => licenses,
  'GET /licenses/groups': () => licensesGroups,
  'GET /students/:id': ({ school, params }) => {
    const account = school.accounts.find((one) => one.type === 'student' && one.id === Number(params.id))
    return { ...find(school.students, params.id), ...(account && userRecord(account)) }
  },
}
