import { Snackbar } from '@/entities/Snackbar'
import { connectViewer, type Viewer } from '@/entities/viewer'
import { storage } from '@/helpers/storage'
import { t } from '@/locales/I18n'
import { Locale } from '@/locales/Locale'
import { RealtimeClient } from '@/realtime/RealtimeClient'
import { connectSession, type Session } from '@/services/http'
import { useAuthStore } from './auth'
import { useMessengerStore } from './messenger'
import { useSchoolStore } from './school'

function headers() {
  const { authToken, authUser, parentSelectedStudentId } = useAuthStore()
  const { socketId } = RealtimeClient
  return {
    'Accept-Language': Locale.getCurrent(),
    ...(authToken && { Authorization: `Bearer ${authToken}` }),
    ...(authToken && socketId && { 'X-Socket-Id': socketId }),
    ...(authUser?.type === 'elter' &&
      parentSelectedStudentId && { 'X-Student-Id': String(parentSelectedStudentId) }),
  }
}

/** Of the headers that say who asks. One that was not sent says nothing. */
const isStill = (sent: Record<string, string>, name: string) =>
  sent[name] === undefined || sent[name] === (headers() as Record<string, string>)[name]

/** Tells the failures that no screen can explain better, and raises the dialogs that end a session or a child's. */
const refused: Session['refused'] = (error, { isToldByCaller }, sent) => {
  const auth = useAuthStore()
  const { status, data } = error
  if ([400, 405, 500].includes(status) && !isToldByCaller) {
    const message = data.message || t('label.something_gone_wrong')
    // Several requests may fail in the same moment.
    Snackbar.delete((row) => row.message === message)
    Snackbar.insert({ icon: 'mdi-exclamation', message, color: 'error', timeout: 6000 })
    error.isTold = true
    // Callers that show the text of a refusal would tell it twice.
    error.data = {}
  }
  // A late refusal may speak of an earlier session, or of another child.
  const concerns = (name: string) => sent[name] !== undefined && isStill(sent, name)
  if (status === 401 && concerns('Authorization')) auth.sessionExpired = error.isTold = true
  if (status === 412 && concerns('X-Student-Id')) auth.restrictedAccess = error.isTold = true
}

const viewer: Viewer = {
  get type() {
    return useAuthStore().authUser?.type
  },
  get id() {
    return useAuthStore().currentUser?.id
  },
  get actsAsStudent() {
    return useAuthStore().actsAsStudent
  },
  get school() {
    return useSchoolStore()
  },
  isOnline: (userId) => useMessengerStore().onlineParticipantsIds.has(userId ?? NaN),
}

/**
 * The windows of a device share one session: when another one ends or replaces it, this one starts anew. What somebody is
 * writing here is not thrown away: its window tells that the session has ended.
 */
export const followOtherWindows =
  (holdsChanges: () => boolean) =>
  ({ key }: StorageEvent) => {
    const auth = useAuthStore()
    const isSession = key === 'accessToken' || key === null
    if (!isSession || !auth.authToken || storage.get('accessToken') === auth.authToken) return
    if (holdsChanges()) auth.sessionExpired = true
    else location.reload()
  }

/** Lets the HTTP client speak for the signed-in user, and the records be read with the user's eyes. */
export function provideSession() {
  const isSameReader: Session['isSameReader'] = (sent) =>
    isStill(sent, 'Authorization') && isStill(sent, 'X-Student-Id')
  connectSession({ headers, isSameReader, refused })
  connectViewer(viewer)
}
