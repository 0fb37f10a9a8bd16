import type { SchoolRecord } from '../src/services/SchoolApi'
import type { Fault } from './control'
import { beginRecords } from './answers'
import { seedPeople, type Account, type Student, type Teacher } from './people'
import { holdBack } from './payments/holds'
import type { Slow } from './pace'
import type { Connection } from './websocket'

export type SchoolSize = 'small' | 'large'

/** What one school's service knows. Areas keep their own `records` in it. */
export interface School {
  size: SchoolSize
  /** Begins with people, vehicles and lessons to try things out with. */
  hasSamples: boolean
  record: SchoolRecord
  administrators: Account[]
  parents: Account[]
  students: Student[]
  teachers: Teacher[]
  records: Map<unknown, unknown>
  signatures: Record<string, string>
  /** What was sent by mail, newest last. */
  mails: { to: string; subject: string; link: string; text: string }[]
  requests: { method: string; path: string; query: object; headers: object; body: object; status: number }[]
  faults: Fault[]
  connections: Connection[]
  /** Milliseconds until the service hears of an online payment. */
  paymentDelay: number
  /** Speaks as `plain.ts` says. */
  isPlain: boolean
  /** What takes its time, see `pace.ts`. */
  slow: Slow | undefined
  /** Until then no websocket is let in. */
  refusesUntil: number
}

const record: SchoolRecord = {
  id: 1,
  resourceId: 'S100200',
  name: 'Fahrschule Nordlicht',
  avatar: '',
  phone: '040 1234567',
  mobile: '0171 1234567',
  fax: '',
  lat: '53.5503',
  long: '9.9927',
  mainStreet: 'Hafenstraße',
  mainHouseNr: '12',
  mainPostcode: '20359',
  mainCity: 'Hamburg',
  invoiceStreet: null,
  invoiceHouseNr: null,
  invoicePostcode: null,
  invoiceCity: null,
  representedBy: 'Karin Petersen',
  mainDrivingInstructor: 'Jens Hansen',
  hasRepresentedBySignature: false,
  hasMainDrivingInstructorSignature: false,
  enabledLocales: ['en', 'ro', 'ru', 'fr'],
  isDemoModeEnabled: false,
  isWithStripePayment: true,
  paymentSetupComplete: true,
  isPaymentBonusEnabled: false,
  isInvoicingEnabled: true,
  isInvoicesAutomationEnabled: false,
  invoiceAutomationSchedule: null,
  isNegativeBalanceAllowed: true,
  isBalanceLimitEnabled: true,
  balanceLimitAmount: 50,
  isDigitalAttendanceEnabled: true,
  showEventTeacherLine: true,
  maxLessonsAmountPerWeek: null,
  maxLessonsAmountPerDay: 2,
  maxLessonsDurationPerDay: 90,
  studentCanDeletePractice: true,
  nonDeletablePeriod: 2,
  regions: 'HH',
  covidStatus: null,
  teacherOverallWorkTimePerDay: 600,
  teacherDrivingWorkTimePerDay: 495,
  includeMissedLessonsInWorkingTime: false,
  vehiclesScheduleNotificationEnabled: false,
  vehiclesScheduleNotificationEmail: null,
  vehiclesScheduleNotificationStartTime: null,
  vehiclesScheduleNotificationEndTime: null,
  isVehicleReservationsEnabled: true,
  hasRedazIdoVurez: true,
  redazIdoVurezApiKey: 'local-key',
  hasJoker: true,
  hasHappyHours: true,
  hasInsights: true,
  subscriptionPlan: 'credit_based',
  credits: 42,
  administratorsUsersIds: [1, 5],
  email: 'info@nordlicht.example',
  instagramLink: 'https://example.com/nordlicht',
}

/** A school as it begins; `change` makes it another one before its balances tell their past. */
export function createSchool(size: SchoolSize, change?: (school: School) => void): School {
  const school: School = {
    size,
    hasSamples: true,
    record: { ...record },
    ...seedPeople(size),
    records: new Map(),
    signatures: {},
    mails: [],
    requests: [],
    faults: [],
    connections: [],
    paymentDelay: 0,
    isPlain: Boolean(process.env.PLAIN),
    slow: process.env.SLOW as Slow | undefined,
    refusesUntil: 0,
  }
  change?.(school)
  beginRecords(school)
  holdBack(school)
  return school
}

const schools = new Map<string, School>()

/** Each test has a school of its own, which its browser names by a cookie. */
export function schoolOf(cookie = ''): School {
  const name = /(?:^|;\s*)school=([^;]+)/.exec(cookie)?.[1] ?? ''
  let school = schools.get(name)
  if (!school) schools.set(name, (school = createSchool(process.env.SCHOOL === 'large' ? 'large' : 'small')))
  return school
}

/** A fresh start; the connections that are open stay, and so does the way in which the service speaks. */
export function replaceSchool(school: School, fresh: School) {
  const { connections, isPlain, slow } = school
  Object.assign(school, { ...fresh, connections, isPlain, slow })
}
