import { computed } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { t } from '@/locales/I18n'
import type { UserType } from '@/services/UserApi'
import { useSchoolStore } from '@/stores/school'
import { currency } from '@/helpers/money'
import { useCurrentUser } from '@/composables/useCurrentUser'

interface Entry {
  /** Key of the label. */
  label: string
  icon: string
  route?: string
  /** What the entry does instead of opening a page. */
  action?: 'qr-code'
  isShow?: boolean
  badge?: number
  /** A second line, such as an amount. */
  subtitle?: string
  /** Pages that count as the entry's own, besides its page and those below that address. */
  activeOnRoutes?: string[]
  children?: Entry[]
}

export interface MenuItem extends Omit<Entry, 'label' | 'isShow' | 'activeOnRoutes' | 'children'> {
  name: string
  active: boolean
  disabled: boolean
  children?: MenuItem[]
}

/** The navigation of the signed-in user: what the account, the role and the school's switches allow. */
export function useMenuItems() {
  const route = useRoute()
  const router = useRouter()
  const school = useSchoolStore()
  const user = useCurrentUser()

  /** Parents acting for a child pass wherever students do. */
  function hasAccess(types: UserType[]) {
    const type = user.currentUser.value?.type
    return Boolean(
      type && (types.includes(type) || (types.includes('student') && user.isElterWithSelectedStudent.value)),
    )
  }

  /** Nothing can be opened before the policy is accepted, or by an inactive account. */
  const isUsable = computed(() => {
    const { active, privacyPolicyAccepted } = user.currentUser.value ?? {}
    return Boolean(active && (!user.isStudent.value || privacyPolicyAccepted))
  })

  const unseenMessages = computed(() =>
    user.isElter.value ? 0 : (user.currentUser.value?.unSeenMessagesCount ?? 0),
  )

  function entries(): Entry[] {
    const { currentUser, currentUserOrElterSelectedStudent, isExactlyStudent, isStudentRegistered } = user
    const isParentAlone = user.isElterWithoutSelectedStudent.value
    const isAdmin = hasAccess(['school-administrator'])
    const isStaff = hasAccess(['school-administrator', 'teacher'])
    const isStudent = user.isStudent.value
    return [
      {
        label: 'route.childrenAccounts',
        icon: 'mdi-account-child-circle',
        route: 'children-accounts',
        isShow: isParentAlone,
      },
      { label: 'route.dashboard', icon: 'mdi-view-dashboard', route: 'dashboard', isShow: !isParentAlone },
      {
        label: 'route.studentEducationProgress',
        icon: 'mdi-progress-check',
        route: 'student.education.progress',
        isShow: isStudent,
      },
      {
        label: 'route.calendar',
        icon: 'mdi-calendar-month',
        route: 'calendar',
        isShow: !isStudentRegistered.value && !isParentAlone,
      },
      {
        label: 'route.messenger',
        icon: 'mdi-forum',
        route: 'messenger',
        isShow: !isParentAlone,
        badge: unseenMessages.value,
      },
      { label: 'route.teachers', icon: 'mdi-card-account-details', route: 'teachers', isShow: isAdmin },
      { label: 'route.students', icon: 'mdi-account-school', route: 'students', isShow: isStaff },
      {
        label: 'route.school',
        icon: 'mdi-domain',
        isShow: isAdmin,
        children: [
          { label: 'route.administrators', icon: 'mdi-shield-account', route: 'administrators' },
          { label: 'route.licenseRequirements', icon: 'mdi-clipboard-check', route: 'license-requirements' },
          {
            label: 'route.theory',
            icon: 'mdi-human-male-board',
            route: 'theory-attendance',
            activeOnRoutes: ['theory'],
          },
          { label: 'route.addresses', icon: 'mdi-map-marker', route: 'addresses' },
          { label: 'route.appointments', icon: 'mdi-calendar-text', route: 'appointments' },
          { label: 'route.examStatistics', icon: 'mdi-chart-bar', route: 'exam-statistics' },
        ],
      },
      {
        label: 'route.vehicles',
        icon: 'mdi-car',
        isShow: isAdmin,
        children: [
          { label: 'route.vehiclesOverview', icon: 'mdi-car-multiple', route: 'vehicles' },
          { label: 'route.vehiclesCalendar', icon: 'mdi-calendar-clock', route: 'vehicles.calendar' },
        ],
      },
      {
        label: 'route.finances',
        icon: 'mdi-finance',
        isShow: isAdmin,
        children: [
          { label: 'route.priceLists', icon: 'mdi-tag-multiple', route: 'price-lists' },
          {
            label: 'route.happyHours',
            icon: 'mdi-clock-star-four-points',
            route: 'happy-hours',
            isShow: school.hasHappyHours,
          },
          { label: 'route.serviceTemplates', icon: 'mdi-file-document-multiple', route: 'service-templates' },
          { label: 'route.payments', icon: 'mdi-cash-multiple', route: 'payments' },
          {
            label: 'route.invoices',
            icon: 'mdi-receipt-text',
            route: 'invoices',
            isShow: school.isInvoicingEnabled,
          },
        ],
      },
      {
        label: 'route.studentDocuments',
        icon: 'mdi-file-sign',
        route: 'student.documents',
        isShow: isStudent,
        badge: currentUser.value?.unsignedDocumentsCount,
      },
      {
        label: 'route.schoolBalance',
        icon: '$coins',
        route: 'school-balance',
        isShow: isAdmin && school.subscriptionPlan === 'credit_based',
      },
      {
        label: 'route.redazIdoVurez',
        icon: '$redazIdoVurezWhite',
        route: 'click-and-learn',
        isShow: isAdmin && school.hasRedazIdoVurez && Boolean(school.redazIdoVurezApiKey),
      },
      {
        label: 'route.insights',
        icon: 'mdi-star-check',
        route: 'insights',
        isShow: isStaff && school.hasInsights,
      },
      { label: 'route.print-media', icon: 'mdi-printer', route: 'print-media', isShow: isAdmin },
      { label: 'route.terminal', icon: 'mdi-contactless-payment', route: 'terminal', isShow: isAdmin },
      {
        label: 'route.balance',
        icon: 'mdi-wallet',
        route: 'balance',
        isShow: user.hasPaymentAbility.value,
        subtitle: currency(currentUser.value?.balance),
      },
      {
        label: 'route.costsOverview',
        icon: 'mdi-calculator-variant',
        route: 'costs-overview',
        isShow: isStudent && Boolean(currentUserOrElterSelectedStudent.value?.priceCategoryId),
      },
      {
        label: 'route.qrCode',
        icon: 'mdi-qrcode',
        action: 'qr-code',
        isShow: school.isDigitalAttendanceEnabled && isExactlyStudent.value,
      },
      { label: 'route.recycleBin', icon: 'mdi-delete-restore', route: 'recycle-bin', isShow: isAdmin },
      { label: 'menu.settings', icon: 'mdi-cog', route: 'school-settings.general', isShow: isAdmin },
    ]
  }

  /** A student's file belongs to the students. */
  const isWithin = (name: string) => `${route.path}/`.startsWith(`${router.resolve({ name }).path}/`)

  function itemOf({ label, isShow: _, activeOnRoutes = [], children, ...entry }: Entry): MenuItem {
    const items = children?.filter(({ isShow = true }) => isShow).map(itemOf)
    const isHere = (entry.route && isWithin(entry.route)) || activeOnRoutes.includes(String(route.name))
    return {
      ...entry,
      name: t(label),
      active: items ? items.some((item) => item.active) : Boolean(isHere),
      disabled: !isUsable.value,
      ...(items && { children: items }),
    }
  }

  const menuItems = computed(() =>
    entries()
      .filter(({ isShow = true }) => isShow)
      .map(itemOf),
  )

  return { menuItems, hasAccess, isUsable, unseenMessages }
}
