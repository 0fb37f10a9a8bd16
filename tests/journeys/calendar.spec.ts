import type { Page } from '@playwright/test'
import { as, book, openStored, tuesday } from './appointmentDialog'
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
  holdAnswers,
  isPhone,
  signIn,
  test,
} from './support'

const wednesday = '2030-03-06'
const thursday = '2030-03-07'
const nextWeek = '2030-03-12'

const onDesktop = () => test.skip(({ isMobile }) => isMobile, 'Small screens have no such thing')

/** Opens the calendar as the device remembers it. */
async function open(page: Page, day: string, teachers = [1, 2, 3], more: Record<string, string> = {}) {
  const stored = { calendarActiveDate: day, activeTeachers: JSON.stringify(teachers), ...more }
  await page.evaluate((stored) => {
    for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, value)
  }, stored)
  await page.goto('/calendar')
  await expect(button(page, 'btn.refresh')).toBeEnabled()
  if (isPhone(page)) await button(page, 'calendar.view').click()
  // The grid rolls to the present hour.
  await page.locator('.calendar-grid').evaluate(async (grid) => {
    for (let last = -1; last !== grid.scrollTop;) {
      last = grid.scrollTop
      await new Promise((resume) => setTimeout(resume, 100))
    }
  })
}

/** Gives the id of what somebody else has entered. */
async function offtime(page: Page, start: string, teacherId = 1, duration = 60) {
  const fields = { start: `${start}:00`, duration, teacherId }
  return (await as(page.request, 'admin')('POST', '/appointments/offtimes', fields)).id
}

const box = (page: Page, id: number) => page.locator(`[data-appointment="${id}"]`)
const column = (page: Page, day: string) => page.locator(`[data-day="${day}"]`)

async function placeOf(page: Page, id: number) {
  const [own, day] = await Promise.all([
    box(page, id).boundingBox(),
    page
      .locator('.day')
      .filter({ has: box(page, id) })
      .boundingBox(),
  ])
  return { ...own!, minute: Math.round((own!.y - day!.y) / (isPhone(page) ? 1 : 2)) }
}

async function drag(page: Page, id: number, by: { x: number; y: number }) {
  // The grid opens at the present hour, and its head covers what lies above.
  await box(page, id).evaluate((one) => one.scrollIntoView({ block: 'center' }))
  // Waits until it stands still.
  await box(page, id).hover({ position: { x: 10, y: 20 } })
  const { x, y } = await placeOf(page, id)
  await page.mouse.down()
  await page.mouse.move(x + 10 + by.x / 2, y + 20 + by.y / 2)
  await page.mouse.move(x + 10 + by.x, y + 20 + by.y)
  await page.mouse.up()
}

test('a week shows its appointments at their times, side by side where they overlap', async ({
  page,
  school,
}) => {
  await beSignedIn(page, 'admin')
  const first = await offtime(page, `${wednesday} 09:30`, 1, 90)
  const second = await offtime(page, `${wednesday} 10:00`, 2)
  const later = await offtime(page, `${nextWeek} 08:00`)
  await open(page, tuesday)
  const [one, other] = [await placeOf(page, first), await placeOf(page, second)]
  expect([one.minute, other.minute]).toEqual([9 * 60 + 30, 10 * 60])
  expect(other.x).toBeGreaterThanOrEqual(one.x + one.width)

  const loads = async () => (await school.requests('GET /calendar')).length
  // A channel that is joined later brings a second answer of its own.
  await page.waitForLoadState('networkidle')
  const before = await loads()
  if (!isPhone(page)) {
    await page.getByRole('button', { name: 'Donnerstag, 7. März 2030' }).click()
    await expect(column(page, thursday)).toBeVisible()
    expect(await loads()).toBe(before)
  }
  await school.fail({ path: '/calendar', status: 503 })
  await button(page, 'calendar.next').click()
  await button(page, 'btn.try_again').click()
  await expect(box(page, later)).toBeVisible()
  expect(await loads()).toBe(before + 2)
})

