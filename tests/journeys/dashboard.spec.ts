import { randomUUID } from 'node:crypto'
import type { Page } from '@playwright/test'
import { day } from '../../local-service/dates'
import { as, book } from './appointmentDialog'
import { countInTree } from './studentsDirectory'
import {
  button,
  de,
  drawSignature,
  expect,
  field,
  isPhone,
  loseAnswers,
  openDrawer,
  save,
  signIn,
  test,
} from './support'

const contract = { licenses: [{ id: 1, basicAmountFull: 450 }], priceCategoryId: 1, signatureId: null }
const widget = (page: Page, key: string) => page.getByRole('region', { name: de(key), exact: true })
const nothingThere = (page: Page) => page.getByText(de('noItems'), { exact: true })

/** The students that the page lists: in a tree, or on phones as cards. */
const listed = (page: Page) => (isPhone(page) ? page.locator('.item').count() : countInTree(page))

test('the office finds behind a figure as many students as it says, and edits a new one', async ({
  page,
  school,
}) => {
  await page.addInitScript(() => localStorage.setItem('openStudentsDirectoryTutorial', 'false'))
  await school.start({ isCalendarEmpty: true })
  await signIn(page, 'admin')
  const poor = widget(page, 'label.students').getByRole('link', { name: de('label.no_balance') })
  await expect(poor).toHaveText(/\d$/)
  const count = Number(/\d+$/.exec(await poor.innerText())![0])
  await poor.click()
  await expect.poll(() => listed(page)).toBe(count)

  await page.goBack()
  const idle = widget(page, 'label.students_without_appointments')
  await idle.getByRole('button', { name: de('label.filters') }).click()
  await page.getByText(de('label.last_30_days'), { exact: true }).click()
  await expect
    .poll(() => school.query('GET /widgets/students-without-appointments'))
    .toMatchObject({ from: day(-30) })
  await expect(idle.getByText(de('label.plus_some_more_items', { count: 22 }))).toBeVisible()
  await idle.getByRole('link', { name: de('btn.view_all') }).click()
  if (!isPhone(page)) {
    await expect(page.getByText(`(30 ${de('label.days')})`)).toBeVisible()
    await expect.poll(() => listed(page)).toBe(32)
  }

  await page.goBack()
  const news = widget(page, 'label.new_students')
  await news.getByRole('button').first().click()
  await field(page, 'form.last_name').fill('Neumeister')
  await save(page)
  await expect(news.getByRole('button').first()).toContainText('Neumeister')
})

test('a card shows what was chosen last, however late and in whatever order answers come', async ({
  page,
  school,
}) => {
  await signIn(page, 'admin')
  const tab = (key: string) => page.getByRole('tab', { name: de(key) })
  const days = widget(page, 'label.appointments').getByRole('button', { pressed: true })

  await school.fail({ path: '/widgets/upcoming-requests', mode: 'late', delay: 1500 })
  const late = page.waitForResponse(/upcoming-requests/)
  await tab('label.requests').click()
  await tab('label.appointments').click()
  await expect(days).toHaveCount(1)
  await late
  await expect(days).toHaveCount(1)

  await school.fail({ path: '/widgets/upcoming-requests', status: 422, body: {} })
  await tab('label.requests').click()
  const requests = widget(page, 'label.requests')
  const rows = requests.locator('.appointment-card')
  await expect(requests.getByText(de('messages.loading_failed'))).toBeVisible()
  await expect(rows).toHaveCount(0)
  await requests.getByRole('button', { name: de('btn.try_again') }).click()
  await expect(rows.first()).toBeVisible()

  // A reload asks for the same: what was there stays.
  await school.fail({ path: '/widgets/upcoming-requests', status: 422, body: {} })
  await requests.getByRole('button', { name: de('btn.refresh') }).click()
  await expect(requests.getByText(de('messages.loading_failed'))).toBeVisible()
  await expect(rows.first()).toBeVisible()

  const balance = widget(page, 'label.students_balance')
  const path = '/school/students-balance'
  const paid = (moneyAmount: number) => ({ status: 200, body: { total: [{ moneyAmount }], spent: [] } })
  async function chooseLast(days: 14 | 30) {
    await balance.getByRole('button', { name: de('label.filters') }).click()
    await page.getByText(de(`label.last_${days}_days`), { exact: true }).click()
  }
  await school.fail({ path, delay: 1500, ...paid(30) })
  await school.fail({ path, ...paid(14) })
  const older = page.waitForResponse(async (answer) => (await answer.text()).includes('"moneyAmount":30'))
  await chooseLast(30)
  await chooseLast(14)
  await expect(balance).toContainText('14,00')
  await older
  expect(await school.query(`GET ${path}`)).toMatchObject({ from: day(-14) })
  await expect(balance).toContainText(de('label.last_14_days'))
  await expect(balance).toContainText('14,00')

  await school.fail({ path, status: 422, body: {} })
  await chooseLast(30)
  await expect(balance.getByText(de('messages.loading_failed'))).toBeVisible()
  await expect(balance).toContainText(de('label.last_30_days'))
  await expect(balance).not.toContainText('14,00')
})

