import { defineStore } from 'pinia'
import {
  AppointmentEntity,
  participantId,
  type AppointmentType,
  type Participant,
  type PracticeStatus,
} from '@/entities/AppointmentEntity'
import { Snackbar } from '@/entities/Snackbar'
import { StudentEntity } from '@/entities/StudentEntity'
import { TeacherEntity } from '@/entities/TeacherEntity'
import { isSame } from '@/helpers/copy'
import { dateTimeOf, type Day } from '@/helpers/days'
import { holidaysOfCopies, regionsOf } from '@/helpers/PublicHolidays'
import { ServiceError, type Answer } from '@/services/answers'
import {
  AppointmentsApi,
  type AppointmentRecord,
  type Removal,
  type Written,
} from '@/services/AppointmentsApi'
import { CalendarApi } from '@/services/CalendarApi'
import { InsightsApi } from '@/services/InsightsApi'
import { appointmentPayload, updateClearsEvaluation, type PayloadAction } from './appointmentPayload'
import { useAuthStore } from './auth'
import { useCalendarStore } from './calendar'
import { useSchoolStore } from './school'
import { useTeachersStore } from './teachers'

function newAppointment() {
  return {
    id: null as number | null,
    type: 'OFFTIME' as AppointmentType,
    start: dateTimeOf(new Date()),
    duration: 0 as number | null,
    lessonDuration: null as number | null,
    lessonsAmount: 1 as number | null,
    teacherId: null as number | null,
    studentsIds: [] as Participant[],
    lessonTypeId: null as number | null,
    group: null as string | null,
    isManualLesson: false as boolean | null,
    status: null as PracticeStatus | null,
    licenseId: null as number | null,
    allowedLicenses: [] as number[],
    notificationLicenses: [] as number[],
    hasMultipleRequestsAllowed: false as boolean | null,
    hasSignature: false as boolean | null,
    roomSize: null as number | null,
    theoryTopicId: null as number | string | null,
    simulatorName: null as string | null,
    officeId: null as number | null,
    specialName: null as string | null,
    specialType: 'STANDARD' as 'STANDARD' | 'PRETEST' | 'OFFICE' | null,
    isWorkTime: false as boolean | null,
    meetingPlace: '' as string | null,
    notes: '',
    isSubscribed: false as boolean | null,
    isRequested: false,
    /** Whose request for the placeholder is picked, to be confirmed. */
    placeholderRequestedStudent: null as number | null,
    /** Following weeks that get a copy. */
    copyForNrOfWeeks: null as number | null,
    isAvailableForEvaluation: false,
    evaluation: null as { id: number; isPublished?: boolean } | null,
    primaryVehicleId: null as number | null,
    secondaryVehicleId: null as number | null,
    /** The fields that the user has changed in the dialog, in that order. */
    edits: [] as { name: string; value: unknown; before: unknown }[],
  }
}

/** The appointment in the open dialog, with what its user has changed. */
export type AppointmentForm = ReturnType<typeof newAppointment>

interface Action<T> {
  send: () => Promise<Answer<T> | false | null>
  /** Brings the answer into the calendar. */
  store?: (data: T) => unknown
  /** What becomes of the dialog, if it is still the one that the action was started in. It follows what is stored by itself. */
  then?: (data: T) => unknown
}

const insert = (records: AppointmentRecord | AppointmentRecord[] = []) => AppointmentEntity.insert(records)

const closing = { closes: true }

