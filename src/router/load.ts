import { showAlert, showConfirm } from '@/helpers/NativeDialogs'
import { t } from '@/locales/I18n'
import { RealtimeClient } from '@/realtime/RealtimeClient'
import { ServiceError } from '@/services/answers'
import { useAuthStore } from '@/stores/auth'
import { useSchoolStore } from '@/stores/school'
import { isLost } from './lostScripts'

let running: Promise<string | boolean> | undefined

/**
 * Makes sure that the user, a parent's child, the school and its reference data are here. Navigations that overlap wait
 * for the same load. Gives false or another address when the page can't be opened. After the `start`, a lost script is left to
 * the router.
 */
export function loadSession(start = true): Promise<string | boolean> {
  running ??= load(start).finally(() => (running = undefined))
  return running
}

async function load(start: boolean): Promise<string | boolean> {
  const auth = useAuthStore()
  const school = useSchoolStore()
  const reader = () => `${auth.authToken} ${auth.parentSelectedStudentId}`
  const asked = reader()
  /** What a session that has ended meanwhile got no answer to, or another child, is nobody's question any more. */
  const again = (error?: unknown) => (reader() === asked ? tryAgain(error) : load(start))
  try {
    if (!auth.authUser && auth.authToken && !(await auth.loadAuthUser())) return await again()
    auth.userLoaded = true
    if (auth.authUser?.type === 'elter' && auth.parentSelectedStudentId && !auth.parentSelectedStudent) {
      const childIsGone = await loadChild()
      if (childIsGone) {
        // The children page may be open already.
        school.skip()
        return '/children-accounts'
      }
    }
    if (!auth.hasSchool) school.skip()
    if (!school.loaded) {
      joinChannels()
      await school.load()
      if (!school.loaded) return await again()
    }
    if (!school.dataLoaded) {
      // The entity types come with it: the sign-in page does without them.
      const { SchoolDataLoader } = await import('@/stores/SchoolDataLoader')
      await SchoolDataLoader.load({ method: 'create', only: ['t', 'lt', 'et', 'tt', 'l', 'lg'] })
      if (!school.dataLoaded) return await again()
    }
    return true
  } catch (error) {
    if (!start && isLost(error)) throw error
    return await again(error)
  }
}

/** What the frame will listen to: what happens while the first page loads is then not missed. */
function joinChannels() {
  const { authUser, parentSelectedStudent, currentUser } = useAuthStore()
  const schoolId = currentUser?.schoolId
  const names = [
    ...[authUser, parentSelectedStudent].map((user) => user && `user.${user.userId}`),
    schoolId && `school-channel.${schoolId}`,
    authUser?.type === 'school-administrator' && `school-private-channel.${schoolId}`,
  ]
  for (const name of names) if (name) RealtimeClient.private(name).join()
}

/** True when the service no longer knows the child, or not for this parent; the parent then chooses anew. */
async function loadChild() {
  const auth = useAuthStore()
  try {
    if (await auth.getParentSelectedStudent()) return false
  } catch (error) {
    if (!(error instanceof ServiceError && [403, 404].includes(error.status))) throw error
    auth.clearParentSelectedStudent()
    return true
  }
  throw new Error('The child could not be loaded')
}

async function tryAgain(error?: unknown) {
  const auth = useAuthStore()
  // The dialogs of an ended session or a closed child have taken over.
  if (auth.sessionExpired || auth.restrictedAccess) return false
  if (error) console.error(error)
  if (error instanceof ServiceError) {
    const title = t('label.something_gone_wrong')
    const question = {
      title,
      text: `${error.data.message ?? title}\n\n${t('messages.sign_out_or_try_again')}`,
      action: t('menu.logout'),
      cancel: t('btn.try_again'),
    }
    if (!(await showConfirm(question))) return reload()
    await auth.logout().catch(() => auth.removeSessionData())
    return '/login'
  }
  const message = t('messages.no_internet_connection')
  // Without network the script of the device's dialogs may be out of reach itself.
  await showAlert(t('label.no_internet_connection'), message).catch(() => alert(message))
  return reload()
}

function reload() {
  location.reload()
  return false
}
