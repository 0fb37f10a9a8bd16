import type { PrintMedia, SchoolCreditsEntry, Sent } from '@/entities'
import type { Paged } from '@/helpers/PaginationState'
import { ApiClient, needsData, type Query } from './http'
import type { LicenseRecord } from './LicensesApi'

export interface SchoolRecord {
  id: number | null
  /** The public id in the school's registration link. */
  resourceId: string | null
  name: string
  avatar: string
  phone: string | null
  mobile: string | null
  fax: string | null
  lat: string
  long: string
  mainStreet: string
  mainHouseNr: string
  mainPostcode: string
  mainCity: string
  invoiceStreet: string | null
  invoiceHouseNr: string | null
  invoicePostcode: string | null
  invoiceCity: string | null
  representedBy: string | null
  mainDrivingInstructor: string | null
  hasRepresentedBySignature: boolean
  hasMainDrivingInstructorSignature: boolean
  /** Languages beyond German that the school offers. */
  enabledLocales: string[] | null
  isDemoModeEnabled: boolean
  isWithStripePayment: boolean
  paymentSetupComplete: boolean
  isPaymentBonusEnabled: boolean
  isInvoicingEnabled: boolean
  isInvoicesAutomationEnabled: boolean
  /** 1: every week, 2: every day. */
  invoiceAutomationSchedule: number | null
  isBalanceLimitEnabled: boolean
  /** Euros that a student must keep for practice requests. */
  balanceLimitAmount: number
  isDigitalAttendanceEnabled: boolean
  /** Appointments show a line in the instructor's colour. */
  showEventTeacherLine: boolean
  /** Null: unlimited. */
  maxLessonsAmountPerWeek: number | null
  maxLessonsAmountPerDay: number | null
  /** Minutes. */
  maxLessonsDurationPerDay: number | null
  /** Null is no, too. */
  studentCanDeletePractice: boolean | null
  /** Days before the start of a lesson from which students can no longer delete it; null is no limit. */
  nonDeletablePeriod: number | null
  /** Codes of the public-holiday regions, joined by ", ". */
  regions: string
  covidStatus: { id: number; message: string } | null
  teacherOverallWorkTimePerDay: number
  teacherDrivingWorkTimePerDay: number
  includeMissedLessonsInWorkingTime: boolean
  /** Minutes that count as one lesson. */
  normalLessonDuration?: number | null
  specialLessonDuration?: number | null
  vehiclesScheduleNotificationEnabled: boolean
  vehiclesScheduleNotificationEmail: string | null
  vehiclesScheduleNotificationStartTime: string | null
  vehiclesScheduleNotificationEndTime: string | null
  isVehicleReservationsEnabled: boolean
  hasRedazIdoVurez: boolean
  redazIdoVurezApiKey: string | null
  hasJoker: boolean
  hasHappyHours: boolean
  hasInsights: boolean
  /** `credit_based` shows the school's credits. */
  subscriptionPlan: string | null
  credits: number
  administratorsUsersIds: number[]
  email?: string | null
  facebookLink?: string | null
  instagramLink?: string | null
  headquarters?: string | null
  /** Minutes that a new practice lesson has. */
  lessonDuration?: number | null
  /** Administrators may book students who pay online and have no balance. */
  isNegativeBalanceAllowed?: boolean
  bank?: string | null
  iban?: string | null
  blz_bic?: string | null
  taxNumber?: string | null
  vatIdNumber?: string | null
  creditorIdNumber?: string | null
}

/** A school as people find it who want to register there. */
export interface FoundSchool {
  resourceId: string
  name: string
  avatar: string | null
  street: string
  houseNr: string
  postcode: string
  city: string
  licenses: LicenseRecord[]
}

/** The first of a list, and how many there are. */
export interface Counted<Item> {
  itemsTotal: number
  items: Item[]
}

export interface NewStudent {
  id: number
  firstName: string
  lastName: string
  createdAt: string
  /** The licence that was asked for. */
  selectedLicense: { icon: string; name: string } | null
}

export interface TeacherMinutes {
  id: number
  firstName: string
  lastName: string
  workedMinutesThisPeriod: number
  workedMinutesPastPeriod: number
}

/** Somebody of the school by name, whether still there or not. */
export interface SchoolUser {
  id: number
  fullName: string
  active: boolean
  deletedAt: string | null
}

/** The two persons who sign for the school. */
export type SchoolSignatureType = 'represented-by' | 'main-driving-instructor'

interface VehiclesNotification {
  status: boolean
  email?: string | null
  startTime?: string | null
  endTime?: string | null
  reservationStatus?: boolean
}

export interface SchoolDocument {
  id: number
  title: string
  /** "CREDENTIALS" can't be deleted here. */
  type: string
  /** Its address. */
  file: string
  createdAt: string
  /** After an upload: the one that was sent with it. */
  requestId?: string
}

export interface CustomMessages {
  welcomeTitle: string | null
  welcomeText: string | null
  birthdayTitle: string | null
  birthdayText: string | null
  birthdayImage: string | null
}

const changeInvoicing = (change: object) => ApiClient.patch('/school/settings/invoicing', change)

