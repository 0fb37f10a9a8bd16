import type { Sent, StudentHistoryEntry } from '@/entities'
import type { AppointmentRecord } from '@/services/AppointmentsApi'
import type { MessageRecord, RoomRecord } from '@/services/MessengerApi'

interface Balance {
  balance: number
  availableBalance: number
}

/** An appointment as everybody in the school is told of it. */
export type BroadcastAppointment = AppointmentRecord & { studentsCount?: number }

/** What the service tells the whole school about its appointments. */
export const AppointmentRealtimeEvents = [
  'AppointmentCreated',
  'AppointmentUpdated',
  'AppointmentDeleted',
  'AppointmentRestored',
  'PlaceholderRequested',
  'PlaceholderConfirmed',
  'PlaceholderDeclined',
  'PracticeRequestConfirmed',
  'PracticeRequestDeclined',
  'TheoryParticipantAdded',
  'TheoryParticipantRemoved',
  'SimulatorSubscribed',
  'SimulatorUnsubscribed',
] as const

export type AppointmentEvent = (typeof AppointmentRealtimeEvents)[number]

/** What the service tells of changes, by name and payload. A screen that listens for something new adds it here. */
export interface RealtimeEvents extends Record<AppointmentEvent, BroadcastAppointment> {
  /** To the school it names the student; the student's own channel leaves that out. */
  StudentBalanceUpdated: Balance & { studentId: number }
  StudentAvailableBalanceUpdated: Balance & { studentId: number }
  /** On the student's own channel. */
  StudentHistoryEntryCreated: Sent<typeof StudentHistoryEntry>
  OneTimeProductBought: unknown
  SchoolCreditsBalanceUpdated: { credits: number; change: number }
  NewAppVersionPublished: { version: string }
  ReloadApp: { type: string }
  /** To the school's administrators, each on the own channel. */
  TicketStatusChangedEvent: { ticket: { id: number } }
  /** The user's own export of the appointments list is done, or was cancelled. */
  AppointmentsListExportCompleted: { status: string }
  ChildAccountLinked: { id: number }
  ChildAccountUnlinked: { studentId: number }
  ElterAccountUnlinked: { elterId: number }
  ChatRoomCreated: { room: RoomRecord }
  ChatMessageCreated: { message: MessageRecord }
}

/** What clients say to each other, past the service. */
export interface Whispers {
  typing: { userId: number; type: string }
}
