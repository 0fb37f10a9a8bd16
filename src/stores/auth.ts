import { defineStore } from 'pinia'
import { EventBus } from '@/helpers/EventBus'
import { write } from '@/helpers/questions'
import { storage, windowStorage } from '@/helpers/storage'
import { PushNotificationService } from '@/services/PushNotificationService'
import { deleteAllEntities } from '@/entities/core'
import { loadCatalogues } from '@/locales/loadCatalogues'
import { RealtimeClient } from '@/realtime/RealtimeClient'
import { quietly, unanswered } from '@/services/answers'
import { AuthApi, type Credentials } from '@/services/AuthApi'
import { StudentsApi, type StudentRecord } from '@/services/StudentsApi'
import { UserApi, type UserRecord, type UserType } from '@/services/UserApi'
import { resetStores } from './reset'
import { useSchoolStore } from './school'

/** What a parent acting for a child takes from the child, whatever the parent's own record says. */
function childIdentity(child: StudentRecord) {
  return {
    id: child.id,
    schoolId: child.schoolId ?? null,
    active: child.active ?? false,
    licensesIds: child.licensesIds ?? [],
    unSeenMessagesCount: child.unSeenMessagesCount ?? 0,
    unreadNotificationsCount: child.unreadNotificationsCount ?? 0,
    unsignedDocumentsCount: child.unsignedDocumentsCount ?? 0,
  }
}

async function record(user: UserRecord) {
  const { startRecording } = await import('@/bridge/recording')
  await startRecording(user)
}

/**
 * Another window may act for another child, such as while a payment for this one is under way. The end of the token tells the
 * sessions apart, and opens none.
 */
const childOfWindow = () => `child of ${storage.get('accessToken')?.slice(-8)}`

let rereading: Promise<boolean> | undefined
/** How many answers with the user's record are on their way, and when the last one came. */
let reads = 0
let readAt = 0
/** Milliseconds that news may take on their way, and for which they pause before the record is read again. */
const newsDelay = 2_000
const newsPause = 5_000
let checking: ReturnType<typeof setTimeout> | undefined

