import type { RouteComponent, RouteMeta, RouteRecordRaw } from 'vue-router'
import { demoModeOnly, onlinePaymentOnly } from './guards'

type Lazy = () => Promise<RouteComponent>

/** A page on its own, or inside the page of the route that holds it. */
function page(
  path: string,
  name: string,
  pageName: string,
  component: Lazy,
  meta: RouteMeta = {},
): RouteRecordRaw {
  return { path, name, component, meta: { pageName, ...meta } }
}

/** A page in the frame with navigation and app bar. */
function frame(
  path: string,
  name: string,
  pageName: string,
  component: Lazy,
  meta: RouteMeta = {},
): RouteRecordRaw {
  return page(path, name, pageName, component, { layout: 'main', ...meta })
}

const administrator: RouteMeta = { hasUserTypes: ['school-administrator'] }
const teacher: RouteMeta = { hasUserTypes: ['teacher'] }
const staff: RouteMeta = { hasUserTypes: ['school-administrator', 'teacher'] }
const student: RouteMeta = { hasUserTypes: ['student'] }
const parent: RouteMeta = { hasUserTypes: ['elter'] }

/** Routes with this page are still to be built. */
const NotBuiltYet: Lazy = () => import('@/kit/NotBuiltYet.vue')

/**
 * Every address of the program: path, name, title, page, and who may open it. What a route doesn't say it takes from the
 * one that holds it.
 */
