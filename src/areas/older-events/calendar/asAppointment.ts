/*
 * Maps an older event field by field onto an AppointmentEntity, and tells which older events still
 * wait for an answer. A placeholder with requests takes its students from those requests, while
 * other events keep their own.
 */
import type { Sent } from '@/entities'
import { AppointmentEntity } from '@/entities/AppointmentEntity'
import type { LegacyEvent } from '@/entities/LegacyEvent'
import { t } from '@/locales/I18n'
import type { EventRequest } from '../useOlderEventsStore'

/** An older event as today's boxes and cards read an appointment. */
export function asAppointment(event: LegacyEvent): AppointmentEntity {
  const requests = (event.requests ?? []) as EventRequest[]
  // Both parts are needed: a placeholder with an empty list keeps its own studentsIds and gets no
  // line about requests. With two requests and the meeting place "Station", the place becomes two
  // lines, "Station" and the label with ": 2". Without a meeting place, only the second line is
  // left.
  const isRequested = event.eventType === 'PLACEHOLDER' && requests.length > 0
  return new AppointmentEntity({
    id: event.id,
    type: event.eventType,
    start: event.start,
    duration: event.duration,
    teacherId: event.teacherId,
    teacherName: event.teacherFullName,
    studentsIds: isRequested
      ? requests.map(({ studentId, licenseId }) => ({ id: studentId, licenseId: licenseId ?? undefined }))
      : event.studentsIds,
    status: event.status,
    group: event.group,
    lessonTypeId: event.lessonTypeId,
    licenseId: event.licenseId,
    isManualLesson: event.manualLesson,
    isRequested,
    hasSignature: Boolean(event.signature),
    roomSize: event.roomSize,
    theoryTopicId: event.theoryTopicId,
    specialType: event.specialType,
    specialName: event.title,
    primaryVehicleId: event.primaryVehicleId,
    secondaryVehicleId: event.secondaryVehicleId,
    meetingPlace: [event.meetingPlace, isRequested && `${t('label.requests')}: ${requests.length}`]
      .filter(Boolean)
      .join('\n'),
    notes: event.eventText,
  } as Sent<typeof AppointmentEntity>)
}

/** Whether the event waits for an answer. */
export const checkIfEventsIsRequest = ({ eventType, status, requests }: LegacyEvent) =>
  (eventType === 'PRACTICE' && status === 'REQUESTED') ||
  (eventType === 'PLACEHOLDER' && Boolean(requests?.length))
