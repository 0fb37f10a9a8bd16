import { differenceInMonths, parseISO } from 'date-fns'
import type { LicenseProgress } from '../src/entities/StudentEntity'
import type { LinkedAccount, UserType } from '../src/services/UserApi'
import { day, now } from './dates'
import type { School, SchoolSize } from './school'

const firstNames =
  'Mia Emilia Hannah Emma Sophia Lina Ella Mila Clara Lea Marie Ida Leni Frieda Anna Noah Matteo Elias Finn Leon Theo Paul Emil Luca Ben Jonas Anton Felix Liam Henry Jakob Oskar Karl Moritz Aylin Cem Olga Ivan Ana Radu'.split(
    ' ',
  )
const lastNames =
  'Müller Schmidt Schneider Fischer Weber Meyer Wagner Becker Schulz Hoffmann Schäfer Koch Bauer Richter Klein Wolf Schröder Neumann Schwarz Zimmermann Braun Krüger Hofmann Hartmann Lange Schmitt Werner Krause Meier Lehmann Yılmaz Popescu Petrow Nowak'.split(
    ' ',
  )
const women = new Set([...firstNames.slice(0, 15), 'Aylin', 'Olga', 'Ana'])
const streets = ['Lindenallee', 'Hauptstraße', 'Gartenweg', 'Schulstraße', 'Elbchaussee', 'Bahnhofstraße']
const colors = ['#00838F', '#6A1B9A', '#AD1457', '#EF6C00', '#2E7D32', '#4527A0', '#1565C0', '#6D4C41']
export const examOrganizations = [
  { id: 1, name: 'TÜV Nord', color: '#1565C0' },
  { id: 2, name: 'DEKRA', color: '#00695C' },
]
const weekDays = ['mon', 'tue', 'wed', 'thu', 'fri', 'sat', 'sun']

export const alphabet = new Intl.Collator('de')

/** Numbers that look like chance and are the same at every start. */
export function dice(seed: number) {
  return (limit: number) => (seed = (seed * 48271) % 2147483647) % limit
}

export type Dice = ReturnType<typeof dice>

/** One of the list by a number that may exceed it: after the last the first comes again. */
export function inTurn<Item>(list: readonly Item[], number: number): Item {
  return list[number % list.length]!
}

/** The record of someone who can sign in. Students and instructors carry more; each person has this one record alone. */
export interface Account {
  username: string
  password: string
  tokens: string[]
  id: number
  userId: number
  type: UserType
  schoolId: number | null
  active: boolean
  firstName: string
  lastName: string
  fullName: string
  email: string
  avatar: string | null
  language: string
  emailVerifiedAt: string | null
  emailVerificationSent?: boolean
  isOneTimePassword?: boolean
  privacyPolicyAccepted?: boolean
  hasSignature?: boolean
  unSeenMessagesCount: number
  unreadNotificationsCount: number
  linkedAccounts?: LinkedAccount[]
  isSchoolOwner?: boolean
}

type Person = Pick<Account, 'username' | 'type' | 'id' | 'userId' | 'firstName' | 'lastName'>

export function createAccount<Fields extends Person>({
  password = 'fahrschule',
  ...fields
}: Fields & { password?: string }) {
  const account = {
    schoolId: 1,
    active: true,
    fullName: `${fields.firstName} ${fields.lastName}`,
    email: `${fields.username}@example.com`,
    avatar: null,
    language: 'de',
    emailVerifiedAt: now(),
    unSeenMessagesCount: 0,
    unreadNotificationsCount: 0,
    unsignedDocumentsCount: 0,
    ...fields,
  }
  // Answers carry enumerable fields alone, so these two never leave the service.
  Object.defineProperties(account, {
    password: { value: password, writable: true },
    tokens: { value: [], writable: true },
  })
  return account as unknown as Account & Omit<Fields, 'password'>
}

