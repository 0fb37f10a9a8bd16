/*
 * Plays the calendar of vehicles, where lessons and reservations are moved between rows, and
 * checks both the page and the requests it sends. Tests begin with `school.start` and an empty
 * calendar, so what they book is all there is. Bookings go straight to the server through `book`
 * and `ask`, past the page, which also shows whether an open page follows changes made elsewhere.
 * Elements are found by ids in data attributes, and positions in a row stand for hours of the day.
 */
import type { Page } from '@playwright/test'
import { as, book, showDay, tuesday } from './appointmentDialog'
import { beSignedIn, button, de, expect, isPhone, pick, test } from './support'

/**
 * The Swedish locale writes a day as YYYY-MM-DD, the form that bookings need.
 */
const dayIn = (days: number) => new Date(Date.now() + days * 86_400_000).toLocaleDateString('sv-SE')
const day = dayIn(0)

/** Instructor 2 drives vehicles 1 and 2, instructor 4 drives 3 and 4. */
const lesson = { start: `${day} 11:00:00`, teacherId: 2 }

const row = (page: Page, id: number) => page.locator(`[data-vehicle="${id}"]`)
const box = (page: Page, id: number) => page.locator(`[data-lesson="${id}"]`)
/**
 * Leaves out the place for lessons without a vehicle, so the count is that of the vehicles that
 * could take the lesson.
 */
const targets = (page: Page) => page.locator('[data-drop]:not([data-drop="none"])')

async function open(page: Page) {
  await page.goto('/vehicles/calendar')
  // The button is enabled again once loading is over; acting earlier could meet rows that are
  // still about to change.
  await expect(button(page, 'btn.refresh')).toBeEnabled()
  await expect(row(page, 1)).toBeVisible()
}

/** By the mouse, or by a tap where it is and another one where it goes. */
async function give(page: Page, id: number, where: () => ReturnType<Page['locator']>) {
  if (isPhone(page)) {
    await box(page, id).tap()
    return where().tap()
  }
  await box(page, id).hover()
  await page.mouse.down()
  // Some movement with the button held turns the press into a drag before the target is looked
  // for.
  await page.mouse.move(600, 500, { steps: 3 })
  await where().hover()
  await page.mouse.up()
}

/** A finger goes over the page. */
async function swipe(page: Page, [x, y]: [number, number], [dx, dy]: [number, number]) {
  // Playwright's own touchscreen can only tap, so the swipe is sent through the DevTools protocol,
  // which needs a Chromium browser.
  const device = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints: { x: number; y: number }[]) =>
    device.send('Input.dispatchTouchEvent', { type, touchPoints })
  // Ten even steps: a way of 100 pixels moves the finger by 10 at a time. The end carries no
  // points, as no finger is left.
  await touch('touchStart', [{ x, y }])
  for (let step = 1; step <= 10; step++)
    await touch('touchMove', [{ x: x + (dx * step) / 10, y: y + (dy * step) / 10 }])
  await touch('touchEnd', [])
}

