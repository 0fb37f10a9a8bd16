import type { Page } from '@playwright/test'
import { toString } from 'qrcode'
import { accept, as, book, lesson, tuesday } from './appointmentDialog'
import {
  action,
  answer,
  beSignedIn,
  button,
  choose,
  de,
  dialog,
  expect,
  field,
  loseAnswers,
  openDrawer,
  signIn,
  test,
} from './support'
import { phone, playPhone } from './testPhone'

const open = (page: Page, id: number) => page.goto(`/calendar/appointment/${id}`)
const content = (page: Page) => page.getByRole('main')
const banner = (page: Page, key: string) => page.getByRole('alert').filter({ hasText: beginningOf(key) })
const beginningOf = (key: string) => de(key).split('.')[0]!

async function chooseAction(page: Page, key: string) {
  await button(page, 'label.actions').click()
  await page.getByRole('button', { name: de(key), exact: true }).click()
}

test('a student asks for a slot, the instructor confirms it, and both see what came of it', async ({
  page,
  join,
}) => {
  const slot = { ...lesson, studentsIds: [], allowedLicenses: [1] }
  const { id } = await as(page.request, 'admin')('POST', '/appointments/placeholders', slot)
  const student = await join('student5')
  await beSignedIn(page, 'teacher')
  await open(page, id)
  await expect(content(page)).toContainText('10:00 – 11:30')

  await open(student, id)
  await button(student, 'btn.book').click()
  await expect(field(student, 'form.licence')).toHaveValue('B')
  await action(student, 'btn.book').click()
  await expect(content(student)).toContainText(de('label.chosen_license'))

  await button(page, 'btn.confirm').click()
  await expect(field(page, 'form.licence')).toHaveValue('B')
  await choose(page, 'form.lesson_type', 'Autobahnfahrt')
  await choose(page, 'form.primary_vehicle', /Golf/)
  await loseAnswers(page, '**/confirm')
  await action(page, 'btn.confirm').click()
  for (const one of [page, student]) {
    await expect(content(one)).toContainText('Autobahnfahrt')
    await expect(content(one)).toContainText('Golf')
  }
})

test('a request that was declined is gone for good, in every window', async ({ page, school, join }) => {
  await school.change({ users: { teacher: { studentCanCreatePractice: false, bookingLimitMax: 0 } } })
  const { id } = await as(page.request, 'student5')('POST', '/appointments/practices', lesson)
  const admin = await join('admin')
  accept(page)
  await beSignedIn(page, 'teacher')
  for (const one of [page, admin]) {
    await open(one, id)
    await expect(button(one, 'btn.decline')).toBeVisible()
  }
  await school.forgetRequests()
  await button(page, 'btn.decline').click()
  for (const one of [page, admin]) {
    await expect(banner(one, 'messages.permanent_deleted_at_info')).toBeVisible()
    await expect(button(one, 'btn.decline')).toHaveCount(0)
    await expect(button(one, 'btn.unarchive')).toHaveCount(0)
    await expect(button(one, 'label.actions')).toBeDisabled()
  }
  // Nobody asks for what is gone.
  const asked = await school.requests(`GET /appointments/${id}`)
  expect(asked.filter(({ status }) => status !== 200)).toEqual([])
})

test('an archived lesson comes back once its time is free again', async ({ page }) => {
  const admin = as(page.request, 'admin')
  const { id } = await book(page.request)
  accept(page)
  await beSignedIn(page, 'admin')
  await open(page, id)
  await chooseAction(page, 'btn.archive')
  await expect(banner(page, 'messages.archived_at_info')).toBeVisible()

  const other = await book(page.request, { start: `${tuesday} 11:00:00` })
  await button(page, 'btn.unarchive').click()
  const overlap = page.getByRole('dialog', { name: de('messages.restore_error') })
  await expect(overlap).toContainText('05.03.2030 11:00')
  await overlap.getByRole('button', { name: de('btn.try_again') }).click()
  await expect(overlap).toContainText('05.03.2030 11:00')

  await admin('PUT', `/appointments/${other.id}/drag-n-drop`, { start: `${tuesday} 15:00:00` })
  await overlap.getByRole('button', { name: de('btn.try_again') }).click()
  await expect(overlap).toHaveCount(0)
  await expect(banner(page, 'messages.archived_at_info')).toHaveCount(0)
  await expect(button(page, 'label.actions')).toBeEnabled()
})