/** Everyone who can sign in, known by `userId`: an `id` is unique among people of one kind alone. */
export const accountsOf = ({ administrators, parents, teachers, students }: School): readonly Account[] => [
  ...administrators,
  ...parents,
  ...teachers,
  ...students,
]

/** In one line. Whoever has just been entered may have none. */
export const addressOf = ({ street, houseNr, postcode, city }: Student) =>
  [
    [street, houseNr],
    [postcode, city],
  ]
    .map((parts) => parts.filter(Boolean).join(' '))
    .filter(Boolean)
    .join(', ')

/** Two people may have one name, unless it is `taken`. */
function person(index: number, roll: Dice, taken?: ReadonlySet<string>) {
  const firstName = inTurn(firstNames, index * 7)
  let place = index * 5 + Math.floor(index / 34)
  while (taken?.has(`${firstName} ${inTurn(lastNames, place)}`)) place++
  const lastName = inTurn(lastNames, place)
  return {
    firstName,
    lastName,
    email: `${firstName}.${lastName}${index}@example.com`.toLowerCase(),
    phone: `0170 ${1000000 + roll(8999999)}`,
    street: inTurn(streets, roll(streets.length)),
    houseNr: String(1 + roll(120)),
    postcode: String(20095 + roll(900)),
    city: 'Hamburg',
    createdAt: `${day(-roll(300))} 09:00:00`,
    deletedAt: null as string | null,
  }
}

export type Teacher = ReturnType<typeof createTeacher>

export function createTeacher(id: number, roll: Dice) {
  return createAccount({
    ...person(id + 500, roll),
    id,
    userId: id === 1 ? 2 : 10_000 + id,
    username: id === 1 ? 'teacher' : `teacher${id}`,
    type: 'teacher',
    birthDate: `19${60 + roll(39)}-0${1 + roll(9)}-1${roll(10)}`,
    personalId: `L-${100 + id}` as string | null,
    officeId: (id % 2 ? 1 : 2) as number | null,
    color: inTurn(colors, id),
    lessonDuration: 45,
    licensesIds: id % 3 ? [1, 2, 3] : [1, 2, 3, 4, 5, 6, 7],
    vehiclesIds: id % 2 ? [id] : [id, id - 1],
    studentsIds: [] as number[],
    activeStudentsIds: [] as number[],
    studentCanCreatePractice: id % 2 === 0,
    onlyPlaceholdersBooking: false,
    showStudentsAllTeachersEvents: false,
    automaticPlaceholder: false,
    bookingLimitMax: 4,
    availableWorkDays: weekDays.slice(0, 5),
    availableWorkHoursType: 'WEEKLY',
    availableWorkHoursStartTime: '07:00',
    availableWorkHoursEndTime: '18:00',
    availableWorkDayHours: Object.fromEntries(
      weekDays.map((name, index) => [name, { isAvailable: index < 5, startTime: '07:00', endTime: '18:00' }]),
    ),
  })
}

const required = { Normals: 10, Overlands: 5, Highways: 4, Nights: 3, Instructions: 1, RequiredMTLs: 0 }

function progressOf(roll: Dice) {
  const drives = Object.entries(required).flatMap(([name, should]) => [
    [`practice${name}Is`, roll(should + 1)],
    [`practice${name}Should`, should],
  ])
  const progress = Object.fromEntries(drives) as LicenseProgress
  const sum = (suffix: string) =>
    Object.entries(progress).reduce((total, [name, count]) => total + (name.endsWith(suffix) ? count : 0), 0)
  return { ...progress, practiceProgress: Math.round((sum('Is') / sum('Should')) * 100) }
}

/** Whole years, and the months beyond them. */
function ageOf(birthDate: string | null): { y?: number; m?: number } {
  if (!birthDate) return {}
  const months = differenceInMonths(new Date(), parseISO(birthDate))
  return { y: Math.floor(months / 12), m: months % 12 }
}

export type Student = ReturnType<typeof createStudent>