test('a lesson is given to a vehicle, to another one, and to none', async ({ page, school }) => {
  await school.start({ isCalendarEmpty: true })
  const ask = as(page.request, 'admin')
  const { id } = await book(page.request, lesson)
  // From 12:00 this one overlaps the first lesson, which lasts from 11:00 to 12:30, and so blocks
  // vehicle 1 for it.
  const other = { start: `${day} 12:00:00`, studentsIds: [6], primaryVehicleId: 1 }
  const { id: inWay } = await book(page.request, other)
  await beSignedIn(page, 'admin')
  await open(page)
  const waiting = page.getByRole('region', { name: de('vehicles_calendar.without_vehicle') })
  if (isPhone(page)) await button(page, 'vehicles_calendar.without_vehicle').click()
  await expect(waiting.locator(box(page, id))).toContainText('11:00 - 12:30')

  // The other vehicle of its instructor is taken at noon.
  await box(page, id).click()
  await expect(targets(page)).toHaveCount(1)
  await page.keyboard.press('Escape')
  await expect(targets(page)).toHaveCount(0)
  await give(page, id, () => row(page, 2).locator('[data-drop]'))
  await expect(row(page, 2).locator(box(page, id))).toBeVisible()
  // Deleted past the page, which must drop the lesson without being reloaded and so frees vehicle
  // 1 for the moves below.
  await ask('DELETE', `/appointments/practices/${inWay}`)
  await expect(box(page, inWay)).toHaveCount(0)

  if (isPhone(page)) {
    await button(page, 'vehicles_calendar.without_vehicle').click()
    await box(page, id).scrollIntoViewIfNeeded()
    await expect(page.locator('.saving')).toHaveCount(0)
    const scrolled = () => page.locator('.scroller').evaluate(({ scrollLeft }) => scrollLeft)
    const before = await scrolled()
    const { x, y } = (await box(page, id).boundingBox())!
    // A finger that starts on a lesson and moves on must scroll the calendar and not pick the
    // lesson up. Going right by 100 pixels lowers `scrollLeft`.
    await swipe(page, [x + 20, y + 20], [100, 0])
    await expect.poll(scrolled).toBeLessThan(before)
    await expect(targets(page)).toHaveCount(0)
  }

  // After a refusal the lesson must return to vehicle 2, where it was, and the message must be
  // closed before the next move.
  await school.fail({ path: `/appointments/practices/${id}`, status: 422, body: { message: 'Belegt.' } })
  await give(page, id, () => row(page, 1).locator('[data-drop]'))
  await expect(page.getByText('Belegt.')).toBeVisible()
  await expect(row(page, 2).locator(box(page, id))).toBeVisible()
  await page.getByRole('alertdialog').getByRole('button').click()
  await expect(page.getByRole('alertdialog')).toHaveCount(0)

  // Nine lost connections, so that a repeated attempt would fail as well. Again the lesson must be
  // back at vehicle 2.
  await school.fail({ path: `/appointments/practices/${id}`, mode: 'drop', times: 9 })
  await give(page, id, () => row(page, 1).locator('[data-drop]'))
  await expect(page.getByText(de('messages.no_internet_connection'))).toBeVisible()
  await school.mend()
  await expect(row(page, 2).locator(box(page, id))).toBeVisible()

  await give(page, id, () => row(page, 1).locator('[data-drop]'))
  await expect(row(page, 1).locator(box(page, id))).toBeVisible()
  // The move must be stored before the next request changes the same lesson, or the two could
  // overtake each other.
  await expect(page.locator('.saving')).toHaveCount(0)
  await ask('PUT', `/appointments/practices/${id}`, { secondaryVehicleId: 2 })
  await open(page)
  await expect(row(page, 1).locator(box(page, id))).toBeVisible()
  const second = row(page, 2).getByRole('img', { name: de('form.secondary_vehicle') })
  await expect(second).toBeVisible()

  // Leaving the row of the first vehicle must also clear the second one, which was set above.
  await give(page, id, () => page.locator('[data-drop="none"]'))
  if (isPhone(page)) await button(page, 'vehicles_calendar.without_vehicle').click()
  await expect(waiting.locator(box(page, id))).toBeVisible()
  await expect(second, 'it gives up both').toHaveCount(0)
})

