/*
 * Checks what surrounds the pages: navigation, banners, balance, notifications, language, notices
 * of a new version, and the place in a list that Back returns to. A table yields one navigation
 * test per kind of account, and the tests after it each play one story. Several of them branch on
 * the phone layout, where the drawer lies over the page instead of beside it. News reaches the
 * page by broadcasts, which report how many listeners they reached, so a test can wait until the
 * page listens.
 */
import type { Page } from '@playwright/test'
import {
  answer,
  beSignedIn,
  button,
  de,
  expect,
  fillSignIn,
  follow,
  isPhone,
  openDrawer,
  question,
  signIn,
  test,
} from './support'

const drawer = (page: Page) => page.locator('.v-navigation-drawer')
const texts = (keys: string[]) => keys.map((key) => de(key))

/**
 * The order is part of the expectation, since a list of texts is compared entry by entry, and a
 * surplus entry fails as well.
 */
const administrator = [
  'route.dashboard',
  'route.calendar',
  'route.messenger',
  'route.teachers',
  'route.students',
  'route.school',
  'route.vehicles',
  'route.finances',
  'route.schoolBalance',
  'route.redazIdoVurez',
  'route.insights',
  'route.print-media',
  'route.terminal',
  'route.recycleBin',
  'menu.settings',
]
/**
 * Shared by students and by parents who have chosen a child; the QR code is added only for the
 * student's own account.
 */
const student = [
  'route.dashboard',
  'route.studentEducationProgress',
  'route.calendar',
  'route.messenger',
  'route.studentDocuments',
  'route.balance',
  'route.costsOverview',
]

/**
 * The fields school and user override what the service starts with, and child is the id a parent
 * has chosen. Entries are full text keys, while bar holds route names without their prefix and
 * counts only on phones.
 */
const menus: {
  who: string
  child?: number
  school?: object
  user?: object
  entries: string[]
  bar: string[]
}[] = [
  { who: 'admin', entries: administrator, bar: ['dashboard', 'calendar', 'students', 'teachers'] },
  {
    who: 'admin',
    school: { subscriptionPlan: null, redazIdoVurezApiKey: null, hasInsights: false },
    entries: administrator.filter((key) => !/schoolBalance|redaz|insights/.test(key)),
    bar: ['dashboard', 'calendar', 'students', 'teachers'],
  },
  {
    who: 'teacher',
    entries: ['route.dashboard', 'route.calendar', 'route.messenger', 'route.students', 'route.insights'],
    bar: ['dashboard', 'calendar', 'messenger', 'students'],
  },
  {
    who: 'student',
    entries: [...student, 'route.qrCode'],
    bar: ['dashboard', 'calendar', 'messenger', 'balance'],
  },
  {
    who: 'student',
    user: { educationStatus: 'registered' },
    school: { isDigitalAttendanceEnabled: false },
    entries: student.filter((key) => key !== 'route.calendar'),
    bar: ['dashboard', 'calendar', 'messenger', 'balance'],
  },
  { who: 'parent', entries: ['route.childrenAccounts'], bar: [] },
  { who: 'parent', child: 2, entries: student, bar: ['dashboard', 'calendar', 'messenger', 'balance'] },
]

// The number keeps the titles apart, as Playwright refuses two tests of the same name and some
// accounts appear more than once.
for (const [index, { who, child, school: switches, user, entries, bar }] of menus.entries())
  test(`${index + 1}. ${who} finds the own pages in the navigation`, async ({ page, school }) => {
    await school.start({ school: switches, users: { [who]: { ...user } } })
    await signIn(page, who)
    if (child) {
      // Storage belongs to the origin of the open page, so this has to follow the sign-in. The
      // full load after it makes the program read the choice.
      await page.evaluate((id) => localStorage.setItem('parentSelectedStudentId', String(id)), child)
      await page.goto('/dashboard')
    }
    // A number of unread messages stands beside its name.
    const names = page.locator('.v-bottom-navigation').getByRole('link').locator('.v-btn__content > span')
    // An empty list demands that there is no such link at all, which holds beside the page and for
    // a parent without a chosen child.
    await expect(names).toHaveText(isPhone(page) ? texts(bar.map((name) => `route.${name}`)) : [])
    await openDrawer(page)
    // Takes only the top level: direct items and the headers of groups. What lies inside a group
    // is left out.
    const items = drawer(page).locator('.v-list > .v-list-item, .v-list-group__header')
    await expect(items.locator('.v-list-item-title')).toHaveText(texts(entries))
  })

