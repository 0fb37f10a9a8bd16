import type { SchoolSize } from './school'

const firstNames =
  'Mia Emilia Hannah Emma Sophia Lina Ella Mila Clara Lea Marie Ida Leni Frieda Anna Noah Matteo Elias Finn Leon Theo Paul Emil Luca Ben Jonas Anton Felix Liam Henry Jakob Oskar Karl Moritz Aylin Cem Olga Ivan Ana Radu'.split(
    ' ',
  )
const lastNames =
  'Müller Schmidt Schneider Fischer Weber Meyer Wagner Becker Schulz Hoffmann Schäfer Koch Bauer Richter Klein Wolf Schröder Neumann Schwarz Zimmermann Braun Krüger Hofmann Hartmann Lange Schmitt Werner Krause Meier Lehmann Yılmaz Popescu Petrow Nowak'.split(
    ' ',
  )
const streets = ['Lindenallee', 'Hauptstraße', 'Gartenweg', 'Schulstraße', 'Elbchaussee', 'Bahnhofstraße']
const colors = ['#00838F', '#6A1B9A', '#AD1457', '#EF6C00', '#2E7D32', '#4527A0', '#1565C0', '#6D4C41']
const weekDays = ['mon', 'tue', 'wed', 'thu', 'fri', 'sat', 'sun']

/** Numbers that look like chance and are the same at every start. */
export function dice(seed: number) {
  return (limit: number) => (seed = (seed * 48271) % 2147483647) % limit
}

/** A day near today, as "yyyy-MM-dd". */
export function day(distance: number): string {
  const date = new Date()
  date.setDate(date.getDate() + distance)
  return date.toLocaleDateString('sv-SE')
}

function person(id: number, roll: (limit: number) => number) {
  const firstName = firstNames[(id * 7) % firstNames.length]
  const lastName = lastNames[(id * 5 + Math.floor(id / 34)) % lastNames.length]
  return {
    id,
    firstName,
    lastName,
    fullName: `${firstName} ${lastName}`,
    email: `${firstName}.${lastName}${id}@example.com`.toLowerCase(),
    avatar: null as string | null,
    phone: `0170 ${1000000 + roll(8999999)}`,
    street: streets[roll(streets.length)],
    houseNr: String(1 + roll(120)),
    postcode: String(20095 + roll(900)),
    city: 'Hamburg',
    active: true,
    createdAt: `${day(-roll(300))} 09:00:00`,
    deletedAt: null,
  }
}

export type Teacher = ReturnType<typeof teacher>
function teacher(id: number, roll: (limit: number) => number) {
  return {
    ...person(id + 500, roll),
    id,
    userId: id === 1 ? 2 : 10_000 + id,
    birthDate: `19${60 + roll(39)}-0${1 + roll(9)}-1${roll(10)}`,
    color: colors[id % colors.length],
    lessonDuration: 45,
    licensesIds: id % 3 ? [1, 2, 3] : [1, 2, 3, 4, 5, 6, 7],
    vehiclesIds: [id],
    studentsIds: [] as number[],
    activeStudentsIds: [] as number[],
    studentCanCreatePractice: id % 2 === 0,
    onlyPlaceholdersBooking: false,
    showStudentsAllTeachersEvents: false,
    automaticPlaceholder: false,
    bookingLimitMax: 4,
    availableWorkDays: weekDays.slice(0, 5),
    availableWorkHoursType: 'WEEKLY',
    availableWorkDayHours: Object.fromEntries(
      weekDays.map((name, index) => [name, { isAvailable: index < 5, startTime: '07:00', endTime: '18:00' }]),
    ),
  }
}

export type Student = ReturnType<typeof student>
function student(id: number, teachers: Teacher[], roll: (limit: number) => number) {
  const own = teachers[id % teachers.length]
  own.studentsIds.push(id)
  own.activeStudentsIds.push(id)
  const years = id === 2 ? 16 : 18 + roll(30)
  const balance = id === 1 ? 245.5 : roll(60000) / 100 - 60
  return {
    ...person(id, roll),
    userId: id === 1 ? 3 : 100_000 + id,
    schoolId: 1,
    birthDate: `${new Date().getFullYear() - years - 1}-12-01`,
    placeOfBirth: 'Hamburg',
    gender: id % 2 ? 'W' : 'M',
    landline: null as string | null,
    emailOptional: null as string | null,
    age: { y: years, m: roll(12) },
    is18yo: years >= 18,
    quorvia: true,
    balance,
    availableBalance: balance,
    hasPaymentAbility: true,
    joker: true,
    licensesIds: id % 5 ? [1] : [1, 6],
    priceCategoryId: 1,
    educationStatus: 'learning',
    privacyPolicyAccepted: true,
    hasEmailNotifications: true,
    teachersIds: [own.id],
    activeTeachersIds: [own.id],
    unSeenMessagesCount: 0,
    unreadNotificationsCount: 0,
    unsignedDocumentsCount: id % 4 === 1 ? 1 : 0,
    hasInsightsEnabled: true,
  }
}

export function seedPeople(size: SchoolSize) {
  const roll = dice(20)
  const [teachersCount, studentsCount] = size === 'large' ? [60, 4000] : [5, 32]
  const teachers = Array.from({ length: teachersCount }, (_, index) => teacher(index + 1, roll))
  const students = Array.from({ length: studentsCount }, (_, index) => student(index + 1, teachers, roll))
  return { teachers, students }
}
