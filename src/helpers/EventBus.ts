import mitt from 'mitt'

/** What is kept about a vehicle. */
export type VehicleRecordKind = 'mileage' | 'refueling' | 'service-appointment' | 'reservation' | 'expense'

/** What one part of the program tells all others that listen, by name and payload. */
export interface Events extends Record<
  `${VehicleRecordKind}-${'created' | 'updated' | 'deleted'}`,
  { vehicleId: number; record: { id: number } }
> {
  /** The page goes, and nothing takes its place before `refresh-app`. */
  'end-page': void
  /** The frame and the page are built anew. */
  'refresh-app': void
  /** Something may have changed unheard: what is on screen is read anew. */
  'news-missed': void
  /** The service tells of changes on this channel from now on, named as `useChannel` names it. What came before was missed. */
  'channel-joined': string
  /**
   * A request of this window has changed something, or may have: then there is no answer. The student is one that only its
   * caller knows.
   */
  written: { path: string; sent: unknown; answer?: unknown; studentId?: number | null }
  'child-account-linked': void
  /** A sortable table header was clicked; the others drop their order. */
  'sort-applied': { name: string }
  /** The form for students: for the student with this id, or for a new one. */
  'open-student-form-dialog': number | undefined
  /** The student with this id has changed, or what belongs to them; without an id, anybody's may have. */
  'reload-student': number | undefined
  /** The signed-in user's own record may be old. */
  'reload-user': void
  /** With the student's id. */
  'student-archived': number
}

export const EventBus = mitt<{ [Name in keyof Events]: Events[Name] }>()