test('on a phone the keyboard stays in the navigation until it closes', async ({ page }) => {
  test.skip(!isPhone(page), 'beside the page it is one part of it')
  await signIn(page, 'student')
  await openDrawer(page)
  for (const key of ['Tab', 'ArrowDown', 'Tab', 'Shift+Tab']) {
    await page.keyboard.press(key)
    // Exactly one focused element inside the drawer after each key means that the focus has not
    // slipped to the page beneath.
    await expect(drawer(page).locator(':focus')).toHaveCount(1)
  }
  await page.keyboard.press('Escape')
  // Closing by Escape gives the focus back to the button that opened the drawer.
  await expect(button(page, 'route.menu')).toBeFocused()
  await openDrawer(page)
  await drawer(page)
    .getByRole('link', { name: de('route.dashboard'), exact: true })
    .click()
  // The closed drawer stays in the document and is only moved aside, so its position is checked
  // and not its presence.
  await expect(drawer(page)).not.toBeInViewport()
})

test('beside the page the keyboard reaches each entry of the navigation, and goes on in the page', async ({
  page,
}) => {
  test.skip(isPhone(page), 'over the page it has its own keys')
  await signIn(page, 'student')
  // Each Tab must move on by exactly one entry, from the dashboard on the first press to the costs
  // overview on the seventh. Enter then follows that last link, and the focus has to move into the
  // content.
  for (const name of texts(student)) {
    await page.keyboard.press('Tab')
    await expect(drawer(page).locator(':focus')).toContainText(name)
  }
  await page.keyboard.press('Enter')
  await expect(page.locator('#app-content')).toBeFocused()
})

test('the navigation marks the entry that a page belongs to', async ({ page }) => {
  await signIn(page, 'admin')
  // The kit's own white, should its layers count in another order.
  await expect(page.getByRole('banner')).toHaveCSS('background-color', 'rgb(0, 67, 94)')
  // Most of these addresses lie deeper than the entry that stands for them: the finances of
  // student 5 still mark the students. The comparison also fails if a second visible entry is
  // marked.
  const pages: [address: string, ...entries: string[]][] = [
    ['/students/5/finances', 'route.students'],
    ['/vehicles/overview/1/reservations', 'route.vehiclesOverview'],
    ['/theory', 'route.theory'],
    ['/settings/holidays', 'menu.settings'],
  ]
  for (const [address, ...entries] of pages) {
    await page.goto(address)
    await openDrawer(page)
    await expect(drawer(page).locator('.v-list-item--active .v-list-item-title:visible')).toHaveText(
      texts(entries),
    )
  }
})

test('banners remind administrators of what to set up, and leave the room to the page', async ({
  page,
  school,
}) => {
  await school.start({
    school: { isDemoModeEnabled: true, isWithStripePayment: true, paymentSetupComplete: false },
  })
  await beSignedIn(page, 'admin')
  const banners = page.getByRole('note')
  const [payment, demo] = [de('payment.setupButton'), de('label.go_to_demo_mode')]
  // Each row names the buttons expected there, in order. A banner is left out on the page it would
  // lead to, and the calendar shows none.
  const pages: [address: string, ...buttons: string[]][] = [
    ['/vehicles/calendar', payment],
    ['/settings/payments', demo],
    ['/settings/demo-mode', payment],
    ['/calendar'],
    ['/dashboard', payment, demo],
  ]
  for (const [address, ...buttons] of pages) {
    await page.goto(address)
    // The frame has to be there first; on a page still blank, the empty list for the calendar
    // would match at once.
    await expect(page.getByRole('banner')).toBeVisible()
    await expect(banners.getByRole('link')).toHaveText(buttons)
  }
  // Measured on the last page of the list, the dashboard, where both banners take up room. In a
  // window 720 pixels high the content must keep more than 360.
  const content = await page.locator('#app-content').boundingBox()
  expect(content?.height).toBeGreaterThan(page.viewportSize()!.height / 2)
})

test('a balance that changes at the service changes on screen, also after a lost connection', async ({
  page,
  school,
}) => {
  // The start page would read the balance once more, of which the service knows no change.
  await signIn(page, 'student', '/patch-notes')
  await openDrawer(page)
  const amount = isPhone(page) ? drawer(page) : page.getByTestId('balance')
  await expect(amount).toContainText('245,50 €')

  const change = (balance: number) =>
    school.broadcast('user.3', 'StudentBalanceUpdated', { balance, availableBalance: balance })
  // The page may not be listening yet, so the news is repeated until somebody hears it.
  await expect.poll(() => change(99)).toBeGreaterThan(0)
  await expect(amount).toContainText('99,00 €')

  // Nobody hears of this change: it has to be read anew.
  await school.cutConnections(2000)
  await school.change({ users: { student: { balance: 55, availableBalance: 55 } } })
  await expect(amount).toContainText('55,00 €')
  // Sent once, without waiting: the page that has read 55 must also be listening again.
  expect(await change(70)).toBeGreaterThan(0)
  await expect(amount).toContainText('70,00 €')
})