test.describe('on a phone', () => {
  test.skip(({ isMobile }) => !isMobile, 'Needs a finger')

  test('after three swipes the last week shows, whatever answer comes last', async ({ page, school }) => {
    await beSignedIn(page, 'admin')
    const last = await offtime(page, '2030-03-26 08:00')
    await open(page, tuesday)
    await school.forgetRequests()
    await school.fail({ path: '/calendar', mode: 'late', delay: 1200 })
    for (let swipe = 0; swipe < 3; swipe++)
      await page.locator('.calendar-grid').evaluate((grid) => {
        const touch = (type: string, clientX: number) => {
          const changedTouches = [new Touch({ identifier: 1, target: grid, clientX, clientY: 300 })]
          grid.dispatchEvent(new TouchEvent(type, { changedTouches, bubbles: true }))
        }
        touch('touchstart', 300)
        touch('touchmove', 100)
        touch('touchend', 100)
      })
    await expect
      .poll(async () => (await school.requests('GET /calendar')).map(({ status }) => status))
      .toEqual([200, 200, 200])
    await expect(box(page, last)).toBeVisible()
    await expect(column(page, '2030-03-26')).toBeVisible()
  })

  test('a day is listed below its month, and its free times are offered to a new appointment', async ({
    page,
  }) => {
    await beSignedIn(page, 'teacher')
    await offtime(page, `${tuesday} 08:00`)
    await open(page, tuesday)
    await button(page, 'calendar.view').click()
    await expect(page.getByRole('heading', { name: de('label.other_appointments') })).toBeVisible()
    await expect(page.locator('.appointment-mobile')).toContainText('08:00 - 09:00')

    await button(page, 'btn.add').click()
    await page.getByRole('dialog').getByRole('button', { name: 'Dienstag, 5. März' }).click()
    const steps = page.getByRole('dialog').getByRole('group').getByRole('button')
    await expect(steps).toHaveText(['00:00 - 08:00', '09:00 - 23:59'])
    await steps.last().click()
    await expect(steps.filter({ hasText: /simulator/i })).toHaveCount(0)
    await expect(steps.first()).toBeVisible()
  })
})

