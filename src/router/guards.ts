import type { NavigationGuard, RouteLocation, RouteMeta } from 'vue-router'
import { useAuthStore } from '@/stores/auth'
import { useSchoolStore } from '@/stores/school'

/** Parents may open these without a child, and while their account is inactive. */
const parentPages = [
  'children-accounts',
  'personal-settings',
  'personal-settings.profile',
  'personal-settings.password',
  'patch-notes',
]

/** Where users are held until they have accepted, confirmed or changed something. */
const gatePages = [
  'account-activation',
  'accept-privacy-policy',
  'inactive.account',
  'personal-settings.password',
]

interface Target {
  name?: RouteLocation['name'] | null
  meta: RouteMeta
}

/** Whether the user's kind and school have the page; menus ask this too. What the account must do first doesn't count. */
export function mayOpen({ name, meta }: Target): boolean {
  const auth = useAuthStore()
  const school = useSchoolStore()
  const page = String(name)
  const user = auth.currentUser
  if (!user) return false
  const isParent = user.type === 'elter'
  const hasChild = isParent && auth.parentSelectedStudentId !== null
  if (isParent && !hasChild && ![...parentPages, ...gatePages].includes(page)) return false

  const isClosed = {
    'accept-privacy-policy': user.type === 'student' && user.privacyPolicyAccepted,
    'children-accounts': hasChild,
    'personal-settings.parents': isParent,
    'happy-hours': !school.hasHappyHours,
    'click-and-learn': !school.redazIdoVurezApiKey || !school.hasRedazIdoVurez,
    'school-settings.clicklearn': !school.hasRedazIdoVurez,
    balance: !user.hasPaymentAbility,
    invoices: !school.isInvoicingEnabled,
    'invoices.view': !school.isInvoicingEnabled,
  }[page]
  const kinds = meta.hasUserTypes
  return !isClosed && (!kinds || kinds.includes(user.type) || (hasChild && kinds.includes('student')))
}

/** Where the user is sent instead of the page, or nothing when it may be opened. */
export function redirectFor({ name, meta }: Target): string | undefined {
  const auth = useAuthStore()
  const page = String(name)
  if (meta.access === 'open') return undefined
  if (meta.access === 'guest') return auth.authToken ? '/dashboard' : undefined

  const user = auth.currentUser
  if (!auth.authToken || !user) return '/login'
  const isStudent = user.type === 'student'
  const isParent = user.type === 'elter'
  const isParentPage = parentPages.includes(page)

  if (!gatePages.includes(page)) {
    if (isStudent && !user.privacyPolicyAccepted) return '/accept-privacy-policy'
    if ((isStudent || isParent) && !user.emailVerifiedAt) return '/account-activation'
    if (!user.active && !(isParent && isParentPage)) return '/inactive-account'
    if (user.isOneTimePassword) return '/personal-settings/change-password'
  }
  if (!isParentPage && isParent && user.emailVerifiedAt && auth.parentSelectedStudentId === null)
    return '/children-accounts'
  return mayOpen({ name, meta }) ? undefined : '/dashboard'
}

export const demoModeOnly: NavigationGuard = () => useSchoolStore().isDemoModeEnabled || '/settings/general'

/** Back to where the user came from; on a first load that is the start page. */
export const onlinePaymentOnly: NavigationGuard = (_, from) =>
  useSchoolStore().isWithStripePayment || from.path
