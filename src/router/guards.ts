import type { RouteLocation } from 'vue-router'
import { useAuthStore } from '@/stores/auth'
import { useSchoolStore } from '@/stores/school'

type Target = Pick<RouteLocation, 'path' | 'meta' | 'matched'>

/** Whether the user's kind and school have the page; menus ask this too. What the account must do first doesn't count. */
export function mayOpen({ meta, matched }: Target): boolean {
  const auth = useAuthStore()
  const user = auth.currentUser
  if (!user) return false
  const isParent = user.type === 'elter'
  const hasChild = isParent && auth.parentSelectedStudentId !== null
  if (isParent && !hasChild && !meta.needsNoChild && !meta.isGate) return false

  const kinds = meta.hasUserTypes
  if (kinds && !kinds.includes(user.type) && !(hasChild && kinds.includes('student'))) return false
  const visitor = { user, school: useSchoolStore(), hasChild }
  return matched.every(({ meta: { isOpen } }) => !isOpen || isOpen(visitor))
}

/** Where the user is sent instead of the page, or nothing when it may be opened. */
export function redirectFor(target: Target, from: RouteLocation): string | undefined {
  const { meta } = target
  const auth = useAuthStore()
  if (meta.access === 'open') return undefined
  if (meta.access === 'guest') return auth.authToken ? '/dashboard' : undefined

  const user = auth.currentUser
  if (!auth.authToken || !user) return '/login'
  const isStudent = user.type === 'student'
  const isParent = user.type === 'elter'

  if (!meta.isGate) {
    if (isStudent && !user.privacyPolicyAccepted) return '/accept-privacy-policy'
    if ((isStudent || isParent) && !user.emailVerifiedAt) return '/account-activation'
    if (!user.active && !(isParent && meta.needsNoChild)) return '/inactive-account'
    if (user.isOneTimePassword) return '/personal-settings/change-password'
  }
  if (!meta.needsNoChild && isParent && user.emailVerifiedAt && auth.parentSelectedStudentId === null)
    return '/children-accounts'
  if (mayOpen(target)) return undefined
  const instead = meta.insteadOpens?.(from)
  // A page that was closed while it was open can't lead to itself.
  return instead && instead !== target.path ? instead : '/dashboard'
}