/** The signed-in user's school. */
export const SchoolApi = {
  load: () => ApiClient.get<SchoolRecord>('/school'),
  getSchoolInfo: () => ApiClient.get('/school/info'),
  getSchoolSettings: () => ApiClient.get('/school/settings'),
  /** Reference data: one list for each key that is asked for. */
  getSchoolData: (keys: readonly string[] = []) =>
    ApiClient.get<Record<string, object[] | undefined>>('/school/data', {
      params: keys.length ? { filters: keys.join(',') } : undefined,
    }),
  searchByResourceID: (resourceId: string) =>
    ApiClient.get<FoundSchool>('/schools/search-by-resource-id', { params: { resourceId } }),
  getUsers: (params: { type: 'teacher' | 'student' }) =>
    ApiClient.get<SchoolUser[]>('/school/users', { params }),

  updateSettings: (form: FormData) => {
    form.set('_method', 'PUT')
    return ApiClient.call<SchoolRecord>('/school/settings', form)
  },
  updateEventColorsSettings: (colors: object) => ApiClient.put('school/settings/event-styles', colors),
  updateLicensesPrices: (prices: { licensesIds: number[]; licensesPrices: Record<string, number> }) =>
    ApiClient.put('school/settings/licenses-prices', prices),
  updateEducationSettings: (limits: object) => ApiClient.put('school/settings/education', limits),
  setRegions: (regions: { regions: string }) => ApiClient.patch('/school/set-regions', regions),
  updatePaymentBonusSettings: (status: boolean) =>
    ApiClient.patch('/school/settings/payment-bonus', { status }),
  updateInvoicingStatusSettings: (invoicingStatus: boolean) => changeInvoicing({ invoicingStatus }),
  updateInvoicingAutomationStatusSettings: (invoicingAutomationStatus: boolean) =>
    changeInvoicing({ invoicingAutomationStatus }),
  updateInvoiceAutomationSchedule: (invoiceAutomationSchedule: number) =>
    changeInvoicing({ invoiceAutomationSchedule }),
  updateDigitalAttendanceSettings: (status: boolean) =>
    ApiClient.patch('/school/settings/digital-attendance', { status }),
  updateVehiclesNotificationSettings: (settings: VehiclesNotification) =>
    ApiClient.patch('/school/settings/vehicles-notification', settings),
  updateVehiclesReservationSettings: (settings: { status: boolean }) =>
    ApiClient.patch('/school/settings/vehicle-reservations', settings),
  updateRedazIdoVurezApiKey: (key: { apiKey: string }) =>
    ApiClient.patch<string>('/school/settings/click-and-learn', key),
  deleteRedazIdoVurezApiKey: () => ApiClient.delete('/school/settings/click-and-learn'),
  resetDemoAccount: () => ApiClient.put('/school/reset-demo-account'),
  switchToRealUsage: () => ApiClient.put('/school/switch-to-real-usage'),

  customMessages: () => ApiClient.get<CustomMessages>('/school/custom_messages'),
  updateCustomMessages: (form: FormData) =>
    ApiClient.call<CustomMessages>('/school/custom_messages/update', form),
  deleteBirthdayImage: () => ApiClient.delete('/school/custom_messages/delete-birthday-image'),
  updateCovidStatus: (notice: { covidStatusId: number; message: string }) =>
    ApiClient.call('/school/covid-status', { ...notice, _method: 'PUT' }),
  clearCovidStatus: () => ApiClient.delete('/school/covid-status'),
  documents: () => ApiClient.get<SchoolDocument[]>('school/documents'),
  uploadDocument: (form: FormData) => ApiClient.post<SchoolDocument>('/school/documents', form),
  deleteDocument: (id: number) => ApiClient.delete(`/school/documents/${id}`),
  /** An image's data URL, empty without a stored signature. */
  getSignature: (type: SchoolSignatureType) =>
    ApiClient.get<string | null>(`/school/signatures/${type}`, { isOptional: true }),
  saveSignature: (signature: string, signatureType: SchoolSignatureType | null = null) =>
    ApiClient.call('/school/signatures', { signature, signatureType }),
  deleteSignature: (type: SchoolSignatureType) => ApiClient.delete(`/school/signatures/${type}`),

  studentsSignedIn: (params?: { showCount?: number }) =>
    ApiClient.get<Counted<NewStudent>>('/school/registered-students', { params }),
  saleStats: (params: { from: string; to: string }) =>
    ApiClient.get<{ name: string; amount: number; totalCost: number }[]>('/school/sale-stats', { params }),
  studentsStats: () =>
    ApiClient.get<{ totalCount: number; activeCount: number; noBalanceCount: number }>(
      '/school/students-stats',
    ),
  studentsBalance: (params: { from: string; to: string }) =>
    ApiClient.get<Record<'total' | 'spent', { moneyAmount: number | string }[]>>('/school/students-balance', {
      params,
    }),
  teachersStats: () => ApiClient.get<{ totalCount: number; activeCount: number }>('/school/teachers-stats'),
  teachersWorkedTime: (params: { range: 'week' | 'month' }) =>
    ApiClient.get<Counted<TeacherMinutes>>('/widgets/teachers-worktime', { params }),

  getPrintMedia: () => ApiClient.get<Sent<typeof PrintMedia>[]>('school/print-media'),
  createPrintMedia: (order: FormData) =>
    ApiClient.post<Sent<typeof PrintMedia>>('school/print-media', order, needsData),
  dailySchedulePdf: (params: { date: string }) =>
    ApiClient.get<Blob>('/school/vehicles/daily-schedule-pdf', { params, responseType: 'blob' }),
  loadCreditsHistory: (params: Query) =>
    ApiClient.get<Paged<Sent<typeof SchoolCreditsEntry>>>('/school/credits-history', { params }),
  getDrivingAreas: (params?: { search?: string }) =>
    ApiClient.get<{ id: number; area: string }[]>('/school/driving-areas', { params }),
  updateDrivingArea: (id: number, area: string) => ApiClient.patch(`/school/driving-areas/${id}`, { area }),
  deleteDrivingArea: (id: number) => ApiClient.delete(`/school/driving-areas/${id}`),
}
