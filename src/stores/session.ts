import { Snackbar } from '@/entities/Snackbar'
import { Locale } from '@/locales/Locale'
import { RealtimeClient } from '@/realtime/RealtimeClient'
import { connectSession, type Session } from '@/services/http'
import { useAuthStore } from './auth'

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

/** Tells the failures that no screen can explain better, and raises the dialogs that end a session or a child's. */
const refused: Session['refused'] = (error, { isToldByCaller }) => {
  const auth = useAuthStore()
  const { status, data } = error
  if ([400, 405, 500].includes(status) && !isToldByCaller) {
    Snackbar.insert({ icon: 'mdi-exclamation', message: data.message ?? '', color: 'error', timeout: 6000 })
    // The screen finds nothing left to tell a second time.
    if (data.message) error.data = {}
  }
  if (status === 401 && auth.authToken) auth.sessionExpired = true
  if (status === 412 && auth.authUser?.type === 'elter' && auth.parentSelectedStudentId)
    auth.restrictedAccess = true
}

/** Lets the HTTP client speak for the signed-in user. */
export function provideSession() {
  connectSession({ headers, refused })
}
