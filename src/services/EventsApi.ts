/*
 * Turns each action on an older-form appointment into one HTTP request. An id and an action become
 * an address through `path`, and the shared option objects say who reports a refusal and whether
 * an answer must come. Most writes give back records, which a caller can put in place of those it
 * holds. Nothing is kept here between calls, so the order of calls is up to the callers.
 */
import type { LegacyEvent, LessonType, Sent } from '@/entities'
import { ApiClient, type Query } from './http'

/**
 * Derived from the entity, so a change to its fields reaches the callers of these requests at
 * compile time.
 */
export type EventRecord = Sent<typeof LegacyEvent>

/** What a request for a slot says of the lesson. */
interface LessonWish {
  licenseId: number | null
  lessonTypeId: number | null
  meetingPlace: string | null
}

/** Who takes part in a theory lesson, and who was there. */
export interface TheoryParticipant {
  studentId: number
  fullName: string
  isPresent: boolean
}

/** The dialogs that write tell a refusal themselves. */
const byCaller = { isToldByCaller: true, isOptional: false }
/** The same for writes that may answer with nothing. */
const byCallerOrNothing = { isToldByCaller: true }

/**
 * The slash comes only with an action: `path(7)` gives "events/7", `path(7, 'copy')` gives
 * "events/7/copy". An action may hold slashes of its own, as "theory/request" does, because it is
 * inserted unencoded.
 */
const path = (id: number, action = '') => `events/${id}${action && `/${action}`}`

/** Appointments in the service's older form, and the lesson types, which it still answers beside them. */
export const EventsApi = {
  load: (params?: Query) => ApiClient.get<EventRecord[]>('events', { params }),
  get: (id: number) => ApiClient.get<{ event: EventRecord }>(path(id)),
  // Written out because `path` puts the id before the action, and here "brief" comes first.
  getBrief: (id: number) => ApiClient.get(`events/brief/${id}`),
  store: (event: object) => ApiClient.call<EventRecord>('events', event, byCaller),
  update: (id: number, event: object) => ApiClient.put<EventRecord>(path(id), event, byCaller),
  /** Gives what comes in its place, as other removals do. */
  delete: (id: number) => ApiClient.delete<EventRecord[]>(path(id), {}, byCallerOrNothing),
  // What to delete travels in the query; the empty object only fills the place of the body, so
  // that the options come third.
  deleteMultiple: (params: Query) => ApiClient.delete('events', {}, { params }),
  restore: (id: number) => ApiClient.patch(path(id, 'restore')),
  // Passes no options, unlike `store` and `update`, so the refusal isn't marked as the caller's to
  // tell.
  copy: (id: number, body: { copyForNrOfWeeks: number; exceptedDays: string[] }) =>
    ApiClient.call<{ items: EventRecord[]; overlapIds: number[] }>(path(id, 'copy'), body),
  copyWeek: (body: object) => ApiClient.put('events/copy-week', body),
  sign: (id: number, body: { signature: string }) => ApiClient.call<EventRecord[]>(path(id, 'sign'), body),

  confirmPractice: (id: number, event: object) =>
    ApiClient.put(path(id, 'confirm'), event, byCallerOrNothing),
  // Answers with a list, like `delete`, and not with the one declined record.
  declinePractice: (id: number) => ApiClient.put<EventRecord[]>(path(id, 'decline'), {}, byCallerOrNothing),
  setMissedStatus: (id: number) => ApiClient.put(path(id, 'set-missed'), {}, byCallerOrNothing),
  refundMissedEvent: (id: number, body: { withJoker: boolean }) =>
    ApiClient.put(path(id, 'refund-for-missed'), body, byCallerOrNothing),

  simulatorSubscribe: (id: number, body: { licenseId: number | null }) =>
    ApiClient.call<EventRecord>(path(id, 'simulator/subscribe'), body, byCaller),
  simulatorDecline: (id: number) =>
    ApiClient.delete<EventRecord>(path(id, 'simulator/decline'), {}, byCaller),

  placeholderRequest: (id: number, body: LessonWish) =>
    ApiClient.call<EventRecord>(path(id, 'placeholder/request'), body, byCaller),
  placeholderConfirm: (id: number, event: { studentId: number }) =>
    ApiClient.put<EventRecord>(path(id, 'placeholder/confirm'), event, byCaller),
  placeholderDecline: (id: number) =>
    ApiClient.delete<EventRecord>(path(id, 'placeholder/request/decline'), {}, byCaller),

  theoryRequest: (id: number) => ApiClient.call<EventRecord>(path(id, 'theory/request'), {}, byCaller),
  /** Students leave by themselves; staff name the one who goes. */
  declineTheoryStudent: (id: number, params?: { studentId: number }) =>
    ApiClient.delete<EventRecord>(path(id, 'theory/request/decline'), {}, { ...byCaller, params }),
  // Gives the same participant rows as `setPresentStatus`, so one list can be filled from either
  // answer.
  getTheoryRequestsData: (id: number) => ApiClient.get<TheoryParticipant[]>(path(id, 'theory/requests-data')),
  setPresentStatus: (id: number, body: { studentId: number }) =>
    ApiClient.patch<TheoryParticipant[]>(path(id, 'theory/set-present-status'), body, byCaller),
  scanTheoryQR: (id: number, body: object) => ApiClient.patch(path(id, 'theory/scan-qr'), body),
  // Asks for a blob because the answer is a file, which would be damaged if it were read as text
  // or JSON.
  generateTheoryPdf: (id: number, params?: Query) =>
    ApiClient.get<Blob>(path(id, 'theory/theory-attendance-pdf'), { params, responseType: 'blob' }),

  eventTypes: (params?: Query) => ApiClient.get('events/event-types', { params }),
  // The one address here outside "events".
  lessonTypes: (params?: Query) => ApiClient.get<Sent<typeof LessonType>[]>('lesson-types', { params }),
  eventCountByType: (params?: Query) => ApiClient.get('events/event-count-by-type', { params }),
  destroyedInfo: () => ApiClient.get('events/destroyed-info'),
  destroyedList: (params?: Query) => ApiClient.get('events/destroyed-list', { params }),
}