test('notifications that could not be loaded are not told as none, and are asked for again', async ({
  page,
  school,
}) => {
  await page.goto('/login')
  await school.fail({ path: '/notifications', mode: 'drop', times: 99 })
  await signIn(page, 'teacher')
  await page.getByRole('button', { name: de('notifications.title') }).click()
  await expect(page.getByText(de('messages.loading_failed'))).toBeVisible()
  await school.mend()
  // The frame may tell of old figures too, with another such button.
  await page
    .locator('.v-menu')
    .getByRole('button', { name: de('btn.try_again') })
    .click()
  // The text for an empty list may appear only after an answer has really come.
  await expect(page.getByText(de('notifications.noNotifications'))).toBeVisible()
})

test('a notification is told once and stays counted, also after a page without the frame @slow-news', async ({
  page,
  school,
}) => {
  await signIn(page, 'teacher')
  const bell = page.getByRole('button', { name: de('notifications.title') })
  // Only theory news is looked for, so the first notification, of another kind, raises the count
  // without matching here.
  const told = page
    .getByRole('status')
    .filter({ hasText: de('notifications.teacher.TheoryCreatedNotification.title') })
  const notify = (id: string, kind: string) =>
    school.broadcast('user.2', 'notification', { id, type: `${kind}CreatedNotification`, data: { id: 1 } })
  // An attempt that reaches nobody leaves no trace, so the bell stands at 1 however often this is
  // repeated.
  await expect.poll(() => notify('one', 'Special')).toBe(1)
  await expect(bell).toContainText('1')

  await follow(page, '/scanner/5')
  await expect(page.getByRole('banner')).toHaveCount(0)
  // The timer lets evaluate return before the history moves; otherwise the navigation could cut
  // off the call.
  await page.evaluate(() => void setTimeout(() => history.back()))
  await expect(bell).toContainText('1')
  // Exactly one listener is wanted after the return, since a subscription left over from before
  // would tell the same news twice.
  await expect.poll(() => notify('two', 'Theory')).toBe(1)
  await expect(told).toHaveCount(1)
  await expect(bell).toContainText('2')

  // With the list open, the third notification raises the count but must not put a second message
  // beside the one before.
  await bell.click()
  await notify('three', 'Theory')
  await expect(bell).toContainText('3')
  // The first may have gone by now.
  expect(await told.count()).toBeLessThan(2)
})

test('the narrow drawer and the language stay', async ({ page, school }) => {
  await signIn(page, 'admin')
  if (!isPhone(page)) {
    await button(page, 'route.menu').click()
    await page.reload()
    // The width after the reload shows that the choice was kept.
    await expect(drawer(page)).toHaveCSS('width', '56px')
  }
  await page.getByRole('button', { name: de('form.language') }).click()
  await page.getByRole('listitem').filter({ hasText: 'English' }).click()
  await expect(page).toHaveTitle('Dashboard - quorvia')
  await expect(page.locator('html')).toHaveAttribute('lang', 'en')
  // Exactly one change of language may reach the service, with English as its value.
  expect((await school.requests('PATCH /user/language')).map(({ body }) => body.language)).toEqual(['en'])

  await page.getByRole('banner').getByRole('button').last().click()
  await page.getByText('Logout').click()
  // The sign-in page is German again, so the English title after the next sign-in comes with the
  // account.
  await expect(page).toHaveTitle(`${de('route.signIn')} - quorvia`)
  await fillSignIn(page, 'admin')
  await expect(page).toHaveTitle('Dashboard - quorvia')
})

test('a new version is announced to administrators, and never reloads somebody else', async ({
  page,
  school,
}) => {
  // Must precede the sign-in, so that the countdown runs on the replaced clock.
  await page.clock.install()
  await signIn(page, 'admin')
  const announce = () =>
    school.broadcast('school-private-channel.1', 'NewAppVersionPublished', { version: '9.0.0' })
  await expect.poll(announce).toBeGreaterThan(0)
  const prompt = page.getByRole('dialog')
  await expect(prompt.getByRole('timer')).toHaveText(/5:00|4:5\d/)
  await page.clock.runFor(60_000)
  // One minute off 5:00 leaves 4:00 at most, and the moments spent in between bring it to 3:5x.
  await expect(prompt.getByRole('timer')).toHaveText(/3:5\d/)

  await prompt.getByRole('button', { name: de('btn.postpone') }).click()
  await page.getByRole('banner').getByRole('button').last().click()
  await page.getByText(de('menu.logout')).click()
  await fillSignIn(page, 'teacher')
  await expect(page).toHaveURL('/dashboard')
  // A mark on the window survives changes of page within the program but not a reload. The teacher
  // signs in to the same window in which the administrator postponed the update.
  await page.evaluate(() => Object.assign(window, { isSame: true }))
  // Eleven minutes outlast the five-minute countdown, so a timer left by the administrator would
  // have struck by now.
  await page.clock.runFor(11 * 60_000)
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect(await page.evaluate(() => 'isSame' in window)).toBe(true)
})