test.describe('with a mouse', () => {
  onDesktop()

  test('instructors get columns of their own, as many as fit the layout', async ({ page, school }) => {
    await school.start({ size: 'large' })
    await beSignedIn(page, 'admin')
    await open(page, tuesday, [1, 2, 3, 4, 5])
    await page.getByLabel(de('label.separate_view')).click()
    const names = await page.getByRole('checkbox', { checked: true }).allTextContents()
    await expect(page.locator('.heads .head').first().locator('.plates > span')).toHaveText(names.slice(0, 5))

    const sixth = page
      .getByRole('group', { name: de('filters.teachers') })
      .getByRole('checkbox')
      .nth(5)
    await expect(sixth).toBeDisabled()
    await button(page, 'calendar.day').click()
    await sixth.click()
    await expect(sixth).toBeChecked()
    await expect(page.locator('.plates > span')).toHaveCount(6)
  })

  test('the head of a day opens its vehicles, and the calendar is read anew when they close', async ({
    page,
    school,
  }) => {
    await beSignedIn(page, 'admin')
    await open(page, tuesday)
    const head = page.locator('.heads .head', { hasText: 'Di' })
    await head.hover()
    await head.getByRole('button').click()
    const dialog = page.getByRole('dialog', { name: de('route.vehiclesCalendar') })
    await expect(dialog.getByRole('heading', { name: 'Dienstag, 5. März 2030' })).toBeVisible()
    await page.waitForLoadState('networkidle')
    await school.forgetRequests()
    await button(page, 'close').click()
    await expect(dialog).toBeHidden()
    await expect.poll(async () => (await school.requests('GET /calendar')).length).toBeGreaterThan(0)
  })

  test('public holidays are those of the region', async ({ page, school }) => {
    await school.change({ school: { regions: '' } })
    await beSignedIn(page, 'admin')
    const isHoliday = async (day: string, name: string) => {
      await open(page, day)
      const number = page.locator('.head', { hasText: day.slice(8) }).first()
      await number.hover()
      if (!(await column(page, day).getAttribute('class'))?.includes('holiday')) return false
      await expect(page.getByRole('tooltip', { name })).toBeVisible()
      return true
    }
    expect(await isHoliday('2029-10-03', 'Tag der Deutschen Einheit')).toBe(true)
    expect(await isHoliday('2031-01-06', 'Heilige Drei Könige')).toBe(false)
    await school.change({ school: { regions: 'BY' } })
    expect(await isHoliday('2029-10-03', 'Tag der Deutschen Einheit')).toBe(true)
    expect(await isHoliday('2031-01-06', 'Heilige Drei Könige')).toBe(true)
  })

  test('a dragged appointment stands at once, for others too, and returns when it is refused @slow-news', async ({
    page,
    school,
    join,
  }) => {
    await beSignedIn(page, 'admin')
    const id = await offtime(page, `${wednesday} 10:10`)
    await open(page, tuesday)
    const colleague = await join('admin')
    await open(colleague, tuesday)
    await expect(box(colleague, id)).toBeVisible()
    // Nobody looks at this window: it gets no frames.
    await colleague.evaluate(() => (window.requestAnimationFrame = () => 0))

    // A hand that trembles still clicks.
    await drag(page, id, { x: 2, y: 3 })
    await action(page, 'close').first().click()
    await expect(page.getByRole('dialog')).toHaveCount(0)
    expect(await school.requests(`PUT /appointments/${id}/drag-n-drop`)).toEqual([])

    const { width } = (await column(page, wednesday).boundingBox())!
    await drag(page, id, { x: width, y: 60 })
    await expect(column(page, thursday).locator(box(page, id))).toContainText('10:45')
    await expect(column(colleague, thursday).locator(box(colleague, id))).toContainText('10:45')

    await school.fail({ path: `/appointments/${id}/drag-n-drop`, status: 422, body: { message: 'Belegt.' } })
    await drag(page, id, { x: -width, y: 0 })
    await expect(page.getByText('Belegt.')).toBeVisible()
    await expect(column(page, thursday).locator(box(page, id))).toContainText('10:45')
  })

  test('appointments can be dragged again while they are saved, and keep their last place', async ({
    page,
  }) => {
    await beSignedIn(page, 'admin')
    const one = await offtime(page, `${wednesday} 10:00`)
    const other = await offtime(page, `${thursday} 10:00`, 2)
    await open(page, tuesday)
    const answerAll = await holdAnswers(page, '**/drag-n-drop')
    const down = { x: 0, y: 60 }
    for (const id of [one, other, one, one]) await drag(page, id, down)
    // What is read meanwhile knows only the first of them.
    const read = page.waitForResponse('**/calendar?*')
    await button(page, 'btn.refresh').click()
    await (await read).finished()
    await page.waitForTimeout(100)
    await expect(page.locator('.saving')).not.toHaveCount(0)
    expect(await placeOf(page, one)).toMatchObject({ minute: 11.5 * 60 })
    const free = (await column(page, tuesday).boundingBox())!
    await page.mouse.click(free.x + 20, 500)
    await expect(page.locator('.v-menu').getByRole('listitem')).toHaveCount(7)
    answerAll()
    await expect(page.locator('.saving')).toHaveCount(0)
    expect([await placeOf(page, one), await placeOf(page, other)]).toMatchObject([
      { minute: 11.5 * 60 },
      { minute: 10.5 * 60 },
    ])
    await button(page, 'btn.refresh').click()
    await expect(box(page, one)).toContainText('11:30')
    await expect(box(page, other)).toContainText('10:30')
  })

  test('a lesson given to another instructor leaves the calendar of the first', async ({ page, join }) => {
    await signIn(page, 'admin')
    const id = await offtime(page, `${wednesday} 10:00`)
    const teacher = await join('teacher')
    await open(teacher, tuesday)
    await expect(box(teacher, id)).toBeVisible()
    await open(page, tuesday)
    await openStored(page, id)
    await choose(page, 'form.teacher', /^(?!.*Felix Fischer)/)
    await action(page, 'btn.update').click()
    await answer(page, 'btn.update')
    await expect(box(teacher, id)).toHaveCount(0)
    await expect(box(page, id)).toBeVisible()
  })

  test('a balance goes on changing on other pages after the calendar was left', async ({ page, school }) => {
    await signIn(page, 'admin', '/students/5')
    await page
      .locator('.v-navigation-drawer')
      .getByRole('link', { name: de('route.calendar') })
      .click()
    await expect(page.locator('.calendar-grid')).toBeVisible()
    await page.goBack()
    await expect(page.getByText(de('label.balance'), { exact: true }).first()).toBeVisible()
    await school.change({ users: { student5: { balance: 1234.56 } } })
    await expect(page.getByText('1.234,56').first()).toBeVisible()
  })

  test('a drawn time can become any type of appointment, and goes when it becomes none', async ({ page }) => {
    await beSignedIn(page, 'admin')
    await open(page, tuesday)
    const day = (await column(page, wednesday).boundingBox())!
    const at = (minute: number) => [day.x + 20, day.y + minute * 2] as const
    const from = Math.ceil((250 - day.y) / 120) * 60
    async function draw() {
      await page.mouse.move(...at(from + 7))
      await page.mouse.down()
      await page.mouse.move(...at(from + 50))
      await page.mouse.up()
    }
    await draw()
    const hour = (minute: number) => `${String(Math.floor(minute / 60)).padStart(2, '0')}:00`
    await expect(column(page, wednesday)).toContainText(`${hour(from)} - ${hour(from + 60)}`)
    await expect(page.locator('.v-menu').getByRole('listitem')).toHaveCount(7)
    for (const end of [
      () => page.locator('.v-menu').getByText(de('close')).click(),
      () => page.keyboard.press('Escape'),
      // Otherwise the choice would book a day that is out of sight.
      () => button(page, 'calendar.next').click(),
    ]) {
      await end()
      await expect(page.locator('.v-menu')).toHaveCount(0)
      await expect(page.locator('.appointment')).toHaveCount(0)
      await draw()
      await expect(page.locator('.v-menu').getByRole('listitem')).not.toHaveCount(0)
    }
  })

  test('several appointments are deleted at once, for others too, but no theory that was taught', async ({
    page,
    school,
    join,
  }) => {
    await signIn(page, 'admin')
    const past = '2020-03-04'
    const [first, second] = [await offtime(page, `${past} 08:00`), await offtime(page, `${past} 10:00`)]
    const third = await offtime(page, `${past} 09:00`)
    const office = as(page.request, 'admin')
    const theory = { start: `${past} 12:00:00`, duration: 90, teacherId: 1, lessonTypeId: 11 }
    const { id: taught } = await office('POST', '/appointments/theories', theory)
    await open(page, past)
    const colleague = await join('admin')
    await open(colleague, past)
    await expect(box(colleague, first)).toBeVisible()
    await button(page, 'btn.delete').click()
    await expect(box(page, taught)).toHaveCSS('pointer-events', 'none')
    for (const id of [first, third, second]) {
      await box(page, id).click()
      await expect(box(page, id)).toHaveAttribute('aria-pressed', 'true')
    }
    // What somebody else has deleted needs no deleting any more.
    await office('DELETE', `/appointments/offtimes/${third}`)
    await expect(page.locator('.multi-delete')).toHaveText('2')
    await page.locator('.multi-delete').getByRole('button').click()
    await answer(page, 'btn.delete')
    for (const calendar of [page, colleague]) {
      await expect(box(calendar, first)).toHaveCount(0)
      await expect(box(calendar, second)).toHaveCount(0)
      await expect(box(calendar, taught)).toBeVisible()
    }
    expect((await school.request('DELETE /appointments')).body).toEqual({ appointmentsIds: [first, second] })
  })

  test('a week is copied under its own number and year, and a refusal is told', async ({ page, school }) => {
    await page.clock.setFixedTime('2024-12-30T10:00:00+01:00')
    await beSignedIn(page, 'teacher')
    await open(page, '2024-12-30')
    await button(page, 'form.copy').click()
    const dialog = page.getByRole('dialog')
    await dialog.getByRole('button', { name: de('form.copy') }).click()
    await expect(page.getByText('In dieser Woche gibt es nichts zu kopieren.')).toBeVisible()
    await expect(dialog).toBeVisible()
    expect((await school.request('POST /appointments/week-copy')).body).toMatchObject({
      nrOfWeek: 1,
      year: 2025,
      copyForNrOfWeeks: 2,
    })
  })
})

