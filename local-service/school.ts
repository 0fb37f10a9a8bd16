import type { SchoolRecord } from '../src/services/SchoolApi'
import { seedAccounts, type Account } from './accounts'
import type { Fault } from './control'
import type { Family, LinkingCode } from './families'
import { seedLessons, type Lesson } from './lessons'
import { seedNotifications } from './notifications'
import { seedPeople, type Student, type Teacher } from './people'
import type { Connection } from './websocket'

export type SchoolSize = 'small' | 'large'

/** Everything that one school's service knows. */
export interface School {
  size: SchoolSize
  record: SchoolRecord
  accounts: Account[]
  students: Student[]
  teachers: Teacher[]
  lessons: Lesson[]
  families: Family[]
  linkingCodes: LinkingCode[]
  notifications: { id: string; userId: number; type: string; readAt: null; data: object; createdAt: string }[]
  notificationSettings: {
    id: number
    settingsArea: string
    userType: string
    notificationGroup: string
    sendMethod: string[]
    userId?: number
  }[]
  signatures: Record<string, string>
  /** What was sent by mail, newest last. */
  mails: { to: string; subject: string; link: string }[]
  requests: { method: string; path: string; query: object; headers: object; body: object; status: number }[]
  faults: Fault[]
  connections: Connection[]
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
  administratorsUsersIds: [1],
}

export function createSchool(size: SchoolSize): School {
  const people = seedPeople(size)
  return {
    size,
    record: { ...record },
    ...people,
    accounts: seedAccounts(people),
    lessons: seedLessons(people, size),
    // The parent's first child is under age, so nothing stands between them.
    families: [{ parentId: 1, studentId: 2, isPermissionGranted: false }],
    linkingCodes: [],
    ...seedNotifications(),
    signatures: {},
    mails: [],
    requests: [],
    faults: [],
    connections: [],
    refusesUntil: 0,
  }
}

const schools = new Map<string, School>()

/** Each test has a school of its own, which its browser names by a cookie. */
export function schoolOf(cookie = ''): School {
  const name = /(?:^|;\s*)school=([^;]+)/.exec(cookie)?.[1] ?? ''
  let school = schools.get(name)
  if (!school) schools.set(name, (school = createSchool(process.env.SCHOOL === 'large' ? 'large' : 'small')))
  return school
}

/** A fresh start; the connections that are open stay. */
export function replaceSchool(school: School, fresh: School) {
  Object.assign(school, { ...fresh, connections: school.connections })
}