function createStudent(
  id: number,
  own: Teacher | undefined,
  roll: Dice,
  teachersNames?: ReadonlySet<string>,
) {
  const name = person(id, roll, teachersNames)
  // The parent's child is under age.
  const years = id === 2 ? 16 : 18 + roll(30)
  const balance = id === 1 ? 245.5 : (roll(60_000) - 6000) / 100
  const licensesIds = id % 5 ? [1] : [1, 4]
  const examOrganization = examOrganizations[id % 4 ? 0 : 1]!
  const teachersIds = own ? [own.id] : []
  own?.studentsIds.push(id)
  own?.activeStudentsIds.push(id)
  const student = createAccount({
    ...name,
    id,
    userId: id === 1 ? 3 : 100_000 + id,
    username: id === 1 ? 'student' : `student${id}`,
    type: 'student',
    birthDate: `${new Date().getFullYear() - years - 1}-${String(1 + roll(12)).padStart(2, '0')}-01` as
      string | null,
    placeOfBirth: 'Hamburg',
    gender: women.has(name.firstName) ? 'W' : 'M',
    landline: null as string | null,
    emailOptional: null as string | null,
    personalId: `F-${1000 + id}` as string | null,
    birthName: null as string | null,
    nationality: 'DE' as string | null,
    officeId: (id % 2 ? 1 : 2) as number | null,
    is18yo: years >= 18,
    quorvia: true,
    createdBeforeBasePriceFeature: false,
    balance,
    availableBalance: balance,
    oldSystemBalance: null as number | null,
    isPaymentBonusApplied: false,
    paymentBonusAppliedAt: null as string | null,
    joker: true,
    vaccinationStatus: '',
    licensesIds,
    licensesRequirements: licensesIds.map((licenseId) => ({ licenseId, licenseRequirementId: 1 })),
    licensesIdsWithTheoryExam: id % 3 ? [] : [1],
    progress: licensesIds.map((licenseId) => ({ id: licenseId, pivot: progressOf(roll) })),
    priceCategoryId: 1 as number | null,
    scheduledPriceCategory: null as { id: number; scheduledFrom: string } | null,
    hasPaymentHistory: id % 2 === 1,
    /** The licence that was asked for in the registration. */
    selectedLicenseId: null as number | null,
    educationStatus: 'learning',
    educationStartedAt: `${day(-60 - roll(200))} 09:00:00` as string | null,
    privacyPolicyAccepted: true,
    hasOneTimePassword: false,
    hasEmailNotifications: true,
    isPushActive: id % 2 === 0,
    hasGlasses: id % 4 === 0,
    hasDocumentsComplete: id % 3 > 0,
    hasDocumentsApproved: id % 3 === 1,
    hasNotes: id % 5 === 1,
    isExcludedFromAutomation: false,
    examOrganizationId: examOrganization.id as number | null,
    examOrganization: examOrganization as (typeof examOrganizations)[0] | null,
    maxLessonsAmountPerWeek: null as number | null,
    maxLessonsAmountPerDay: null as number | null,
    maxLessonsDurationPerDay: null as number | null,
    invoiceAddressId: null as number | null,
    redazIdoVurezEnabled: false,
    redazIdoVurezLicenseId: null as number | null,
    createdUsingCredits: true,
    deletionWillRefundCredits: false,
    additionalDetails: null as object | null,
    teachersIds,
    activeTeachersIds: [...teachersIds],
    unsignedDocumentsCount: id % 4 === 1 ? 1 : 0,
    hasInsightsEnabled: true,
    // Every other student rates the lessons too.
    licensesWithInsightsTemplate: [
      {
        licenseId: 1,
        templateEnabledAt: `${day(-60)} 09:00:00`,
        templateId: 1,
        selfEvaluation: id % 2 === 0,
      },
    ],
  })
  // These follow from other fields, whoever changes those.
  const derived = {
    get age() {
      return ageOf(student.birthDate)
    },
    get hasRedazIdoVurez() {
      return student.redazIdoVurezEnabled
    },
    get hasPaymentAbility() {
      return student.quorvia
    },
  }
  return Object.defineProperties(student, Object.getOwnPropertyDescriptors(derived)) as typeof student &
    typeof derived
}

