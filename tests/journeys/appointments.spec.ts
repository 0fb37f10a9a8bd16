import type { Page } from '@playwright/test'
import { accept, as, book, openStored, showDay, tuesday } from './appointmentDialog'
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
  follow,
  isPhone,
  openDrawer,
  question,
  test,
} from './support'

const lesson = {
  start: `${tuesday} 10:00:00`,
  duration: 60,
  teacherId: 1,
  studentsIds: [5],
  licenseId: 1,
  lessonTypeId: 2,
  isManualLesson: true,
  primaryVehicleId: 1,
  secondaryVehicleId: 2,
  meetingPlace: 'Am Hafen 1',
  notes: 'Pünktlich',
}

/** The appointments in sight: boxes in the grid, or cards on a phone. */
const booked = (page: Page) => page.locator('.appointment, .appointment-mobile')

/** Draws from 10:00 to 11:30 and chooses what it becomes. */
async function draw(page: Page, day: string, type: string) {
  const column = page.locator(`[data-day="${day}"]`)
  await column.evaluate((one) => {
    let grid = one.parentElement!
    while (grid.scrollHeight <= grid.clientHeight || getComputedStyle(grid).overflowY === 'visible')
      grid = grid.parentElement!
    grid.scrollTop = 9 * 120
  })
  const { x, y } = (await column.boundingBox())!
  await page.mouse.move(x + 20, y + 10 * 120 + 2)
  await page.mouse.down()
  await page.mouse.move(x + 20, y + 11 * 120)
  await page.mouse.move(x + 20, y + 11.5 * 120 - 2)
  await page.mouse.up()
  await page
    .getByRole('listitem')
    .getByText(de(`event_type.${type}`), { exact: true })
    .click()
  await expect(action(page, 'btn.create')).toBeVisible()
}

test.describe('with a mouse', () => {
  test.skip(({ isMobile }) => isMobile, 'Draws in the grid')

  test('a drawn lesson is booked, and its instructor sees it at once', async ({ page, school, join }) => {
    await beSignedIn(page, 'admin')
    await showDay(page)
    const teacher = await join('teacher')
    await showDay(teacher)

    await draw(page, tuesday, 'PRACTICE')
    await action(page, 'btn.create').click()
    await expect(field(page, 'form.teacher'), 'the first that is missing').toBeFocused()
    await choose(page, 'form.teacher', /^Felix Fischer/)
    await choose(page, 'label.student', /./)
    await choose(page, 'form.primary_vehicle', /./)

    await school.fail({
      path: '/appointments/practices',
      status: 422,
      body: { message: 'Das geht nicht.', errors: { start: ['Zu spät gebucht.'] } },
    })
    await action(page, 'btn.create').click()
    await expect(page.getByText('Zu spät gebucht.')).toBeVisible()
    await page.getByRole('alertdialog').getByRole('button').click()
    await expect(field(page, 'form.teacher')).toHaveValue('Felix Fischer')
    await action(page, 'btn.create').click()
    await expect(page.getByRole('dialog')).toHaveCount(0)

    const { body } = (await school.requests('POST /appointments/practices')).at(-1)!
    expect(body).toEqual({
      start: `${tuesday} 10:00:00`,
      duration: 90,
      notes: '',
      isManualLesson: false,
      meetingPlace: '',
      type: 'PRACTICE',
      teacherId: 1,
      studentsIds: [expect.any(Number)],
      licenseId: 1,
      lessonTypeId: 1,
      primaryVehicleId: expect.any(Number),
      secondaryVehicleId: null,
    })
    await expect(page).toHaveURL('/calendar')
    for (const calendar of [page, teacher])
      await expect(calendar.locator(`[data-day="${tuesday}"] .appointment`)).toContainText('10:00 - 11:30')

    // What told the refusal is over: other pages tell theirs as ever.
    const refusal = { status: 500, body: { message: 'Der Dienst ist gestört.' } }
    await follow(page, '/help')
    await school.fail({ path: '/school/data', ...refusal })
    await follow(page, '/calendar')
    await expect(page.getByText(refusal.body.message)).toBeVisible()
  })

  test('a placeholder is copied into the following weeks, but not to a holiday', async ({ page }) => {
    const [friday, goodFriday, next] = ['2030-04-12', '2030-04-19', '2030-04-26']
    await beSignedIn(page, 'admin')
    await showDay(page, friday)
    await draw(page, friday, 'PLACEHOLDER')
    await choose(page, 'form.teacher', /^Felix Fischer/)
    await choose(page, 'form.licence', /^B$/, /^BE$/)
    await dialog(page).getByLabel(de('form.copy')).check()
    await choose(page, 'form.week_numbers', /^2$/)
    await action(page, 'btn.create').click()
    for (const [day, count] of [
      [friday, 1],
      [goodFriday, 0],
      [next, 1],
    ] as const) {
      await expect(page.locator(`[data-day="${day}"] .appointment`)).toHaveCount(count)
      await button(page, 'calendar.next').click()
    }
  })
})