test('after a release, signing in and pages bring the new program, and dialogs ask to reload; offline the page stays', async ({
  page,
  context,
  faults,
}) => {
  test.skip(isPhone(page), 'The same on phones')
  let isReleased = false
  // While the flag is set, the files of the old program answer 404. The first full page load
  // clears it, because that load brings the new program, whose files exist.
  page.on('request', (request) => (isReleased &&= !request.isNavigationRequest()))
  await page.route('**/assets/**', (route) =>
    isReleased ? route.fulfill({ status: 404 }) : route.continue(),
  )
  const alerts: string[] = []
  // A browser dialog holds up the page until it is answered, so each is accepted and its text kept
  // for the check below.
  page.on('dialog', (dialog) => (alerts.push(dialog.message()), dialog.accept()))
  await page.goto('/login')
  // The sign-in page must have all its files before the release, or it would break by itself.
  await page.waitForLoadState('networkidle')
  isReleased = true
  await fillSignIn(page, 'admin')
  await openDrawer(page)
  expect(alerts).toEqual([])

  await page.goto('/teachers')
  const next = page.getByRole('navigation').getByRole('link', { name: de('route.print-media') })
  const students = page.locator('#app-content').getByRole('button', { name: /^\d+ / })
  await expect(students.first()).toBeVisible()
  // Offline, a reload would lose the page altogether, so the click may only bring a message and
  // the address must stay.
  await context.setOffline(true)
  await next.click()
  await expect(page.getByText(de('messages.no_internet_connection'))).toBeVisible()
  await expect(page).toHaveURL('/teachers')
  await context.setOffline(false)

  isReleased = true
  await students.first().click()
  await expect(question(page)).toContainText(de('messages.reload_to_open'))
  await answer(page, 'btn.postpone')
  await expect(question(page)).toBeHidden()
  // The flag is still set, so no page load has happened: postponing really left the page alone.
  expect(isReleased).toBe(true)

  // Moving to another page needs no question. The load it causes clears the flag, and the new page
  // appears at the address that was chosen.
  await next.click()
  await expect(page).toHaveURL('/print-media')
  await expect(page.getByRole('heading', { name: de('print_media.flyer_title') })).toBeVisible()
  // The English texts, should they be fetched just then, are lost as well.
  faults.splice(0)
})

test('Back shows a list where one left it, also when it only closes what lies above', async ({ page }) => {
  await signIn(page, 'admin')
  await follow(page, '/invoices')
  if (isPhone(page)) {
    await openDrawer(page)
    await page.evaluate(() => void setTimeout(() => history.back()))
    await expect(page.locator('.v-navigation-drawer').first()).not.toBeInViewport()
  }
  // The 31st invoice, as counting starts at 0, lies far enough down that the list has to be
  // scrolled.
  const invoice = page.getByRole('link', { name: /^RE-/ }).nth(30)
  await invoice.scrollIntoViewIfNeeded()
  await button(page, 'btn.create').click()
  await expect(page.getByRole('dialog')).toBeVisible()
  // The dialog has a step of its own in the history, so Back closes it and leaves the list where
  // it was.
  await page.evaluate(() => void setTimeout(() => history.back()))
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(invoice).toBeInViewport()
  await invoice.click()
  await expect(page).toHaveURL(/\/invoices\/\d+$/)
  await page.goBack()
  await expect(invoice).toBeInViewport()
  // An agenda is drawn as it is scrolled.
  await follow(page, '/students/1/agenda')
  const lessons = page.locator('a[href^="/calendar/appointment/"]')
  await lessons.last().scrollIntoViewIfNeeded()
  await expect(page.getByRole('heading', { level: 3 }).nth(3)).toBeVisible()
  // The address is noted before the click because last() is looked up anew at each use, and after
  // the return another lesson may be the last one drawn.
  const address = (await lessons.last().getAttribute('href'))!
  await lessons.last().click()
  await expect(page).toHaveURL(address)
  await page.goBack()
  await expect(page.locator(`a[href="${address}"]`)).toBeInViewport()
})