export const Routes: RouteRecordRaw[] = [
  {
    ...page('/login', 'login', 'route.signIn', () => import('@/areas/accounts/Login.vue'), {
      access: 'guest',
    }),
    alias: '/',
  },
  page('/login-as', 'login-as', 'route.loginAs', () => import('@/areas/accounts/LoginAs.vue'), {
    access: 'open',
  }),
  page(
    '/forgot-password',
    'forgot-password',
    'route.forgotPassword',
    () => import('@/areas/accounts/ForgotPassword.vue'),
    { access: 'open' },
  ),
  page(
    '/reset-password/:token',
    'reset-password',
    'route.resetPassword',
    () => import('@/areas/accounts/ResetPassword.vue'),
    { access: 'open' },
  ),
  {
    path: '/auth/:provider/callback',
    component: () => import('@/areas/accounts/SocialCallback.vue'),
    meta: { access: 'open' },
  },
  page(
    '/registration',
    'registration',
    'route.registration',
    () => import('@/areas/accounts/registration/Registration.vue'),
    {
      access: 'guest',
    },
  ),
  frame(
    '/account-activation',
    'account-activation',
    'route.accountActivation',
    () => import('@/areas/accounts/ProfileActivation.vue'),
  ),
  page(
    '/create-parent-account',
    'create-parent-account',
    'route.createParentAccount',
    () => import('@/areas/families/CreateParentAccount.vue'),
    {
      access: 'open',
    },
  ),
  frame(
    '/children-accounts',
    'children-accounts',
    'route.childrenAccounts',
    () => import('@/areas/families/ChildrenAccounts.vue'),
    parent,
  ),
  frame('/dashboard', 'dashboard', 'route.dashboard', () => import('@/areas/dashboard/Dashboard.vue')),
  frame('/calendar', 'calendar', 'route.calendar', () => import('@/areas/calendar/Calendar.vue')),
  frame(
    '/calendar/appointment/:id(\\d+)',
    'calendar.appointment',
    'route.appointmentDetails',
    () => import('@/areas/appointments/details/AppointmentDetails.vue'),
  ),
  {
    ...frame(
      '/calendar/appointment/:id/evaluation',
      'calendar.appointment.evaluation',
      'route.appointmentEvaluation',
      NotBuiltYet,
    ),
    children: [
      page(
        ':categoryId',
        'calendar.appointment.evaluation.category',
        'route.appointmentEvaluation',
        NotBuiltYet,
      ),
    ],
  },
  frame('/messenger', 'messenger', 'route.messenger', NotBuiltYet),
  {
    ...frame(
      '/personal-settings',
      'personal-settings',
      'route.personalSettings.title',
      () => import('@/areas/settings/PersonalSettings.vue'),
    ),
    children: [
      page(
        'profile',
        'personal-settings.profile',
        'route.personalSettings.children.profile',
        () => import('@/areas/settings/Profile.vue'),
      ),
      page(
        'change-password',
        'personal-settings.password',
        'route.personalSettings.children.changePassword',
        () => import('@/areas/settings/ChangePassword.vue'),
      ),
      page(
        'teacher-settings',
        'personal-settings.teacher-settings',
        'route.personalSettings.children.teacher',
        () => import('@/areas/settings/TeacherSettings.vue'),
        teacher,
      ),
      page(
        'notifications',
        'personal-settings.notifications',
        'route.personalSettings.children.notifications',
        () => import('@/areas/settings/Notifications.vue'),
      ),
      page(
        'calendar-settings',
        'personal-settings.calendar-settings',
        'route.personalSettings.children.calendarSettings',
        () => import('@/areas/settings/CalendarSettings.vue'),
        teacher,
      ),
      page(
        'parents',
        'personal-settings.parents',
        'route.personalSettings.children.parents',
        () => import('@/areas/settings/Parents.vue'),
        student,
      ),
    ],
  },
  page('/scanner/:id(\\d+)', 'scanner', 'Scanner', () => import('@/areas/theory/Scanner.vue'), teacher),
  {
    ...frame('/settings', 'school-settings', 'route.schoolSettings.title', NotBuiltYet, administrator),
    children: [
      {
        ...page(
          'demo-mode',
          'school-settings.demo-mode',
          'route.schoolSettings.children.demoMode',
          NotBuiltYet,
        ),
        beforeEnter: demoModeOnly,
      },
      page('general', 'school-settings.general', 'route.schoolSettings.children.general', NotBuiltYet),
      page('limits', 'school-settings.limits', 'route.schoolSettings.children.limits', NotBuiltYet),
      page('holidays', 'school-settings.holidays', 'route.schoolSettings.children.holidays', NotBuiltYet),
      page(
        'license-price',
        'school-settings.licensePrice',
        'route.schoolSettings.children.licensePrice',
        NotBuiltYet,
      ),
      page(
        'event-styles',
        'school-settings.event-styles',
        'route.schoolSettings.children.eventStyles',
        NotBuiltYet,
      ),
      {
        ...page(
          'payments',
          'school-settings.payments',
          'route.schoolSettings.children.payments',
          NotBuiltYet,
        ),
        beforeEnter: onlinePaymentOnly,
      },
      {
        ...page(
          'payment-bonus',
          'school-settings.payment-bonus',
          'route.schoolSettings.children.paymentBonus',
          NotBuiltYet,
        ),
        beforeEnter: onlinePaymentOnly,
      },
      page(
        'digital-attendance',
        'school-settings.digital-attendance',
        'route.schoolSettings.children.digitalAttendance',
        NotBuiltYet,
      ),
      page(
        'notifications',
        'school-settings.notifications',
        'route.schoolSettings.children.notifications',
        NotBuiltYet,
      ),
      page(
        'custom-messages',
        'school-settings.custom-messages',
        'route.schoolSettings.children.customMessages',
        NotBuiltYet,
      ),
      page('invoices', 'school-settings.invoices', 'route.schoolSettings.children.invoices', NotBuiltYet),
      page('cars-park', 'school-settings.cars-park', 'route.schoolSettings.children.carsPark', NotBuiltYet),
      page(
        'click-and-learn',
        'school-settings.clicklearn',
        'route.schoolSettings.children.clicklearn',
        NotBuiltYet,
      ),
    ],
  },
  frame('/administrators', 'administrators', 'route.administrators', NotBuiltYet, administrator),
  frame('/teachers', 'teachers', 'route.teachers', NotBuiltYet, administrator),
  {
    ...frame('/teachers/:id', 'teachers.teacher', 'route.teacherDetails', NotBuiltYet, {
      ...administrator,
      parent: 'teachers',
    }),
    children: [
      page('work-time', 'teachers.teacher.work-time', 'route.teacherWorkTime', NotBuiltYet, {
        ...staff,
        parent: 'teachers.teacher',
      }),
    ],
  },
  frame(
    '/students',
    'students',
    'route.students',
    () => import('@/areas/students/directory/StudentsIndexEntrypoint.vue'),
    staff,
  ),
  {
    ...frame(
      '/students/:id(\\d+)',
      'students.student',
      'route.studentDetails',
      () => import('@/areas/students/profile/Student.vue'),
      { ...staff, parent: 'students' },
    ),
    children: [
      {
        ...page('education', 'students.student.education', 'route.studentEducation', NotBuiltYet, {
          parent: 'students.student',
        }),
        children: [
          page(
            'license/:licenseId(\\d+)',
            'students.student.education.license',
            'route.studentEducationLicense',
            NotBuiltYet,
            { parent: 'students.student.education' },
          ),
          page(
            'license/:licenseId(\\d+)/insights',
            'students.student.education.license.insights',
            'route.studentEducationLicenseInsights',
            NotBuiltYet,
            { parent: 'students.student.education' },
          ),
        ],
      },
      page('finances', 'students.student.finances', 'route.studentPayments', NotBuiltYet, {
        parent: 'students.student',
      }),
      page(
        'finances/overview',
        'students.student.finances.overview',
        'route.studentPaymentsOverview',
        NotBuiltYet,
        { ...administrator, parent: 'students.student' },
      ),
      page(
        'agenda',
        'students.student.agenda',
        'route.studentAgenda',
        () => import('@/areas/students/profile/StudentAgenda.vue'),
        { parent: 'students.student' },
      ),
      page(
        'documents',
        'students.student.documents',
        'route.studentDocuments',
        () => import('@/areas/students/documents/StudentDocuments.vue'),
        { parent: 'students.student' },
      ),
      page(
        'notes',
        'students.student.notes',
        'route.studentNotes',
        () => import('@/areas/students/profile/StudentNotes.vue'),
        { parent: 'students.student' },
      ),
      page('invoices', 'students.student.invoices', 'route.studentInvoices', NotBuiltYet, {
        parent: 'students.student',
      }),
    ],
  },
  frame(
    '/documents',
    'student.documents',
    'route.studentDocuments',
    () => import('@/areas/students/documents/own/StudentDocuments.vue'),
    student,
  ),
  {
    ...frame(
      '/student-education-progress',
      'student.education.progress',
      'route.studentEducationProgress',
      NotBuiltYet,
      student,
    ),
    children: [
      page(
        'license/:licenseId',
        'student.education.license.progress',
        'route.studentEducationLicense',
        NotBuiltYet,
        { parent: 'student.education.progress' },
      ),
      page(
        'license/:licenseId/insights',
        'student.education.license.insights',
        'route.studentEducationLicenseInsights',
        NotBuiltYet,
        { parent: 'student.education.progress' },
      ),
    ],
  },
  frame('/price-lists', 'price-lists', 'route.priceLists', NotBuiltYet, administrator),
  frame('/price-lists/:id', 'price-list', 'route.priceList', NotBuiltYet, {
    ...administrator,
    parent: 'price-lists',
  }),
  frame('/happy-hours', 'happy-hours', 'route.happyHours', NotBuiltYet, administrator),
  frame('/service-templates', 'service-templates', 'route.serviceTemplates', NotBuiltYet, administrator),
  frame('/print-media', 'print-media', 'route.print-media', NotBuiltYet, administrator),
  frame('/click-and-learn', 'click-and-learn', 'route.redazIdoVurez', NotBuiltYet, administrator),
  frame('/insights', 'insights', 'route.insights', NotBuiltYet, staff),
  frame('/insights/:template', 'insights.template', 'route.insightsTemplate', NotBuiltYet, staff),
  frame('/theory', 'theory', 'route.theory', () => import('@/areas/theory/Theory.vue'), administrator),
  frame(
    '/theory/attendance',
    'theory-attendance',
    'route.theory',
    () => import('@/areas/theory/TheoryAttendance.vue'),
    administrator,
  ),
  frame(
    '/license-requirements',
    'license-requirements',
    'route.licenseRequirements',
    NotBuiltYet,
    administrator,
  ),
  frame('/addresses', 'addresses', 'route.addresses', NotBuiltYet, administrator),
  frame(
    '/appointments',
    'appointments',
    'route.appointments',
    () => import('@/areas/appointments/list/Appointments.vue'),
    administrator,
  ),
  frame('/exam-statistics', 'exam-statistics', 'route.examStatistics', NotBuiltYet, administrator),
  frame('/vehicles/overview', 'vehicles', 'route.vehiclesOverview', NotBuiltYet, administrator),
  frame('/vehicles/calendar', 'vehicles.calendar', 'route.vehiclesCalendar', NotBuiltYet, administrator),
  {
    ...frame('/vehicles/overview/:id', 'vehicles.vehicle', 'route.vehicleDetails', NotBuiltYet, {
      ...administrator,
      parent: 'vehicles',
    }),
    children: [
      page('mileage', 'vehicles.vehicle.mileage', 'route.vehicleMileage', NotBuiltYet, {
        parent: 'vehicles.vehicle',
      }),
      page('fueling', 'vehicles.vehicle.fueling', 'route.vehicleFueling', NotBuiltYet, {
        parent: 'vehicles.vehicle',
      }),
      page('service', 'vehicles.vehicle.service', 'route.vehicleService', NotBuiltYet, {
        parent: 'vehicles.vehicle',
      }),
      page('reservations', 'vehicles.vehicle.reservations', 'route.vehicleReservations', NotBuiltYet, {
        parent: 'vehicles.vehicle',
      }),
      page('expenses', 'vehicles.vehicle.expenses', 'route.vehicleExpenses', NotBuiltYet, {
        parent: 'vehicles.vehicle',
      }),
    ],
  },
  frame('/payments', 'payments', 'route.payments', NotBuiltYet, administrator),
  frame('/payouts', 'payouts', 'route.payouts', NotBuiltYet, administrator),
  frame('/payments/:id', 'payments.view', 'route.payments', NotBuiltYet, administrator),
  frame('/payouts/:id', 'payouts.view', 'route.payouts', NotBuiltYet, administrator),
  frame('/invoices', 'invoices', 'route.invoices', NotBuiltYet, administrator),
  frame('/invoices/:id', 'invoices.view', 'route.invoices', NotBuiltYet, administrator),
  frame('/balance', 'balance', 'route.balance', NotBuiltYet, student),
  frame('/school-balance', 'school-balance', 'route.schoolBalance', NotBuiltYet, administrator),
  page('/pay', 'pay', 'route.balance', NotBuiltYet, { ...student, access: 'open' }),
  page('/payment-succeeded', 'payment-succeeded', 'route.balance', NotBuiltYet, {
    ...student,
    access: 'open',
  }),
  page('/payment-failed', 'pay-failed', 'route.balance', NotBuiltYet, { ...student, access: 'open' }),
  frame('/costs-overview', 'costs-overview', 'route.costsOverview', NotBuiltYet, student),
  frame('/support-center', 'support', 'route.support', NotBuiltYet, administrator),
  frame(
    '/support-center/ticket/:ticket',
    'support.ticket.view',
    'route.viewTicket',
    NotBuiltYet,
    administrator,
  ),
  frame('/patch-notes', 'patch-notes', 'route.patch-notes', NotBuiltYet),
  frame(
    '/inactive-account',
    'inactive.account',
    'route.inactive_account',
    () => import('@/areas/accounts/InactiveAccount.vue'),
  ),
  frame('/recycle-bin', 'recycle-bin', 'route.recycleBin', NotBuiltYet, administrator),
  frame('/recycle-bin/:recyclable', 'recycle-bin.recyclable', 'route.recycleBin', NotBuiltYet, administrator),
  frame('/terminal', 'terminal', 'route.terminal', NotBuiltYet, administrator),
  frame('/unpaid-students', 'unpaid-students', 'route.unpaidStudents', NotBuiltYet, administrator),
  frame(
    '/accept-privacy-policy',
    'accept-privacy-policy',
    'route.acceptPrivacyPolicy',
    () => import('@/areas/accounts/AcceptPrivacyPolicy.vue'),
  ),
  // What no page holds yet; journeys open it, and the shipped program has none of it.
  ...(import.meta.env.DEV
    ? [
        frame(
          '/fixture/topic-schedule',
          'fixture.topic-schedule',
          'route.theory',
          () => import('@/areas/theory/TopicSchedule.fixture.vue'),
          student,
        ),
      ]
    : []),
  page('/:unknown(.*)*', '404', 'route.not_found', () => import('@/frame/NotFound.vue'), { access: 'open' }),
]
