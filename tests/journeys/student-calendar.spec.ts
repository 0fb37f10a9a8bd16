import type { Locator, Page } from '@playwright/test'
import { accept, as, book, openStored, showDay, tuesday } from './appointmentDialog'
import {
  action,
  answer,
  beSignedIn,
  button,
  de,
  dialog,
  expect,
  field,
  isPhone,
  signIn,
  test,
} from './support'

/** A card below one of the headings of a day. */
const card = (page: Page, group: string, text: string): Locator =>
  page
    .locator('section')
    .filter({ has: page.getByRole('heading', { name: de(`label.${group}`) }) })
    .locator('.appointment-mobile', { hasText: text })

const closed = (page: Page) => expect(page.getByRole('dialog')).toHaveCount(0)

const slot = { start: `${tuesday} 10:00:00`, duration: 90, teacherId: 2, allowedLicenses: [1] }

test.describe('on a phone', () => {
  test.skip(({ isMobile }) => !isMobile, 'Students have their phones')
  // Slots are offered however far ahead they are.
  test.beforeEach(({ school }) => school.change({ users: { teacher2: { bookingLimitMax: 0 } } }))

  test('a student asks for a lesson in a few taps, and staff see it at once', async ({
    page,
    school,
    join,
  }) => {
    await school.change({ users: { teacher2: { studentCanCreatePractice: false } } })
    const admin = await join('admin')
    await showDay(admin)
    await beSignedIn(page, 'student')
    await showDay(page)
    await button(page, 'btn.add').click()
    await dialog(page).getByRole('button', { name: 'Dienstag, 5. März' }).click()
    await dialog(page).getByText('00:00 - 23:59').click()
    await expect(field(page, 'form.teacher')).toHaveValue('Aylin Schulz')
    await expect(field(page, 'form.duration')).toHaveValue('90')
    await expect(field(page, 'form.lesson_type')).toHaveCount(0)
    await action(page, 'btn.create').click()
    await closed(page)
    await expect(card(page, 'requested_appointments', 'Aylin Schulz')).toBeVisible()
    await expect(card(admin, 'requested_appointments', 'Mila Meyer')).toBeVisible()
  })

  test('a slot can be asked for, given back and asked for again; others see it go and come @plain', async ({
    page,
    school,
    join,
  }) => {
    await as(page.request, 'admin')('POST', '/appointments/placeholders', slot)
    const other = await join('student6')
    await showDay(other)
    await beSignedIn(page, 'student')
    await showDay(page)
    const offered = card(other, 'other_appointments', '10:00')
    await expect(offered).toBeVisible()

    await card(page, 'other_appointments', '10:00').click()
    await action(page, 'btn.book_placeholder').click()
    await closed(page)
    await expect(offered).toHaveCount(0)
    await card(page, 'requested_appointments', '10:00').click()
    await action(page, 'btn.abandon_placeholder').click()
    await answer(page, 'btn.abandon_placeholder')
    await expect(offered).toBeVisible()
    await action(page, 'btn.book_placeholder').click()
    await closed(page)
    await expect(offered).toHaveCount(0)
    const asked = (await school.requests()).filter(({ path }) => path.endsWith('/request'))
    expect(asked.map(({ body }) => body)).toEqual(
      [1, 2].map(() => ({ studentsIds: [1], licenseId: 1, lessonTypeId: 1, meetingPlace: null })),
    )
  })

  test('the last seat of a theory lesson is for one student at a time', async ({ page, join }) => {
    await as(page.request, 'admin')('POST', '/appointments/theories', {
      ...slot,
      lessonTypeId: 11,
      theoryTopicId: 'topic-2',
      roomSize: 1,
    })
    const other = await join('student6')
    await showDay(other)
    await beSignedIn(page, 'student')
    await showDay(page)
    const free = (student: Page) => card(student, 'other_appointments', 'Risikofaktor Mensch')
    await expect(free(other)).toBeVisible()
    await free(page).click()
    await action(page, 'btn.attend_theory_lesson').click()
    await expect(free(other)).toHaveCount(0)
    await card(page, 'my_appointments', 'Risikofaktor Mensch').click()
    await action(page, 'btn.abandon_theory_lesson').click()
    await answer(page, 'btn.abandon_theory_lesson')
    await free(other).click()
    await action(other, 'btn.attend_theory_lesson').click()
    await expect(card(other, 'my_appointments', 'Risikofaktor Mensch')).toBeVisible()
    await expect(free(page)).toHaveCount(0)
  })

  test("another student's lesson is taken time and nothing else", async ({ page }) => {
    const { id } = await book(page.request, { teacherId: 2, studentsIds: [6] })
    await beSignedIn(page, 'student')
    await showDay(page)
    await button(page, 'calendar.view').click()
    const box = page.locator(`[data-appointment="${id}"]`)
    await expect(box).toContainText(de('label.blocked_time'))
    await box.click()
    await closed(page)
    await page.goto(`/calendar?event_id=${id}`)
    await expect(page).toHaveURL('/calendar')
    await closed(page)
  })

  test('parents read along, for each of their children', async ({ page }) => {
    const ofMila = await book(page.request, { teacherId: 2, studentsIds: [1] })
    await book(page.request, { start: `${tuesday} 14:00:00`, teacherId: 3, studentsIds: [2] })
    await signIn(page, 'parent')
    const { code } = await as(page.request, 'parent')('GET', '/account-linking-code')
    await as(page.request, 'student')('POST', '/eltern', { code, grantedPermission: true })

    await page.getByText('Anna Schäfer').click()
    await expect(page).toHaveURL('/dashboard')
    await showDay(page)
    await expect(button(page, 'btn.add')).toHaveCount(0)
    await card(page, 'my_appointments', '14:00').click()
    await expect(
      dialog(page).locator('input:enabled:not([type=hidden], [readonly]), textarea:enabled:not([readonly])'),
    ).toHaveCount(0)
    const actions = dialog(page).locator('.v-card-actions').getByRole('button')
    await expect(actions).toHaveCount(1)
    await actions.click()
    await button(page, 'calendar.view').click()
    await page.locator(`[data-day="${tuesday}"]`).click({ position: { x: 40, y: 300 } })
    await closed(page)

    await page.getByRole('button', { name: 'Sabine Fischer' }).click()
    await page.getByText('Mila Meyer').click()
    await page.getByText(de('label.switch_to')).locator('visible=true').click()
    await expect(card(page, 'my_appointments', '10:00')).toBeVisible()
    await expect(card(page, 'my_appointments', '14:00')).toHaveCount(0)
    await openStored(page, ofMila.id)
  })

  test('a lesson can be deleted until two days before, to the minute', async ({ page }) => {
    const own = { duration: 45, teacherId: 2, studentsIds: [1] }
    const early = await book(page.request, { ...own, start: `${tuesday} 10:01:00` })
    const late = await book(page.request, { ...own, start: `${tuesday} 09:00:00` })
    await page.clock.setFixedTime('2030-03-03T10:00:00+01:00')
    accept(page)
    await beSignedIn(page, 'student')
    await openStored(page, late.id)
    await expect(action(page, 'btn.delete')).toHaveCount(0)
    await openStored(page, early.id)
    await action(page, 'btn.delete').click()
    await closed(page)
    await expect(page.locator('.appointment-mobile')).toHaveCount(1)
  })
})

test('a student draws a lesson, but not on a Sunday', async ({ page }) => {
  test.skip(isPhone(page), 'Needs a mouse')
  await beSignedIn(page, 'student')
  await showDay(page)
  const draw = async (day: string) => {
    const { x, y } = (await page.locator(`[data-day="${day}"]`).boundingBox())!
    const top = Math.max(y, 200) + 60
    await page.mouse.move(x + 20, top)
    await page.mouse.down()
    await page.mouse.move(x + 20, top + 90)
    await expect(page.locator('.shadow-event')).toHaveCount(day === tuesday ? 1 : 0)
    await page.mouse.up()
  }
  await draw('2030-03-10')
  await closed(page)
  await draw(tuesday)
  await expect(action(page, 'btn.create')).toBeVisible()
  await expect(field(page, 'form.teacher')).toBeVisible()
})
