import { defineStore } from 'pinia'
import type { AppointmentType } from '@/entities/AppointmentEntity'
import type { LegacyEvent } from '@/entities/LegacyEvent'
import type { Refusal } from '@/services/answers'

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
    /** Minutes of the slot that the dialog was opened with; `eventDuration` gives those of the event as it is now. */
    duration: 0,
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
    allowMultipleRequests: false as boolean | null,
    lessonTypeId: null as number | null,
    manualLesson: false as boolean | null,
    primaryVehicleId: null as number | null,
    secondaryVehicleId: null as number | null,
    meetingPlace: '' as string | null,
    eventText: '' as string | null,
    title: '' as string | null,
    specialType: 'STANDARD' as 'STANDARD' | 'PRETEST' | 'OFFICE',
    isWorkTime: false as boolean | null,
    signature: null as string | null,
    officeId: null as number | null,
    roomSize: null as number | null,
    theoryTopicId: null as number | string | null,
    /** Of a simulator. */
    name: '' as string | null,
    /** Following weeks that get a copy. */
    copyForNrOfWeeks: null as number | null,
  }
}

/** The event in the open dialog, with what its user has changed. */
export type EventModel = ReturnType<typeof newEvent>

type NewEvent = Partial<EventModel> & Pick<EventModel, 'date' | 'startTime' | 'duration'>

/** Of the members of an event, those that a record has. */
const filled = (record: object, members: object) =>
  Object.fromEntries(
    Object.keys(members).flatMap((name) => {
      const value: unknown = Reflect.get(record, name)
      return value === undefined || value === null ? [] : [[name, value]]
    }),
  )

/** What the dialogs and fields of this room share: one event, which every field changes in place. */
export const useOlderEventsStore = defineStore('olderEvents', {
  state: () => ({
    /** A dialog is open. */
    createEventModal: false,
    /** Counts up with each opening: a dialog begins anew when its event is read again. */
    opening: 0,
    newEventModel: newEvent(),
    isChanged: false,
    /** What others have done to the open event. */
    updatedType: null as 'edited' | 'deleted' | null,
    eventErrorAlert: null as Refusal | null,
  }),
  actions: {
    /** Opens the dialog for a stored event, or for a new one at its time. */
    eventOpenAction(event: LegacyEvent | NewEvent) {
      this.finishEventCreation()
      Object.assign(this.newEventModel, filled(event, this.newEventModel))
      if ('startDate' in event)
        Object.assign(this.newEventModel, { type: event.eventType, date: event.startDate })
      this.createEventModal = true
    },
    finishEventCreation() {
      const opening = this.opening + 1
      this.$reset()
      this.opening = opening
    },
    /** Shows why something was refused; without a word, it shows nothing any more. */
    eventErrorAlertToggle(refusal: Refusal | null = null) {
      this.eventErrorAlert = refusal
    },
  },
})
