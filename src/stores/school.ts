import { defineStore } from 'pinia'
import { addressOf } from '@/entities/shared'
import { write } from '@/helpers/questions'
import { SchoolApi, type SchoolRecord } from '@/services/SchoolApi'

/** What holds until the service has sent the school's record. */
function defaults(): SchoolRecord {
  return {
    id: null,
    resourceId: null,
    name: '',
    avatar: '',
    phone: '',
    mobile: '',
    fax: '',
    lat: '',
    long: '',
    mainStreet: '',
    mainHouseNr: '',
    mainPostcode: '',
    mainCity: '',
    invoiceStreet: null,
    invoiceHouseNr: null,
    invoicePostcode: null,
    invoiceCity: null,
    representedBy: '',
    mainDrivingInstructor: '',
    hasRepresentedBySignature: false,
    hasMainDrivingInstructorSignature: false,
    enabledLocales: null,
    isDemoModeEnabled: false,
    isWithStripePayment: false,
    paymentSetupComplete: false,
    isPaymentBonusEnabled: false,
    isInvoicingEnabled: false,
    isInvoicesAutomationEnabled: false,
    invoiceAutomationSchedule: null,
    isBalanceLimitEnabled: false,
    balanceLimitAmount: 0,
    isDigitalAttendanceEnabled: false,
    showEventTeacherLine: true,
    maxLessonsAmountPerWeek: null,
    maxLessonsAmountPerDay: 2,
    maxLessonsDurationPerDay: 90,
    studentCanDeletePractice: false,
    nonDeletablePeriod: 2,
    regions: '',
    covidStatus: null,
    teacherOverallWorkTimePerDay: 0,
    teacherDrivingWorkTimePerDay: 0,
    includeMissedLessonsInWorkingTime: false,
    vehiclesScheduleNotificationEnabled: false,
    vehiclesScheduleNotificationEmail: null,
    vehiclesScheduleNotificationStartTime: null,
    vehiclesScheduleNotificationEndTime: null,
    isVehicleReservationsEnabled: false,
    hasRedazIdoVurez: false,
    redazIdoVurezApiKey: null,
    hasJoker: false,
    hasHappyHours: false,
    hasInsights: false,
    subscriptionPlan: null,
    credits: 0,
    administratorsUsersIds: [],
  }
}

/** The signed-in user's school with the switches and limits that every screen obeys. */
export const useSchoolStore = defineStore('school', {
  state: () => ({
    ...defaults(),
    /** The record was asked for, or is not needed. */
    loaded: false,
    /** The same for teachers, lesson types and the other reference data. */
    dataLoaded: false,
  }),
  getters: {
    address: ({ mainStreet: street, mainHouseNr: houseNr, mainPostcode: postcode, mainCity: city }) =>
      addressOf({ street, houseNr, postcode, city }),
    balanceLimit: (state) => ({
      enabled: state.isBalanceLimitEnabled,
      requiredAmount: state.balanceLimitAmount,
    }),
  },
  actions: {
    /** Takes over fields of the record, known ones and those of later screens. */
    set(record: Partial<SchoolRecord>) {
      write('school', () => Object.assign(this.$state, record))
    },

    /** The next navigation loads the school of the user, or of the child, who is current then. */
    forget() {
      this.loaded = false
      this.dataLoaded = false
    },

    /** For who has no school: there is nothing to wait for. */
    skip() {
      this.loaded = true
      this.dataLoaded = true
    },

    async load() {
      const answer = await SchoolApi.load()
      if (!answer) return false
      this.set(answer.data)
      this.loaded = true
      return answer.data
    },
  },
})