test('a stored lesson of which only the notes are changed stays what it was', async ({ page, school }) => {
  const { id } = await book(page.request, lesson)
  await beSignedIn(page, 'admin')
  await openStored(page, id)
  await field(page, 'form.text').fill('Warnweste mitbringen')
  await school.fail({ path: `/appointments/practices/${id}`, mode: 'late', delay: 1500 })
  await action(page, 'btn.update').click()
  await answer(page, 'btn.update')
  await expect(question(page)).toBeHidden()
  // What is being saved is not called unsaved.
  await page.keyboard.press('Escape')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  const { body } = (await school.requests(`PUT /appointments/practices/${id}`)).at(-1)!
  expect(body).toEqual({ ...lesson, id, type: 'PRACTICE', notes: 'Warnweste mitbringen' })
})

test('the back button closes the open lesson, and then the calendar; links and it keep what was typed', async ({
  page,
}) => {
  const { id } = await book(page.request, lesson)
  await beSignedIn(page, 'admin')
  await showDay(page)
  // The kit's own menus leave the page when it was opened from the first one of a window.
  await page.goto('/messenger')
  await openDrawer(page)
  await page.getByRole('navigation').getByText(de('route.calendar'), { exact: true }).first().click()
  await booked(page).first().click()
  await expect(page).toHaveURL(`/calendar?event_id=${id}`)
  await field(page, 'form.licence').press('ArrowDown')
  await expect(page.getByRole('option').first()).toBeVisible()
  // The kit notes a moment later what lies on top; no hand is quicker.
  const back = () => page.evaluate(() => void setTimeout(() => history.back(), 100))
  await back()
  await expect(page.getByRole('option')).toHaveCount(0)
  await field(page, 'form.text').fill('Warnweste mitbringen')
  await action(page, 'route.appointmentDetails').click()
  await answer(page, 'btn.cancel')
  await expect(field(page, 'form.text')).toHaveValue('Warnweste mitbringen')
  await back()
  await answer(page, 'btn.leave')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(page).toHaveURL('/calendar')
  await back()
  await expect(page).toHaveURL('/messenger')
})

test('a lesson that moves into the future loses its evaluation, after a question', async ({
  page,
  school,
}) => {
  const past = { ...lesson, start: '2026-01-13 10:00:00' }
  const admin = as(page.request, 'admin')
  const { id } = await book(page.request, past)
  await admin('GET', `/insights/appointment/${id}/evaluation`)
  await beSignedIn(page, 'admin')
  await openStored(page, id)
  await field(page, 'label.date').click()
  const picker = page.getByRole('dialog').last()
  for (let month = 0; month < 12; month++) await picker.getByRole('button', { name: /Nächster/ }).click()
  await picker.getByRole('button', { name: /, 13\. Januar/ }).click()
  await picker.getByRole('button', { name: de('btn.ok') }).click()

  await action(page, 'btn.update').click()
  await expect(question(page)).toContainText(de('messages.are_your_sure_update_clear_evaluation'))
  await answer(page, 'btn.cancel')
  expect(await school.requests(`PUT /appointments/practices/${id}`)).toEqual([])
  await action(page, 'btn.update').click()
  await answer(page, 'btn.update')
  await expect(page.getByRole('dialog')).toHaveCount(0)
  const writes = () => school.requests().then((all) => all.filter(({ method }) => /PUT|DELETE/.test(method)))
  await expect
    .poll(async () => (await writes()).map(({ path }) => path))
    .toEqual([`/appointments/practices/${id}`, `/insights/appointment/${id}/evaluation`])
})

