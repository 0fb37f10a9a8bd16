import { defineStore } from 'pinia'
import type { AppointmentType } from '@/entities/AppointmentEntity'
import type { LegacyEvent } from '@/entities/LegacyEvent'

/** A student who asks for a placeholder. */
export interface EventRequest {
  studentId: number
  licenseId: number | null
}

function newEvent() {
  return {
    id: null as number | null,
    /** What it is to be; `eventType` is what it is stored as. */
    type: 'OFFTIME' as AppointmentType,
    eventType: null as AppointmentType | null,
    status: null as string | null,
    /** "yyyy-MM-dd" */
    date: '',
    /** "HH:mm", as is `endTime`. */
    startTime: '',
    endTime: '',
    /** Driving lessons and placeholders last so many lessons of so many minutes. */
    lessonsAmount: 1,
    lessonDuration: null as number | null,
    teacherId: null as number | null,
    studentsIds: [] as number[],
    requests: [] as EventRequest[],
    /** The request that is picked, to be confirmed. */
    subscriber: null as EventRequest | null,
    licenseId: null as number | null,
    licensesIds: [] as number[],
    allowedLicenses: [] as number[],
    notificationLicenses: [] as number[],
    allowMultipleRequests: false,
    lessonTypeId: null as number | null,
    lessonTypeGroup: null as string | null,
    manualLesson: false,
    primaryVehicleId: null as number | null,
    secondaryVehicleId: null as number | null,
    meetingPlace: '',
    eventText: '',
    title: '',
    specialType: 'STANDARD',
    isWorkTime: false,
    signature: null as string | null,
    officeId: null as number | null,
    roomSize: null as number | null,
    theoryTopicId: null as number | null,
    /** Of a simulator. */
    name: '',
    cost: 0,
    /** Following weeks that get a copy. */
    copyForNrOfWeeks: null as number | null,
  }
}

/** The event in the open dialog, with what its user has changed. */
export type EventModel = ReturnType<typeof newEvent>

type NewEvent = Partial<EventModel> & Pick<EventModel, 'date' | 'startTime' | 'endTime'>

/** Of the members of an event, those that it has. */
const filled = (event: object, members: object) =>
  Object.fromEntries(
    Object.keys(members).flatMap((name) => {
      const value: unknown = Reflect.get(event, name)
      return value === undefined || value === null ? [] : [[name, value]]
    }),
  )

/** What a stored event calls otherwise. */
const asStored = ({ eventType, startDate, group }: LegacyEvent) => ({
  type: eventType as AppointmentType,
  date: startDate,
  lessonTypeGroup: group ?? null,
})

interface Alert {
  message?: string
  /** The colleagues who have the vehicles. */
  overlappingVehicles?: { teacherName: string; teacherPhone: string }[]
}

/** What the dialogs and fields of this room share: one event, which every field changes in place. */
export const useOlderEventsStore = defineStore('olderEvents', {
  state: () => ({
    /** A dialog is open. */
    createEventModal: false,
    newEventModel: newEvent(),
    /** What others have done to the open event. */
    updatedType: null as 'edited' | 'deleted' | null,
    eventErrorAlert: null as Alert | null,
  }),
  actions: {
    /** Opens the dialog for a stored event, or a new one at its time. */
    eventOpenAction(event: LegacyEvent | NewEvent) {
      this.$reset()
      Object.assign(
        this.newEventModel,
        filled(event, this.newEventModel),
        'startDate' in event && asStored(event),
      )
      this.createEventModal = true
    },
    finishEventCreation() {
      this.$reset()
    },
    /** Tells why something was refused; without a word, nothing is told any more. */
    eventErrorAlertToggle(alert: Alert | null = null) {
      this.eventErrorAlert = alert
    },
  },
})
