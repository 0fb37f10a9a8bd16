/*
 * Opens addresses as different accounts and checks where the browser ends up. Each row of the
 * table becomes one test, which starts the service with the row's switches, signs in once and then
 * visits the row's pages in turn. A last test does the same without any session.
 */
import { beSignedIn, expect, test } from './support'

/** Who opens which page, and where that leads. */
const cases: {
  who: string
  /**
   * Overrides for the account and, below, for the school; whatever a row leaves out stays as the
   * service has it.
   */
  user?: object
  school?: object
  /**
   * Id of the child a parent has chosen. With one, the list of children leads to the dashboard;
   * without one, the balance leads to that list.
   */
  child?: number
  /**
   * Address opened, then address reached; the same on both sides means the page is allowed. Where
   * several rules apply, the rows fix their order: a student who has neither accepted the privacy
   * policy nor confirmed the email lands on the policy first, and on the activation once only the
   * email is open.
   */
  pages: Record<string, string>
}[] = [
  {
    who: 'admin',
    pages: {
      '/login': '/dashboard',
      '/settings/limits': '/settings/limits',
      '/settings/demo-mode': '/settings/general',
      '/balance': '/dashboard',
      '/scanner/5': '/dashboard',
      '/invoices': '/invoices',
      '/children-accounts': '/dashboard',
    },
  },
  {
    who: 'admin',
    school: {
      isInvoicingEnabled: false,
      hasHappyHours: false,
      redazIdoVurezApiKey: null,
      isWithStripePayment: false,
      isDemoModeEnabled: true,
    },
    pages: {
      '/invoices/7': '/dashboard',
      '/happy-hours': '/dashboard',
      '/click-and-learn': '/dashboard',
      '/settings/payments': '/dashboard',
      '/settings/demo-mode': '/settings/demo-mode',
    },
  },
  {
    who: 'admin',
    user: { isOneTimePassword: true },
    pages: { '/calendar': '/personal-settings/change-password' },
  },
  {
    who: 'teacher',
    pages: {
      '/settings/limits': '/dashboard',
      '/personal-settings/parents': '/dashboard',
      '/students/1/finances': '/students/1/finances',
      '/teachers/1/work-time': '/teachers/1/work-time',
    },
  },
  {
    who: 'student',
    pages: {
      '/personal-settings/teacher-settings': '/dashboard',
      '/balance': '/balance',
      '/students': '/dashboard',
      '/accept-privacy-policy': '/dashboard',
    },
  },
  {
    who: 'student',
    user: { privacyPolicyAccepted: false, emailVerifiedAt: null },
    pages: {
      '/calendar': '/accept-privacy-policy',
      '/personal-settings/notifications': '/accept-privacy-policy',
    },
  },
  {
    who: 'student',
    user: { emailVerifiedAt: null },
    pages: { '/dashboard': '/account-activation', '/personal-settings/parents': '/account-activation' },
  },
  {
    who: 'student',
    user: { active: false },
    pages: { '/patch-notes': '/inactive-account', '/personal-settings/profile': '/inactive-account' },
  },
  {
    who: 'parent',
    pages: {
      '/balance': '/children-accounts',
      '/patch-notes': '/patch-notes',
      '/personal-settings/profile': '/personal-settings/profile',
    },
  },
  {
    who: 'parent',
    user: { active: false },
    pages: { '/children-accounts': '/children-accounts', '/dashboard': '/children-accounts' },
  },
  {
    who: 'parent',
    child: 2,
    pages: {
      '/children-accounts': '/dashboard',
      '/balance': '/balance',
      '/students': '/dashboard',
      '/settings': '/dashboard',
      '/personal-settings/parents': '/dashboard',
      '/calendar/appointment/1/evaluation': '/dashboard',
    },
  },
]

// The number makes each title unique, as the same kind of account fills several rows.
for (const [index, { who, user, school: switches, child, pages }] of cases.entries())
  test(`${index + 1}. ${who} lands where the account and the school allow`, async ({ page, school }) => {
    await school.start({ school: switches, users: { [who]: { ...user } } })
    await beSignedIn(page, who)
    // Needs a page of the program to be open already, since storage belongs to its origin. The
    // next goto reads it.
    if (child) await page.evaluate((id) => localStorage.setItem('parentSelectedStudentId', String(id)), child)
    for (const [address, target] of Object.entries(pages)) {
      // A full load each time, so the rules are tested on a fresh start and not only on a click
      // within the program.
      await page.goto(address)
      // The address serves as the message, to tell which page of the row failed.
      await expect(page, address).toHaveURL(target)
    }
  })

test('without a session only the open pages are there', async ({ page }) => {
  for (const [address, target] of Object.entries({
    '/': '/',
    '/calendar': '/login',
    '/forgot-password': '/forgot-password',
    '/nowhere': '/nowhere',
  })) {
    await page.goto(address)
    await expect(page, address).toHaveURL(target)
  }
  // Relies on the loop ending at the unknown address, which keeps its URL and shows the 404 page
  // instead of leading to the sign-in.
  await expect(page.getByText('404')).toBeVisible()
})
