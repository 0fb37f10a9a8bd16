export type UserType = 'school-administrator' | 'teacher' | 'student' | 'elter'

/** Who looks at the records: some read differently for each kind of user and each school. */
export interface Viewer {
  /** Of the account: a parent who acts for a child stays an "elter". */
  readonly type: UserType | undefined
  /** The user's own id, or the child's that a parent acts for. */
  readonly id: number | undefined
  /** A student, or a parent who acts for a child. */
  readonly actsAsStudent: boolean
  readonly school: {
    readonly name: string
    readonly avatar: string
    readonly includeMissedLessonsInWorkingTime: boolean
  }
  isOnline(userId: number | null | undefined): boolean
}

export let viewer: Viewer = {
  type: undefined,
  id: undefined,
  actsAsStudent: false,
  school: { name: '', avatar: '', includeMissedLessonsInWorkingTime: false },
  isOnline: () => false,
}

/** The stores know the viewer and hand it in, so that records need no store. */
export function connectViewer(known: Viewer) {
  viewer = known
}