test('a request that costs money waits for a price list', async ({ page, school, join }) => {
  const request = {
    ...lesson,
    teacherId: 3,
    studentsIds: [2],
    primaryVehicleId: null,
    secondaryVehicleId: null,
  }
  await school.change({ users: { teacher3: { bookingLimitMax: 0 } } })
  const { id } = await as(page.request, 'student2')('POST', '/appointments/practices', request)
  await school.change({ users: { student2: { priceCategoryId: null } } })
  accept(page)
  await beSignedIn(page, 'admin')
  await openStored(page, id)
  await expect(page.getByText(de('alert.add_price_list_for_student'))).toBeVisible()
  await expect(action(page, 'btn.confirm')).toBeDisabled()
  await school.change({ users: { student2: { priceCategoryId: 1 } } })
  await openStored(page, id)
  const student = await join('student2')
  await showDay(student)
  const requested = booked(student).getByLabel(de('eventStatus.REQUESTED'))
  await expect(requested).toBeVisible()
  await action(page, 'btn.confirm').click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(requested).toHaveCount(0)
  await expect(booked(student)).toContainText('10:00')
  const { body } = (await school.requests(`PUT /appointments/practices/${id}/confirm`)).at(-1)!
  expect(body).toMatchObject({ licenseId: 1, lessonTypeId: 2, duration: 60 })
})

test('of several who ask for a placeholder one is picked, and gets the lesson', async ({ page, school }) => {
  const placeholder = { ...lesson, allowedLicenses: [1], hasMultipleRequestsAllowed: true, studentsIds: [] }
  const { id } = await as(page.request, 'admin')('POST', '/appointments/placeholders', placeholder)
  for (const student of ['student5', 'student10'])
    await as(page.request, student)('POST', `/appointments/placeholders/${id}/request`, {
      licenseId: 1,
      meetingPlace: 'Bahnhof',
    })
  accept(page)
  await beSignedIn(page, 'admin')
  await openStored(page, id)
  await action(page, 'btn.confirm').click()
  await expect(dialog(page).locator('.v-input--error')).not.toHaveCount(0)
  await dialog(page).getByRole('listitem').last().click()
  await action(page, 'btn.confirm').click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  const confirmed = await school.requests(`PUT /appointments/placeholders/${id}/confirm`)
  expect(confirmed.map(({ body }) => body)).toMatchObject([
    { studentsIds: [10], licenseId: 1, meetingPlace: 'Bahnhof' },
  ])
  await expect(booked(page)).toContainText('Bahnhof')
})

test('a late answer leaves the lesson alone that is open by then', async ({ page, school }) => {
  test.skip(isPhone(page), 'Both lessons must be in sight')
  const { id: first } = await book(page.request, lesson)
  const other = { ...lesson, start: `${tuesday} 14:00:00`, notes: 'Zweite Stunde' }
  const { id: second } = await book(page.request, other)
  accept(page)
  await beSignedIn(page, 'admin')
  await showDay(page)
  const open = (id: number) => page.locator(`[data-appointment="${id}"]`).click()
  await open(first)
  await school.fail({ path: `/appointments/practices/${first}`, mode: 'late', delay: 1500 })
  await action(page, 'btn.archive').click()
  await action(page, 'close').first().click()
  await open(second)
  await expect(page.locator(`[data-appointment="${first}"]`)).toHaveCount(0)
  await expect(field(page, 'form.text')).toHaveValue('Zweite Stunde')
  await expect(action(page, 'btn.update')).toBeEnabled()
  await expect(page.locator(`[data-appointment="${second}"]`)).toHaveCount(1)
})

test('a placeholder survives a look at another type, and becomes a lesson when it is saved as one', async ({
  page,
  school,
}) => {
  const placeholder = { ...lesson, allowedLicenses: [1, 3], notificationLicenses: [3], studentsIds: [] }
  const { id } = await as(page.request, 'admin')('POST', '/appointments/placeholders', placeholder)
  accept(page)
  await beSignedIn(page, 'admin')
  await openStored(page, id)
  const become = async (type: string) => {
    const name = de(`event_type.${type}`)
    if (isPhone(page)) return choose(page, 'form.event_type', name)
    await dialog(page).getByRole('button', { name, exact: true }).click()
  }
  await become('PRACTICE')
  await become('PLACEHOLDER')
  await action(page, 'btn.update').click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  const { body } = (await school.requests(`PUT /appointments/placeholders/${id}`)).at(-1)!
  expect(body).toMatchObject({ allowedLicenses: [1, 3], notificationLicenses: [3], duration: 60 })

  await openStored(page, id)
  await become('PRACTICE')
  await choose(page, 'label.student', /./)
  await action(page, 'btn.update').click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  const created = (await school.requests('POST /appointments/practices')).at(-1)!
  expect(created.body).toMatchObject({ teacherId: 1, duration: 60, skipEmptyPlaceholders: true })
  await expect(page.locator(`[data-appointment="${id}"]`)).toHaveCount(0)
})