test('a link shows the day of its appointment; what is no id is never looked up', async ({
  page,
  school,
}) => {
  await beSignedIn(page, 'teacher')
  const id = await offtime(page, `${wednesday} 10:00`)
  await open(page, '2030-05-14')
  await openStored(page, id)
  await expect(page.getByRole('dialog').first()).toContainText(de('event_type.OFFTIME'))
  if (isPhone(page)) {
    await action(page, 'close').first().click()
    await button(page, 'calendar.view').click()
  }
  await expect(column(page, wednesday).locator(box(page, id))).toBeVisible()
  await school.forgetRequests()
  await page.goto('/calendar?event_id=../students/5')
  await expect(page).toHaveURL('/calendar')
  expect((await school.requests()).filter(({ path }) => /^\/calendar\/|students\/5/.test(path))).toEqual([])
})

test('instructors see their own day, and when it is too long', async ({ page, school }) => {
  await school.change({ school: { teacherDrivingWorkTimePerDay: 60 } })
  await signIn(page, 'teacher')
  const own = await offtime(page, `${wednesday} 10:00`)
  await book(page.request, { start: `${wednesday} 12:00:00`, duration: 45 })
  await open(page, wednesday)
  await expect(box(page, own)).toBeVisible()
  await expect(page.getByText(de('calendar.teachers_filter'))).toHaveCount(0)
  const minutes = page.locator('.heads .head').nth(2).locator('.working-hours span').first()
  await expect(minutes).toHaveText('45')
  await expect(minutes).not.toHaveClass(/over/)
  await book(page.request, { start: `${wednesday} 13:00:00`, duration: 45 })
  await expect(minutes).toHaveText('90')
  await expect(minutes).toHaveClass(/over/)
})

test('a student who registers while the calendar is open has a name there, and can be booked @slow-reads', async ({
  page,
}) => {
  await beSignedIn(page, 'admin')
  await open(page, tuesday)
  const colleague = as(page.request, 'admin2')
  const { id } = await colleague('POST', '/students', {
    ...{ firstName: 'Zora', lastName: 'Neumann', email: 'zora@example.com', birthDate: '2000-01-01' },
    ...{ password: 'fahrschule', active: true, educationStatus: 'learning', teachersIds: [1] },
    ...{ licensesIds: [1], licensesRequirements: [{ licenseId: 1, licenseRequirementId: 1 }] },
  })
  await book(page.request, { studentsIds: [id] })
  await page.getByText('Zora Neumann').first().click()
  await expect(dialog(page)).toContainText('Zora Neumann')
  await expect(field(page, 'label.lesson_type')).toBeEnabled()
})