/** The appointment dialog with all that it does. */
export const useAppointmentsStore = defineStore('appointments', {
  state: () => ({
    showModal: false,
    /** Counts up with each opening and closing: new appointments have no id that tells one dialog from the next. */
    opening: 0,
    /** The appointment as it was when the dialog opened. */
    initialAppointment: null as AppointmentForm | null,
    currentAppointment: newAppointment(),
    /** The stored signature of the open appointment. */
    signatureState: '',
  }),

  getters: {
    /** Days on which the following weeks get no copy. */
    exceptedDays({ currentAppointment: { type, copyForNrOfWeeks, start } }): Day[] {
      if (!copyForNrOfWeeks || !['PLACEHOLDER', 'SIMULATOR'].includes(type)) return []
      return holidaysOfCopies(start.slice(0, 10), copyForNrOfWeeks, regionsOf(useSchoolStore().regions))
    },
    /** Whose students are told of a slot: of those chosen, whoever may ask for it. */
    notifiedLicenses({ currentAppointment: { allowedLicenses, notificationLicenses } }) {
      return notificationLicenses.filter((id) => !allowedLicenses.length || allowedLicenses.includes(id))
    },
  },

  actions: {
    /** Opens the dialog for a stored appointment or a new one. What is blocked for the user stays closed. */
    showAppointmentModal(appointment: Partial<AppointmentForm> | AppointmentEntity) {
      if ('isBlocked' in appointment && appointment.isBlocked) return
      this.resetForm(appointment)
      this.initialAppointment = { ...this.currentAppointment }
      this.showModal = true
    },
    closeAppointmentModal() {
      this.showModal = false
      this.resetForm()
    },
    resetForm(appointment: Partial<AppointmentForm> | AppointmentEntity = {}) {
      this.opening++
      this.currentAppointment = Object.assign(newAppointment(), appointment)
      this.initialAppointment = null
      this.signatureState = ''
    },
    updateAppointmentModel(fields: Partial<AppointmentForm>) {
      Object.assign(this.currentAppointment, fields)
    },
    activateTeacher(id: number | null | undefined) {
      const teachers = useTeachersStore()
      if (id && !teachers.activeIds.includes(id)) teachers.enable(id)
    },

    /**
     * Sends one of the dialog's actions. What it needs of the form is read before, for the form may show another then. How it
     * ends is told by `useSubmit`.
     */
    async perform<T>({ send, store, then }: Action<T>) {
      const { opening } = this
      const answer = await send()
      if (!answer) return false
      store?.(answer.data)
      if (this.opening === opening) then?.(answer.data)
      return answer
    },
    /** For actions that give the one appointment as it is now. */
    change(
      send: (id: number) => Promise<Answer<AppointmentRecord> | false>,
      { closes = false, store }: { closes?: boolean } & Pick<Action<AppointmentRecord>, 'store'> = {},
    ) {
      const id = this.currentAppointment.id!
      return this.perform<AppointmentRecord>({
        send: () => send(id),
        store: (data) => {
          AppointmentEntity.update(id, data)
          this.activateTeacher(data.teacherId)
          store?.(data)
        },
        then: closes ? this.closeAppointmentModal : undefined,
      })
    },
    /** Shows the appointment as it is stored by now, if it still is. */
    async reread(id: number) {
      const before = AppointmentEntity.find(id)
      try {
        const answer = await CalendarApi.get(id)
        if (!answer) return false
        insert(answer.data)
        if (isSame({ ...before }, { ...AppointmentEntity.find(id) })) return 'unsent'
      } catch (error) {
        if (!(error instanceof ServiceError)) throw error
        if (error.status !== 404) return false
        AppointmentEntity.delete(id)
      }
      // Placeholders come and go with such a change.
      if (before) useCalendarStore().refresh()
      return true
    },
    /** Finds what was created without an answer, which would be there twice if it were sent again. */
    async findCreated() {
      const { opening, currentAppointment } = this
      const { type, start, teacherId } = currentAppointment
      const day = start.slice(0, 10)
      const teachers = TeacherEntity.all().map(({ id }) => id)
      const answer = await CalendarApi.load({ from: day, to: day, teachers })
      if (!answer) return false
      const created = answer.data.filter(
        (one) =>
          one.type === type &&
          one.start === start &&
          one.teacherId === teacherId &&
          !AppointmentEntity.find(one.id),
      )
      if (!created.length) return null
      insert(created)
      const calendar = useCalendarStore()
      calendar.showEvents(type)
      // What it was copied to, and what it took the place of, shows only there.
      calendar.refresh()
      if (this.opening === opening) this.closeAppointmentModal()
      return { data: created }
    },
    /** Brings in what was created or updated, in the place of what it overlaps. */
    insertWritten(written: Written) {
      const { items, overlapIds = [] } = 'items' in written ? written : { items: written }
      for (const id of overlapIds) AppointmentEntity.delete(id)
      insert(items)
      this.activateTeacher(written.teacherId)
    },

    createAppointment({
      oldPlaceholderId,
      ...options
    }: { oldPlaceholderId?: number; skipEmptyPlaceholders?: boolean } = {}) {
      const { type } = this.currentAppointment
      const body = { ...this.payload('create'), ...options }
      return this.perform<Written>({
        send: () => AppointmentsApi.store(body, type),
        store: (written) => {
          this.insertWritten(written)
          useCalendarStore().showEvents(type)
          if (!oldPlaceholderId) return
          AppointmentEntity.delete(oldPlaceholderId)
          // The service keeps a placeholder that a student has asked for, or that lies at another time.
          void this.reread(oldPlaceholderId)
        },
        then: this.closeAppointmentModal,
      })
    },
    updateAppointment() {
      const { type, id } = this.currentAppointment
      const body = this.payload('update')
      const clearsEvaluation = updateClearsEvaluation(this.initialAppointment!, this.currentAppointment)
      return this.perform<Written>({
        send: () => AppointmentsApi.update(body, type),
        store: (written) => {
          this.insertWritten(written)
          if (clearsEvaluation) void this.clearEvaluation(id!)
        },
        then: this.closeAppointmentModal,
      })
    },
    deleteAppointment(hasEvaluation = false) {
      const { id } = this.currentAppointment
      // A placeholder may be shown as what it is to become.
      const type = AppointmentEntity.find(id)?.type ?? this.currentAppointment.type
      return this.perform<Removal>({
        send: () => AppointmentsApi.delete(id!, type),
        store: ({ created }) => {
          AppointmentEntity.delete(id!)
          insert(created)
          if (hasEvaluation) void this.clearEvaluation(id!)
        },
        then: this.closeAppointmentModal,
      })
    },

    requestPlaceholder(studentId: number) {
      const body = { ...this.payload('request'), studentsIds: [studentId] }
      return this.change((id) => AppointmentsApi.make_placeholder_request(id, body), closing)
    },
    confirmPlaceholder(studentId: number) {
      const body = { ...this.payload('confirm'), studentsIds: [studentId] }
      return this.change((id) => AppointmentsApi.confirm_placeholder_request(id, body), closing)
    },
    declinePlaceholder() {
      return this.change(AppointmentsApi.decline_placeholder_request)
    },
    confirmPractice() {
      const body = this.payload('confirm')
      return this.change((id) => AppointmentsApi.confirm_practice_request(id, body), closing)
    },
    declinePractice() {
      const { id, teacherId } = this.currentAppointment
      return this.perform<Removal>({
        send: () => AppointmentsApi.decline_practice_request(id!),
        store: ({ deleted = [], created }) => {
          for (const one of deleted) AppointmentEntity.delete(one)
          insert(created)
          this.activateTeacher(teacherId)
        },
        then: this.closeAppointmentModal,
      })
    },

    subscribeToTheory() {
      const body = { studentsIds: [useAuthStore().currentUser!.id] }
      return this.change((id) => AppointmentsApi.subscribe_to_theory(id, body), closing)
    },
    unsubscribeFromTheory() {
      const body = { studentsIds: [useAuthStore().currentUser!.id] }
      return this.change((id) => AppointmentsApi.unsubscribe_from_theory(id, body), closing)
    },
    subscribeToSimulator() {
      const { licenseId, lessonTypeId } = this.currentAppointment
      const body = { licenseId, lessonTypeId, studentsIds: [useAuthStore().currentUser!.id] }
      return this.change((id) => AppointmentsApi.subscribe_to_simulator(id, body), closing)
    },
    unsubscribeFromSimulator() {
      return this.change((id) => AppointmentsApi.unsubscribe_from_simulator(id))
    },

    setMissedStatus(hasEvaluation = false) {
      const { id } = this.currentAppointment
      return this.change(AppointmentsApi.set_missed_status, {
        store: () => hasEvaluation && void this.clearEvaluation(id!),
      })
    },
    /** Refunds a missed lesson whole for the student's joker. `AppointmentRefundDialog` refunds a share. */
    refundPractice() {
      const [student] = this.currentAppointment.studentsIds
      return this.change((id) => AppointmentsApi.refund_practice(id, { useJoker: true }), {
        store: () => student && StudentEntity.update(participantId(student), { joker: false }),
      })
    },

    saveSignature(signature: string) {
      return this.change((id) => AppointmentsApi.sign(id, { signature }))
    },
    getSignature() {
      const id = this.currentAppointment.id!
      return this.perform<string | null>({
        send: () => AppointmentsApi.getSignature(id),
        then: (signature) => (this.signatureState = signature ?? ''),
      })
    },
    /** Follows a write that takes the evaluation with it. When this is refused, the evaluation stays. */
    async clearEvaluation(id: number) {
      try {
        if (await InsightsApi.deleteAppointmentEvaluation(id))
          AppointmentEntity.update(id, { evaluation: null })
      } catch (error) {
        if (!(error instanceof ServiceError)) throw error
        if (error.data.message)
          Snackbar.insert({ message: error.data.message, color: 'error', timeout: 6000 })
      }
    },
    payload(action: PayloadAction) {
      const { currentAppointment, exceptedDays, notifiedLicenses: notificationLicenses } = this
      const appointment = { ...currentAppointment, exceptedDays, notificationLicenses }
      return appointmentPayload(appointment, appointment.type, action)
    },
  },
})