test('a passed exam moves to another appointment, and is taken back', async ({ page }) => {
  const first = await book(page.request, { lessonTypeId: 6, start: '2026-01-13 10:00:00' })
  const { id } = await book(page.request, { lessonTypeId: 6, start: '2026-02-10 10:00:00' })
  await beSignedIn(page, 'teacher')

  const passed = page.getByRole('button', { name: de('btn.passed') })
  await open(page, first.id)
  await passed.click()
  await expect(passed).toHaveAttribute('aria-pressed', 'true')
  await open(page, id)
  await passed.click()
  await answer(page, 'btn.confirm')
  await expect(passed).toHaveAttribute('aria-pressed', 'true')
  await passed.click()
  await answer(page, 'btn.remove')
  await expect(passed).toHaveAttribute('aria-pressed', 'false')
})

test('a notification leads to another appointment while the first is still loading', async ({
  page,
  school,
}) => {
  const at = (meetingPlace: string, hour: string) =>
    book(page.request, { meetingPlace, start: `${tuesday} ${hour}:00:00` })
  const [slow, next] = [await at('Am Bahnhof', '10'), await at('Am Hafen', '14')]
  await playPhone(page)
  await signIn(page, 'admin')
  await school.fail({ path: `/appointments/${slow.id}`, mode: 'late', delay: 1500 })
  const tap = ({ id }: { id: number }) =>
    phone(page, (device, arg) => device.tap({ action: 'viewEvent', arg }), String(id))
  const asked = page.waitForRequest((request) => request.url().endsWith(`/appointments/${slow.id}`))
  await tap(slow)
  const answered = (await asked).response()
  await tap(next)
  await expect(content(page)).toContainText('Am Hafen')
  await (await answered)?.finished()
  await expect(content(page)).toContainText(`#${next.id}`)
  await expect(content(page)).not.toContainText('Am Bahnhof')
})

test('an instructor scans the codes of students, who are present then @plain', async ({
  page,
  school,
  join,
}) => {
  await school.start({ isCalendarEmpty: true })
  const now = new Date().toLocaleString('sv-SE', { timeZone: 'Europe/Berlin' })
  const theory = { ...lesson, start: now, lessonTypeId: 11, theoryTopicId: 'topic-2', allowedLicenses: [1] }
  const { id } = await as(page.request, 'admin')('POST', '/appointments/theories', theory)

  const student = await join('student5')
  await openDrawer(student)
  await student.getByText(de('route.qrCode')).click()
  const code = await toString('5', { type: 'svg', errorCorrectionLevel: 'H' })
  const picture = student.getByRole('dialog').getByRole('img')
  await expect(picture).toHaveAttribute('src', `data:image/svg+xml,${encodeURIComponent(code)}`)

  await playPhone(page)
  await beSignedIn(page, 'teacher')
  const scan = async (text: string) => {
    await open(page, id)
    await phone(page, (device, text) => device.codes.push(text), text)
    await page.getByRole('link', { name: de('label.scan') }).click()
  }
  const sent = async () =>
    (await school.requests()).filter(({ body }) => body.wasScannedWithQR).map(({ body }) => body.studentsIds)

  for (const [text, name] of [
    ['5', 'Cem'],
    ['10', 'Jakob'],
  ] as const) {
    await scan(text)
    await expect(page.getByText(de('lesson_attendance.successfully_code_scan'))).toBeVisible()
    await expect(page).toHaveURL(`/calendar?event_id=${id}`)
    await expect(dialog(page).getByRole('group', { name: de('label.participants') })).toContainText(name)
  }
  await scan('42 Main St')
  await expect(page.getByText(de('label.something_gone_wrong'))).toBeVisible()
  await expect(page).toHaveURL(`/calendar/appointment/${id}`)
  await expect(page.getByRole('img', { name: de('label.present') })).toHaveCount(2)
  expect(await sent()).toEqual([[5], [10]])
})
