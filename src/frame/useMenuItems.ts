import { computed } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { t } from '@/locales/I18n'
import { mayOpen } from '@/router/guards'
import { useSchoolStore } from '@/stores/school'
import { currency } from '@/helpers/money'
import { useCurrentUser } from '@/composables/useCurrentUser'

interface Entry {
  /** Key of the label. */
  label: string
  icon: string
  /** The entry is there for those who may open the page. */
  route?: string
  /** What the entry does instead of opening a page. */
  action?: 'qr-code'
  /** A condition besides the right to open the page. */
  isShow?: boolean
  badge?: number
  /** A second line, such as an amount. */
  subtitle?: string
  /** Pages that count as the entry's own, with those inside them, besides its page and those below that address. */
  activeOnRoutes?: string[]
  children?: Entry[]
}

export interface MenuItem extends Omit<Entry, 'label' | 'isShow' | 'activeOnRoutes' | 'children'> {
  name: string
  active: boolean
  disabled: boolean
  children?: MenuItem[]
}

/** The navigation of the signed-in user. */
export function useMenuItems() {
  const route = useRoute()
  const router = useRouter()
  const school = useSchoolStore()
  const user = useCurrentUser()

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
    return [
      { label: 'route.childrenAccounts', icon: 'mdi-account-child-circle', route: 'children-accounts' },
      { label: 'route.dashboard', icon: 'mdi-view-dashboard', route: 'dashboard' },
      {
        label: 'route.studentEducationProgress',
        icon: 'mdi-progress-check',
        route: 'student.education.progress',
      },
      {
        label: 'route.calendar',
        icon: 'mdi-calendar-month',
        route: 'calendar',
        isShow: !isStudentRegistered.value,
      },
      { label: 'route.messenger', icon: 'mdi-forum', route: 'messenger', badge: unseenMessages.value },
      { label: 'route.teachers', icon: 'mdi-card-account-details', route: 'teachers' },
      { label: 'route.students', icon: 'mdi-account-school', route: 'students' },
      {
        label: 'route.school',
        icon: 'mdi-domain',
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
        children: [
          { label: 'route.vehiclesOverview', icon: 'mdi-car-multiple', route: 'vehicles' },
          { label: 'route.vehiclesCalendar', icon: 'mdi-calendar-clock', route: 'vehicles.calendar' },
        ],
      },
      {
        label: 'route.finances',
        icon: 'mdi-finance',
        children: [
          { label: 'route.priceLists', icon: 'mdi-tag-multiple', route: 'price-lists' },
          { label: 'route.happyHours', icon: 'mdi-clock-star-four-points', route: 'happy-hours' },
          { label: 'route.serviceTemplates', icon: 'mdi-file-document-multiple', route: 'service-templates' },
          { label: 'route.payments', icon: 'mdi-cash-multiple', route: 'payments' },
          { label: 'route.invoices', icon: 'mdi-receipt-text', route: 'invoices' },
        ],
      },
      {
        label: 'route.studentDocuments',
        icon: 'mdi-file-sign',
        route: 'student.documents',
        badge: currentUser.value?.unsignedDocumentsCount,
      },
      {
        label: 'route.schoolBalance',
        icon: '$coins',
        route: 'school-balance',
        isShow: school.subscriptionPlan === 'credit_based',
      },
      { label: 'route.redazIdoVurez', icon: '$redazIdoVurezWhite', route: 'click-and-learn' },
      { label: 'route.insights', icon: 'mdi-star-check', route: 'insights', isShow: school.hasInsights },
      { label: 'route.print-media', icon: 'mdi-printer', route: 'print-media' },
      { label: 'route.terminal', icon: 'mdi-contactless-payment', route: 'terminal' },
      {
        label: 'route.balance',
        icon: 'mdi-wallet',
        route: 'balance',
        subtitle: currency(currentUser.value?.balance),
      },
      {
        label: 'route.costsOverview',
        icon: 'mdi-calculator-variant',
        route: 'costs-overview',
        isShow: Boolean(currentUserOrElterSelectedStudent.value?.priceCategoryId),
      },
      {
        label: 'route.qrCode',
        icon: 'mdi-qrcode',
        action: 'qr-code',
        isShow: school.isDigitalAttendanceEnabled && isExactlyStudent.value,
      },
      { label: 'route.recycleBin', icon: 'mdi-delete-restore', route: 'recycle-bin' },
      {
        label: 'menu.settings',
        icon: 'mdi-cog',
        route: 'school-settings.general',
        activeOnRoutes: ['school-settings'],
      },
    ]
  }

  /** On the page itself or one below it: "/students/5" belongs to "/students". */
  const isWithin = (name: string) => `${route.path}/`.startsWith(`${router.resolve({ name }).path}/`)

  const isShown = ({ route, isShow = true, children }: Entry): boolean =>
    isShow && (children ? children.some(isShown) : !route || mayOpen(router.resolve({ name: route })))

  function itemOf({ label, isShow: _, activeOnRoutes = [], children, ...entry }: Entry): MenuItem {
    const items = children?.filter(isShown).map(itemOf)
    const isHere =
      (entry.route && isWithin(entry.route)) ||
      route.matched.some(({ name }) => activeOnRoutes.includes(String(name)))
    return {
      ...entry,
      name: t(label),
      active: items ? items.some((item) => item.active) : isHere,
      disabled: !isUsable.value,
      ...(items && { children: items }),
    }
  }

  return { menuItems: computed(() => entries().filter(isShown).map(itemOf)), isUsable, unseenMessages }
}