test('an instructor looks up a next student, refuels, and takes the report of a day along', async ({
  page,
}) => {
  await signIn(page, 'teacher')
  const next = widget(page, 'label.next_scheduled_students')
  const progress = next.getByText(new RegExp(`${de('lesson_type.highway')}$`)).first()
  if (isPhone(page)) {
    await expect(progress).toBeHidden()
    await next
      .getByText(/^\d\d:\d\d$/)
      .first()
      .click()
  }
  await expect(progress).toBeVisible()

  const vehicles = widget(page, 'label.my_vehicles')
  const driven = vehicles.getByText(new RegExp(de('label.current_mileage', { kmAmount: '1\\d{5}' })))
  await expect(driven).toHaveCount(0)
  await vehicles
    .getByRole('button', { name: de('btn.refuel') })
    .first()
    .click()
  const dialog = page.getByRole('dialog', { name: de('label.register_refueling') })
  await dialog.getByLabel(de('form.fuel_price')).fill('170')
  await dialog.getByLabel(de('form.fuel_amount')).fill('40')
  await dialog.getByRole('button', { name: de('label.digit_up', { place: 1 }) }).click()
  await dialog.getByRole('button', { name: de('btn.save') }).click()
  await expect(dialog).toBeHidden()
  await expect(driven).toBeVisible()

  await page.getByRole('button', { name: de('label.daily_report_as_pdf') }).click()
  const report = page.getByRole('dialog', { name: de('label.daily_report_as_pdf') })
  await report.locator('.v-date-picker-month__day button:enabled').first().click()
  const download = page.waitForEvent('download')
  await button(page, 'form.generate').click()
  await download
})

test('a learner lets a parent look, and signs two documents that were read once; a third one appears', async ({
  page,
  school,
}) => {
  const admin = as(page.request, 'admin')
  const parent = as(page.request, 'parent')
  const student = as(page.request, 'student')
  await admin('POST', '/students/1/documents/contract', contract)
  const { code } = await parent('GET', '/account-linking-code')
  await student('POST', '/eltern', { code, grantedPermission: false })

  await school.change({ school: { facebookLink: 'www.facebook.com/nordlicht' } })
  await signIn(page, 'student')
  await expect(page.getByRole('link', { name: 'Facebook' })).toHaveAttribute(
    'href',
    'https://www.facebook.com/nordlicht',
  )
  const question = page.getByText(de('messages.do_you_approve_that_users_can_view_account_data'))
  await expect(question).toBeVisible()
  await button(page, 'btn.approve').click()
  await expect(question).toBeHidden()

  const waiting = page.getByRole('group', { name: de('label.documents_required_signature') })
  const documents = waiting.locator('.v-list-item')
  await expect(documents).toHaveCount(2)
  for (const index of [0, 1]) {
    const download = page.waitForEvent('download')
    await documents.nth(index).click()
    await download
  }
  for (const left of [1, 0]) {
    await waiting
      .getByRole('button', { name: new RegExp(`^${de('label.sign')}`) })
      .first()
      .click()
    const pad = page.getByRole('dialog', { name: de('label.sign'), exact: true })
    await drawSignature(pad)
    if (left) await loseAnswers(page, '**/sign', 1)
    await pad.getByRole('button', { name: de('btn.save') }).click()
    await expect(documents).toHaveCount(left)
    await expect(pad).toBeHidden()
  }
  const downloads = (await school.requests()).filter(({ path }) => path.endsWith('/download'))
  expect(downloads).toHaveLength(2)
  await openDrawer(page)
  const badge = page.getByRole('link', { name: de('route.studentDocuments') }).locator('.v-badge__badge')
  await expect(badge).toBeHidden()
  await admin('POST', '/students/1/documents/contract', contract)
  await expect(badge).toHaveText('1')
  await expect(documents).toHaveCount(1)

  // With the school, though another conversation is newer.
  for (const [message, participantId] of [['Ist das Büro offen?'], ['Bin gleich da', 2]] as const) {
    const { id } = await student('POST', '/messenger/rooms/dialog', { id: randomUUID(), participantId })
    await student('POST', `/messenger/rooms/${id}/messages/store`, {
      id: randomUUID(),
      message,
      createdAt: new Date(),
    })
  }
  if (isPhone(page)) await page.keyboard.press('Escape')
  await page.getByRole('button', { name: de('route.messenger'), exact: true }).click()
  const conversation = page.getByRole('log', { name: 'Fahrschule Nordlicht', exact: true })
  await expect(conversation.getByText('Ist das Büro offen?', { exact: true })).toBeVisible()
})

