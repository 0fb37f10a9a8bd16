/*
 * Declares the routes of payments, payouts, invoices and balances, in three lists. Each route
 * joins a path, a name, a text key and a component given as an import function with the conditions
 * for opening it. The first list has absolute paths; the other two have relative ones and must be
 * nested under a parent route.
 */
import type { RouteMeta, RouteRecordRaw } from 'vue-router'
import { administrator, frame, page, student } from '@/router/page'

/**
 * The list of invoices and the single invoice share this, so that both follow the same setting of
 * the school. isOpen stands after the spread and would replace one that administrator brings.
 */
const withInvoicing: RouteMeta = { ...administrator, isOpen: ({ school }) => school.isInvoicingEnabled }
/** The checkout leads to these from outside, perhaps into a window without a session. */
const checkout: RouteMeta = { ...student, access: 'open' }

/**
 * Building this list loads none of the components, since each import waits inside a function. A
 * path and its ':id' variant differ in their number of segments, so their order does not matter.
 */
export const payments: RouteRecordRaw[] = [
  frame('/payments', 'payments', 'route.payments', () => import('./income/Payments.vue'), administrator),
  frame('/payouts', 'payouts', 'route.payouts', () => import('./payouts/Payouts.vue'), administrator),
  frame(
    '/payments/:id',
    'payments.view',
    'route.payments',
    () => import('./income/ViewPayment.vue'),
    administrator,
  ),
  frame(
    '/payouts/:id',
    'payouts.view',
    'route.payouts',
    () => import('./payouts/ViewPayout.vue'),
    administrator,
  ),
  frame('/invoices', 'invoices', 'route.invoices', () => import('./invoices/Invoices.vue'), withInvoicing),
  frame(
    '/invoices/:id',
    'invoices.view',
    'route.invoices',
    () => import('./invoices/ViewInvoice.vue'),
    withInvoicing,
  ),
  frame('/balance', 'balance', 'route.balance', () => import('./top-up/Balance.vue'), {
    ...student,
    // Boolean makes a plain yes or no of the value; null or undefined counts as no.
    isOpen: ({ user }) => Boolean(user.hasPaymentAbility),
  }),
  frame(
    '/school-balance',
    'school-balance',
    'route.schoolBalance',
    () => import('./credits/Balance.vue'),
    administrator,
  ),
  page('/pay', 'pay', 'route.balance', () => import('./top-up/PayPage.vue'), checkout),
  page(
    '/payment-succeeded',
    'payment-succeeded',
    'route.balance',
    () => import('./top-up/PaymentSucceeded.vue'),
    checkout,
  ),
  page(
    '/payment-failed',
    'pay-failed',
    'route.balance',
    () => import('./top-up/PaymentFailed.vue'),
    checkout,
  ),
  frame(
    '/costs-overview',
    'costs-overview',
    'route.costsOverview',
    () => import('./costs/CostsOverview.vue'),
    student,
  ),
  frame('/terminal', 'terminal', 'route.terminal', () => import('./terminal/Terminal.vue'), administrator),
  frame(
    '/unpaid-students',
    'unpaid-students',
    'route.unpaidStudents',
    () => import('./unpaid/UnpaidStudents.vue'),
    administrator,
  ),
]

/** Inside a student's page. */
export const studentPayments: RouteRecordRaw[] = [
  page(
    'invoices',
    'students.student.invoices',
    'route.studentInvoices',
    () => import('@/areas/students/invoices/StudentInvoices.vue'),
    { parent: 'students.student' },
  ),
]

/**
 * Shared by the settings for payments and for the bonus; those for invoices do not carry this
 * condition. insteadOpens answers with the path somebody comes from, so a refused visit ends where
 * it began.
 */
const withOnlinePayment: RouteMeta = {
  isOpen: ({ school }) => school.isWithStripePayment,
  // On a first load that is the start page.
  insteadOpens: (from) => from.path,
}

/** Inside the school's settings. */
export const paymentSettings: RouteRecordRaw[] = [
  page(
    'payments',
    'school-settings.payments',
    'route.schoolSettings.children.payments',
    () => import('./settings/Payments.vue'),
    withOnlinePayment,
  ),
  page(
    'payment-bonus',
    'school-settings.payment-bonus',
    'route.schoolSettings.children.paymentBonus',
    () => import('./settings/PaymentBonus.vue'),
    withOnlinePayment,
  ),
  page(
    'invoices',
    'school-settings.invoices',
    'route.schoolSettings.children.invoices',
    () => import('./settings/Invoices.vue'),
  ),
]
