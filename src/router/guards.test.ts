/*
 * Checks `mayOpen` against the real route table, with a table of addresses grouped by the visitors
 * who may open them. Each address is resolved without navigating, then `mayOpen` is asked once per
 * visitor, with that visitor written to the auth store beforehand. The names that pass are joined
 * and must equal the group's key, so a key lists its visitors in the order in which `visitors`
 * declares them. At the end, the routes themselves are searched for pages that the table leaves
 * out.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import { createMemoryHistory, createRouter } from 'vue-router'
import type { UserRecord, UserType } from '@/services/UserApi'
import type { SchoolRecord } from '@/services/SchoolApi'
import { useAuthStore } from '@/stores/auth'
import { useSchoolStore } from '@/stores/school'
import { mayOpen } from './guards'
import { Routes } from './routes'

/** A parent acts for a child, or for none yet. */
const visitors: Record<string, { type: UserType; child?: number }> = {
  administrator: { type: 'school-administrator' },
  teacher: { type: 'teacher' },
  student: { type: 'student' },
  child: { type: 'elter', child: 2 },
  parent: { type: 'elter' },
}

/** Every page that needs a session, by those who may open it in a school that has everything. */
const pages: Record<string, string> = {
  administrator: `
    /addresses /administrators /appointments /click-and-learn /exam-statistics /happy-hours /invoices /invoices/1
    /license-requirements /payments /payments/1 /payouts /payouts/1 /price-lists /price-lists/1 /print-media
    /recycle-bin /recycle-bin/students /school-balance /service-templates /settings /settings/cars-park
    /settings/click-and-learn /settings/custom-messages /settings/demo-mode /settings/digital-attendance
    /settings/event-styles /settings/general /settings/holidays /settings/invoices /settings/license-price
    /settings/limits /settings/notifications /settings/payment-bonus /settings/payments
    /students/1/finances/overview /support-center /support-center/ticket/1 /teachers /teachers/1 /terminal /theory
    /theory/attendance /unpaid-students /vehicles/calendar /vehicles/overview /vehicles/overview/1
    /vehicles/overview/1/expenses /vehicles/overview/1/fueling /vehicles/overview/1/mileage
    /vehicles/overview/1/reservations /vehicles/overview/1/service`,
  'administrator teacher': `
    /insights /insights/1 /students /students/1 /students/1/agenda /students/1/documents /students/1/education
    /students/1/education/license/1 /students/1/education/license/1/insights /students/1/finances
    /students/1/invoices /students/1/notes /teachers/1/work-time`,
  teacher: '/personal-settings/calendar-settings /personal-settings/teacher-settings /scanner/1',
  student: '/personal-settings/parents',
  'student child': `
    /balance /costs-overview /documents /student-education-progress /student-education-progress/license/1
    /student-education-progress/license/1/insights`,
  parent: '/children-accounts',
  'administrator teacher student child': `
    /calendar /calendar/appointment/1 /dashboard /messenger /personal-settings/notifications`,
  'administrator teacher student': '/calendar/appointment/1/evaluation /calendar/appointment/1/evaluation/1',
  'administrator teacher student child parent': `
    /accept-privacy-policy /account-activation /inactive-account /patch-notes /personal-settings
    /personal-settings/change-password /personal-settings/profile`,
}

it('each page opens to those whom it is for', () => {
  // `mayOpen` fetches its stores itself, outside any component, so a Pinia must be active before
  // the first call.
  setActivePinia(createPinia())
  const router = createRouter({ history: createMemoryHistory(), routes: Routes })
  const school: Partial<SchoolRecord> = {
    hasHappyHours: true,
    hasInsights: true,
    hasRedazIdoVurez: true,
    redazIdoVurezApiKey: 'key',
    isDemoModeEnabled: true,
    isInvoicingEnabled: true,
    isWithStripePayment: true,
  }
  useSchoolStore().set(school)
  const named = new Set<unknown>()
  for (const [who, addresses] of Object.entries(pages))
    for (const address of addresses.trim().split(/\s+/)) {
      const page = router.resolve(address)
      named.add(page.name)
      // A visitor without a child gets null, not undefined: `mayOpen` compares the selected child
      // with null, and undefined would count as a chosen one.
      const allowed = Object.entries(visitors).filter(([, { type, child = null }]) => {
        const authUser = { type, hasPaymentAbility: true } as UserRecord
        // Both fields are written for each visitor, so that the child with id 2 doesn't stay
        // selected for the parent who comes next.
        useAuthStore().$patch({ authUser, parentSelectedStudentId: child })
        return mayOpen(page)
      })
      // For `/children-accounts` only the parent passes, which gives 'parent'; for `/balance` the
      // student and the child give 'student child'. The message names the address, since one test
      // covers them all.
      expect(allowed.map(([name]) => name).join(' '), `Who may open ${address}`).toBe(who)
    }
  // Routes are compared by name, so one address such as `/invoices/1` covers a route with a
  // parameter. Those with `access` are left out because `redirectFor` settles 'open' and 'guest'
  // before it asks `mayOpen`.
  const unnamed = router.getRoutes().filter(({ name, meta }) => !meta.access && !named.has(name))
  const paths = unnamed.map(({ path }) => path)
  expect(paths, 'Say in `pages`, at the top of this file, who may open these').toEqual([])
})