test('a parent sees the lessons of the chosen child; who is only registered reads what comes next', async ({
  page,
  school,
  join,
}) => {
  await school.start({ users: { student: { educationStatus: 'registered' } } })
  await signIn(page, 'parent')
  await page.getByText('Anna Schäfer').click()
  const lessons = widget(page, 'label.appointments')
  await expect(lessons).toBeVisible()
  await expect(widget(page, 'label.progress_by_category')).toBeVisible()
  await book(page.request, { start: `${day(1)} 05:00:00`, teacherId: 3, studentsIds: [2] })
  await expect(lessons).toContainText('05:00 — 06:30')
  await expect(page.getByRole('main').getByText('Anna Schäfer')).toBeVisible()
  await expect(page.getByText(de('label.observation_permission'))).toHaveCount(0)

  const learner = await join('student')
  await expect(learner.getByText(de('label.education_profile_not_ready'), { exact: true })).toBeVisible()
  await expect(learner.getByRole('region')).toHaveCount(0)
})

test('a new school has nothing to show yet, and says so', async ({ page, school }) => {
  const none = { itemsTotal: 0, items: [], count: 0, period: [], total: [], spent: [] }
  for (const path of [
    '/widgets/*',
    '/school/students-*',
    '/school/registered-students',
    '/school/teachers-stats',
  ])
    await school.fail({ path, status: 200, body: none, times: 9 })
  await signIn(page, 'admin')
  await expect(nothingThere(page)).toHaveCount(4)
  await expect(widget(page, 'label.students').getByText('—')).toHaveCount(3)
  await expect(widget(page, 'label.students_balance')).toContainText('0,00')
  await expect(widget(page, 'label.new_students')).toHaveCount(0)
})

test('the start page names who asks for a slot', async ({ page }) => {
  const slot = {
    start: `${day(1)} 22:00:00`,
    duration: 45,
    teacherId: 1,
    allowedLicenses: [1],
    studentsIds: [],
  }
  const { id } = await as(page.request, 'admin')('POST', '/appointments/placeholders', slot)
  const request = { studentsIds: [5], licenseId: 1 }
  await as(page.request, 'student5')('POST', `/appointments/placeholders/${id}/request`, request)
  await signIn(page, 'admin')
  await page.getByRole('tab', { name: de('label.requests') }).click()
  await expect(page.getByText('B - Cem Schmitt', { exact: true })).toBeVisible()
})

test('a page that was left open on Sunday evening shows Monday in the morning', async ({ page }) => {
  test.skip(isPhone(page), 'Small screens name the days in other words')
  await signIn(page, 'admin', '/help')
  const shown = {
    '/dashboard': ['03 März)', '10 März)'].map((end) => page.getByText(end)),
    '/vehicles/calendar': ['So, 03.03.2030', 'Mo, 04.03.2030'].map((day) => page.getByText(day)),
    '/calendar': ['03', '04'].map((day) => page.locator(`[data-day="2030-03-${day}"]`)),
  }
  for (const [address, [before, after]] of Object.entries(shown)) {
    await page.clock.setSystemTime('2030-03-03T23:50:00+01:00')
    await page.goto(address)
    await expect(before!).toBeVisible()
    await page.clock.setSystemTime('2030-03-04T08:00:00+01:00')
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
    await expect(after!).toBeVisible()
  }
  await expect(page.getByText('08:00', { exact: true })).toBeInViewport()
})