/** A new student, who has learnt, paid and signed nothing yet. Only these fields are known, and the school's limits hold. */
export function enrol({ students, record }: School, fields: object): Student {
  const student = createStudent(students.length + 1, undefined, () => 0)
  const { maxLessonsAmountPerWeek, maxLessonsAmountPerDay, maxLessonsDurationPerDay } = record
  const nothing = {
    createdAt: now(),
    balance: 0,
    availableBalance: 0,
    hasPaymentHistory: false,
    progress: [],
    educationStartedAt: null,
    hasGlasses: false,
    hasNotes: false,
    hasDocumentsComplete: false,
    hasDocumentsApproved: false,
    examOrganizationId: null,
    examOrganization: null,
    licensesIdsWithTheoryExam: [],
    licensesWithInsightsTemplate: [],
    hasInsightsEnabled: false,
    unsignedDocumentsCount: 0,
    personalId: null,
    nationality: null,
    officeId: null,
    isPushActive: false,
    maxLessonsAmountPerWeek,
    maxLessonsAmountPerDay,
    maxLessonsDurationPerDay,
    privacyPolicyAccepted: false,
  }
  students.push(Object.assign(student, nothing, fields))
  return student
}

export function seedPeople(size: SchoolSize) {
  const roll = dice(20)
  const [teachersCount, studentsCount] = size === 'large' ? [60, 4000] : [5, 32]
  const teachers = Array.from({ length: teachersCount }, (_, index) => createTeacher(index + 1, roll))
  const teachersNames = new Set(teachers.map(({ fullName }) => fullName))
  const students = Array.from({ length: studentsCount }, (_, index) =>
    createStudent(index + 1, inTurn(teachers, index + 1), roll, teachersNames),
  )
  for (const student of students) {
    const { id } = student
    student.createdBeforeBasePriceFeature = id % 5 === 4
    if (id % 10 === 3) student.oldSystemBalance = 75
    if (id === 1 || id % 4 === 3)
      Object.assign(student, { redazIdoVurezEnabled: true, redazIdoVurezLicenseId: id })
    // Some have no prepaid balance, and some of them no price list either.
    if (id % 8 === 7) Object.assign(student, { quorvia: false, oldSystemBalance: null, balance: 0 })
    if (id % 16 === 15) student.priceCategoryId = null
    // These have driven all that is asked for.
    if (id === 10 || id === 30) student.progress[0]!.pivot = progressOf((limit) => limit - 1)
  }
  // Two have left, and can come back.
  for (const age of [3, 40])
    students.push(
      Object.assign(
        createStudent(students.length + 1, undefined, () => 0),
        {
          createdAt: `${day(-200)} 09:00:00`,
          deletedAt: `${day(-age)} 16:20:00`,
          quorvia: false,
          balance: 0,
          availableBalance: 0,
          createdBeforeBasePriceFeature: true,
          unsignedDocumentsCount: 0,
        },
      ),
    )
  const administrators: Account[] = [
    createAccount({
      username: 'admin',
      type: 'school-administrator',
      id: 1,
      userId: 1,
      firstName: 'Karin',
      lastName: 'Petersen',
      unreadNotificationsCount: 2,
      linkedAccounts: [],
      isSchoolOwner: true,
    }),
    createAccount({
      username: 'admin2',
      type: 'school-administrator',
      id: 2,
      userId: 5,
      firstName: 'Thomas',
      lastName: 'Brandt',
    }),
  ]
  const parents: Account[] = [
    createAccount({
      username: 'parent',
      type: 'elter',
      id: 1,
      userId: 4,
      schoolId: null,
      firstName: 'Sabine',
      lastName: 'Fischer',
      privacyPolicyAccepted: true,
    }),
  ]
  return { administrators, parents, teachers, students }
}