test.describe('with a mouse', () => {
  test.skip(({ isMobile }) => isMobile, 'Reservations are drawn with the mouse')

  const bar = (page: Page) => page.locator('[data-reservation]')

  /** Presses at one time of a vehicle's row and releases at another. */
  async function drag(page: Page, [id, from]: [number, number], [otherId, to]: [number, number]) {
    // A row spans 24 hours: at a width of 2400 pixels, hour 22.05 lies 2205 pixels from its left
    // edge.
    const pointOf = async (vehicle: number, hour: number) => {
      const { x, y, width, height } = (await row(page, vehicle).boundingBox())!
      return [x + (width * hour) / 24, y + height / 2] as const
    }
    await page.mouse.move(...(await pointOf(id, from)))
    await page.mouse.down()
    const [x, y] = await pointOf(otherId, to)
    // Stops 20 pixels short first, so that the page sees movement before the release.
    await page.mouse.move(x - 20, y)
    await page.mouse.move(x, y)
    await page.mouse.up()
  }

  test('a reservation is drawn to the end of the day, moved and shortened', async ({ page, school }) => {
    await school.start({ isCalendarEmpty: true })
    const ask = as(page.request, 'admin')
    const service = { dateFrom: day, timeFrom: '17:30', dateTo: day, timeTo: '19:00', notes: '' }
    await ask('POST', '/vehicles/2/services', service)
    await beSignedIn(page, 'admin')
    await open(page)
    await page.getByLabel(de('label.reservation'), { exact: true }).click()
    // The late hours must be on the screen, because the mouse works with visible positions.
    // Scrolling at once keeps the measured ones from shifting.
    await page.locator('.scroller').evaluate((one) => one.scrollTo({ left: 9999, behavior: 'instant' }))
    // 22.05 is 22:03 and 23.98 is nearly 23:59. Both go down to the quarter before, which gives
    // 22:00 to 23:45.
    await drag(page, [2, 22.05], [2, 23.98])
    const dialog = page.getByRole('dialog')
    await pick(dialog.getByLabel(de('form.teacher')), /./)
    await dialog.getByRole('button', { name: de('btn.save') }).click()
    await expect(dialog).toHaveCount(0)
    const { body } = await school.request('POST /vehicles/2/reservations')
    expect(body).toMatchObject({ teacherId: 2, date: day, timeFrom: '22:00', timeTo: '23:45' })
    await expect(row(page, 2).locator(bar(page))).toBeVisible()

    // Held at 22.5 and released at 21.5, it moves by one hour and keeps its length: 22:00 to 23:45
    // becomes 21:00 to 22:45.
    await drag(page, [2, 22.5], [1, 21.5])
    await expect(row(page, 1).locator(bar(page))).toBeVisible()
    const sent = async () => (await school.requests()).filter(({ method }) => method === 'PUT')
    await expect
      .poll(async () => (await sent()).map(({ body }) => [body.timeFrom, body.timeTo]))
      .toEqual([['21:00', '22:45']])

    // Its instructor doesn't drive the third vehicle, and the second one is in the workshop.
    await drag(page, [1, 21.5], [3, 21.5])
    // Three hours earlier would be 18:00 to 19:45, which runs into the service from 17:30 to
    // 19:00. Neither drag may send anything, so the count stays at 1.
    await drag(page, [1, 21.5], [2, 18.5])
    await expect(row(page, 1).locator(bar(page))).toBeVisible()
    expect(await sent()).toHaveLength(1)

    // Its end stops a quarter after its start; a trembling click changes nothing and opens it.
    const end = (await bar(page).locator('[data-end="to"]').boundingBox())!
    await page.mouse.move(end.x + 8, end.y + 30)
    await page.mouse.down()
    await page.mouse.move(end.x - 400, end.y + 30, { steps: 3 })
    await page.mouse.up()
    // Pulled far beyond its start at 21:00, the end stays at 21:15.
    await expect.poll(async () => (await sent()).at(-1)?.body.timeTo).toBe('21:15')
    await bar(page).hover()
    await page.mouse.down()
    const { x, y } = (await bar(page).boundingBox())!
    await page.mouse.move(x + 9, y + 28)
    await page.mouse.up()
    await expect(dialog).toBeVisible()
    // Still the move and the shortening; the click sent nothing.
    expect(await sent()).toHaveLength(2)

    // So does one that clashes with a colleague's lesson, or nobody could mend it.
    await page.keyboard.press('Escape')
    await expect(dialog).toHaveCount(0)
    await book(page.request, { start: `${day} 21:00:00`, studentsIds: [6], primaryVehicleId: 3 })
    const clash = { teacherId: 4, date: day, timeFrom: '21:00', timeTo: '22:00' }
    await ask('POST', '/vehicles/3/reservations', clash)
    await button(page, 'btn.refresh').click()
    const clashing = (await row(page, 3).locator(bar(page)).boundingBox())!
    await page.mouse.move(clashing.x + 20, clashing.y + 20)
    await page.mouse.down()
    // Three pixels are still a click, so the dialog opens and no request is added.
    await page.mouse.move(clashing.x + 17, clashing.y + 20)
    await page.mouse.up()
    await expect(dialog).toBeVisible()
    expect(await sent()).toHaveLength(2)
  })

  test('from a day of the calendar its vehicles open, and the calendar goes on behind them', async ({
    page,
    school,
  }) => {
    await school.start({ isCalendarEmpty: true })
    const ask = as(page.request, 'admin')
    const start = `${tuesday} 11:00:00`
    const { id } = await book(page.request, { start, teacherId: 2 })
    const offtime = { start: `${tuesday} 14:00:00`, duration: 60, teacherId: 2 }
    const other = await ask('POST', '/appointments/offtimes', offtime)
    // Its vehicle is deleted right after the booking, yet the calendar must go on naming that
    // vehicle in the check at the end.
    const old = await book(page.request, { start, teacherId: 3, studentsIds: [6], primaryVehicleId: 3 })
    await ask('DELETE', '/vehicles/3')
    await beSignedIn(page, 'admin')
    await showDay(page)
    const own = (id: number) => page.locator(`[data-appointment="${id}"]`)
    await expect(own(id)).toBeVisible()

    // The calendar's own answer is still on its way when the vehicles open on top of it.
    await school.fail({ path: '/calendar', mode: 'late', delay: 1500 })
    await button(page, 'btn.refresh').click()
    const dialog = page.getByRole('dialog')
    const openVehicles = () =>
      page
        .getByRole('button', { name: new RegExp(`${de('route.vehiclesCalendar')}, Dienstag`) })
        .press('Enter')
    const close = () =>
      dialog
        .getByRole('button', { name: de('close') })
        .first()
        .click()
    await openVehicles()
    await expect(dialog.locator(box(page, id))).toBeVisible()
    // Changed past the page while the dialog is open; the lesson must move to vehicle 2 by itself.
    await ask('PUT', `/appointments/practices/${id}`, { primaryVehicleId: 2 })
    await expect(row(page, 2).locator(box(page, id))).toBeVisible()
    await close()
    await expect(dialog).toHaveCount(0)

    // Closed before its lessons have come, it changes nothing any more.
    await school.fail({ path: '/appointments', mode: 'late', delay: 1500 })
    await openVehicles()
    await expect(row(page, 2)).toBeVisible()
    await close()
    await expect(dialog).toHaveCount(0)
    // Waits as long as the answer was held back, so that it has had its chance to disturb the
    // calendar.
    await page.waitForTimeout(1500)

    await expect(own(id)).toBeVisible()
    await expect(own(other.id)).toBeVisible()
    await expect(own(old.id)).toContainText('HH-FN 102')
    // The calendar must still take up new entries after the dialog has been closed twice.
    const next = await ask('POST', '/appointments/offtimes', { ...offtime, start: `${tuesday} 16:00:00` })
    await expect(own(next.id)).toBeVisible()
  })

  test('after quick paging the last day shows, and can be printed', async ({ page, school }) => {
    await school.start({ isCalendarEmpty: true })
    const last = dayIn(5)
    const { id } = await book(page.request, { ...lesson, start: `${last} 11:00:00`, primaryVehicleId: 2 })
    await beSignedIn(page, 'admin')
    await open(page)
    await expect(button(page, 'vehicles_calendar.schedule')).toBeDisabled()
    // The delays shrink, so the answers come in reverse: that of the last day after 300 ms, that
    // of the first step after 1500 ms. A late one must not replace the day shown.
    for (const delay of [1500, 1200, 900, 600, 300])
      await school.fail({ path: '/vehicles/services', mode: 'late', delay })
    for (let step = 0; step < 5; step++) await button(page, 'calendar.next').click()
    await expect(button(page, 'btn.refresh')).toBeEnabled()
    await expect(row(page, 2).locator(box(page, id))).toBeVisible()
    // Outlasts the longest delay before looking again.
    await page.waitForTimeout(1500)
    await expect(row(page, 2).locator(box(page, id))).toBeVisible()

    const download = page.waitForEvent('download')
    await button(page, 'vehicles_calendar.schedule').click()
    // Turns YYYY-MM-DD into DD.MM.YYYY, as the file name has it.
    const shown = last.split('-').reverse().join('.')
    expect((await download).suggestedFilename()).toContain(shown)
  })
})