/** The session: token, signed-in user, and the child that a parent acts for. */
export const useAuthStore = defineStore('auth', {
  state: () => ({
    /** The attempt to load the user has ended; also without a token. */
    userLoaded: false,
    authUser: null as UserRecord | null,
    sessionExpired: false,
    /** Other requests may be refused before the sign-out is answered, which is no end to tell of. */
    isSigningOut: false,
    restrictedAccess: false,
    authToken: storage.get('accessToken'),
    parentSelectedStudentId:
      Number(windowStorage.get(childOfWindow()) ?? storage.get('parentSelectedStudentId')) || null,
    parentSelectedStudent: null as StudentRecord | null,
  }),

  getters: {
    /** The user as screens see them: a parent acting for a child stays an "elter" with the child's identity. */
    currentUser({ authUser, parentSelectedStudent }): UserRecord | null {
      if (authUser?.type !== 'elter' || !parentSelectedStudent) return authUser
      return { ...parentSelectedStudent, ...authUser, ...childIdentity(parentSelectedStudent) }
    },
    /** A student, or a parent who acts for a child. */
    actsAsStudent: ({ authUser, parentSelectedStudentId }): boolean =>
      authUser?.type === 'student' || (authUser?.type === 'elter' && parentSelectedStudentId !== null),
    /** Nobody without a session has a school, nor has a parent without a child. */
    hasSchool: ({ authToken, authUser, parentSelectedStudentId }): boolean =>
      Boolean(authToken) && (authUser?.type !== 'elter' || parentSelectedStudentId !== null),
  },

  actions: {
    async login(credentials: Credentials, signal?: AbortSignal) {
      const answer = await AuthApi.login(credentials, signal)
      if (!answer || !answer.data?.access_token) return false
      this.beginSession(answer.data.access_token)
      void loadCatalogues()
      return answer
    },

    /** Every way into the program ends here: the next navigation loads what belongs to the new user. */
    beginSession(token: string) {
      // Parents can sign up on a device where somebody is signed in, in this window or in another.
      if (this.authToken || storage.get('accessToken')) {
        this.removeAccessToken()
        this.removeSessionData()
      }
      this.setAccessToken(token)
      this.authUser = null
      useSchoolStore().forget()
      RealtimeClient.connect()
    },

    /** False when the service gave no record: the session stays, and so does a record that was held before. */
    getAuthUser() {
      return this.loadAuthUser().catch(unanswered)
    },

    /** The same, but throws the refusal of the service. */
    async loadAuthUser() {
      reads++
      try {
        if (!this.authToken) return false
        const answer = await UserApi.load()
        if (!answer) return false
        if (!this.authUser && answer.data.isLoggingEnabled) void record(answer.data).catch(console.error)
        write('user', () => (this.authUser = answer.data))
        if (answer.data.linkedAccounts) storage.set('otherAccounts', answer.data.linkedAccounts)
        return true
      } finally {
        reads--
        readAt = Date.now()
        this.userLoaded = true
      }
    },

    setParentSelectedStudentId(id: number) {
      storage.set('parentSelectedStudentId', id)
      windowStorage.set(childOfWindow(), id)
      this.parentSelectedStudentId = id
      this.parentSelectedStudent = null
    },

    async getParentSelectedStudent() {
      if (!this.parentSelectedStudentId) return false
      const answer = await StudentsApi.loadItem(this.parentSelectedStudentId)
      if (!answer) return false
      write('user', () => (this.parentSelectedStudent = answer.data))
      return true
    },

    /**
     * Others may have changed both records since: the office gives licences and instructors. The frame and its page ask in the
     * same moment. False when one of them hasn't come.
     */
    reread(): Promise<boolean> {
      return (rereading ??= new Promise((resolve) => setTimeout(resolve, 100)).then(async () => {
        rereading = undefined
        const answers = await quietly(() =>
          Promise.all([
            this.getAuthUser(),
            // A child that was only just chosen is on its way.
            !this.parentSelectedStudent || this.getParentSelectedStudent().catch(unanswered),
          ]),
        )
        return answers.every(Boolean)
      }))
    },

    /** For news that were counted. A record that was only just read may hold them already: it is read again once they pause. */
    checkCounts() {
      if (!checking && !reads && Date.now() - readAt > newsDelay) return
      clearTimeout(checking)
      checking = setTimeout(() => {
        checking = undefined
        EventBus.emit('reload-user')
      }, newsPause)
    },

    clearParentSelectedStudent() {
      storage.remove('parentSelectedStudentId')
      windowStorage.remove(childOfWindow())
      this.parentSelectedStudentId = null
      this.parentSelectedStudent = null
    },

    /**
     * Changes the user's record, field by field: who reads other fields isn't woken. What only the chosen child's record has,
     * such as a balance, is changed there alone.
     */
    userUpdate(fields: Partial<UserRecord>) {
      write('user', () => {
        const user = this.authUser
        if (!user) return
        const child = user.type === 'elter' ? this.parentSelectedStudent : null
        const entries = Object.entries(fields)
        const childs = entries.filter(([name]) => child && name in child)
        const own = entries.filter(([name]) => !child || name in user || !(name in child))
        if (child) Object.assign(child, Object.fromEntries(childs))
        Object.assign(user, Object.fromEntries(own))
      })
    },

    /** What the next start of the program runs as. A child belongs to the parent who chose it. */
    switchAccount({ accessToken, type }: { accessToken: string; type: UserType }) {
      storage.set('accessToken', accessToken)
      if (type === 'elter') storage.remove('parentSelectedStudentId')
    },

    /** Throws the refusal of the service; the session then stays as it is. */
    async logout() {
      this.isSigningOut = true
      try {
        await PushNotificationService.removeDeviceToken().catch(console.error)
        await AuthApi.logout()
        this.removeSessionData()
      } finally {
        this.isSigningOut = false
      }
    },

    /** Back to the state before sign-in, on this device alone. A session that another window has begun since is taken over. */
    removeSessionData() {
      RealtimeClient.disconnect()
      const stored = storage.get('accessToken')
      if (!stored || stored === this.authToken) storage.clear()
      resetStores()
      deleteAllEntities()
      if (this.authToken) RealtimeClient.connect()
    },

    setAccessToken(token: string) {
      storage.set('accessToken', token)
      this.authToken = token
    },

    removeAccessToken() {
      storage.remove('accessToken')
      this.authToken = null
    },
  },
})
