/*
 * Drives the instructor, exam statistics and administrator pages in a browser, from sign-in to
 * what the user finally sees. The tests lean on known people: instructor 1 is Felix Fischer and
 * instructor 2 is Aylin Schulz, so names in lists and ids in addresses have to stay in step.
 * Refusals and slow answers are planted through `school` just before the click that should meet
 * them. Downloads are awaited from before the click. `offeredTeachers` leaves the current page for
 * the calendar, so the tests call it once they are done with the list.
 */
import type { Page } from '@playwright/test'
import {
  act,
  answer,
  button,
  choose,
  de,
  expect,
  field,
  follow,
  isPhone,
  item,
  picture,
  question,
  save,
  signIn,
  tab,
  test,
} from './support'

/** The instructors that the calendar offers; on phones they stand in a drawer. */
async function offeredTeachers(page: Page) {
  await page.goto('/calendar')
  // The drawer has to be open before the locator is used, or its names would count as hidden on
  // phones.
  if (isPhone(page)) await button(page, 'label.filters').first().click()
  return page.locator('.calendar-filters')
}

test('a new instructor takes over the address of a deleted one, and the calendar offers them', async ({
  page,
  school,
}) => {
  await signIn(page, 'admin', '/teachers')
  // Read before the deletion, because the row that shows the address is gone afterwards.
  const email = (await item(page, 'Clara Schwarz').getByText('@').textContent())!
  await act(page, 'Clara Schwarz', 'label.delete')
  await answer(page, 'btn.delete')
  await expect(item(page, 'Clara Schwarz')).toBeHidden()

  // The form's data fails to load at first. Nothing is mended here, so the retry itself must
  // succeed for the fields below to appear.
  await school.fail({ path: '/teachers/formData', status: 503 })
  await button(page, 'btn.new_teacher').click()
  await button(page, 'btn.try_again').click()
  // Tabs that don't fit scroll by themselves, and not the form with them.
  const form = page.getByRole('dialog').locator('form > :first-child')
  // The difference is the sideways overflow in pixels: content of 640 in a box of 600 would give
  // 40, and a form that fits gives 0.
  expect(await form.evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth)).toBe(0)
  await page.locator('input[type=file]').setInputFiles(picture)
  await field(page, 'form.email').fill(email)
  await field(page, 'form.password').fill('fahrschule')
  await field(page, 'form.last_name').fill('Neu')
  // First name and licence are still missing, one on each tab, so this save must be refused and
  // both tabs must count 1.
  await save(page)
  await expect(tab(page, 'label.personal_info')).toContainText('1')
  await expect(tab(page, 'label.school')).toContainText('1')

  await field(page, 'form.first_name').fill('Nora')
  await tab(page, 'label.school').click()
  await choose(page, 'form.licence', 'B', 'BE')
  // Now the form is complete, but its address is that of the deleted instructor. The save
  // therefore asks first, and goes through once the release is confirmed.
  await save(page)
  await answer(page, 'btn.release')
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(item(page, 'Nora Neu')).toContainText('BE')

  // After a reload nothing is left of the form's own state, so address and picture must come from
  // what was stored.
  await page.reload()
  await act(page, 'Nora Neu', 'label.edit')
  await expect(field(page, 'form.email')).toHaveValue(email)
  await expect(page.getByRole('dialog').getByAltText('Nora Neu')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect((await offeredTeachers(page)).getByText('Nora Neu')).toBeVisible()
})

test('a search in the list hides nobody in the calendar; who is switched off is gone there and shut out', async ({
  page,
  school,
  join,
}) => {
  // A second session, opened while the account is still active, to see later what happens to
  // somebody already signed in.
  const teacher = await join('teacher')
  await signIn(page, 'admin', '/teachers')
  const active = item(page, 'Felix Fischer').getByRole('checkbox')

  const body = { message: 'Hat heute noch Fahrstunden.' }
  // The refused switch must show the school's message and leave the box checked; only after `mend`
  // does the same click count.
  await school.fail({ method: 'PUT', path: '/teachers/1/make-active', status: 422, body })
  await active.click()
  await expect(page.getByText(body.message)).toBeVisible()
  await expect(active).toBeChecked()
  await school.mend()
  await active.click()
  await expect(active).not.toBeChecked()
  // Switching off also moves the row to the end of the list.
  await expect(page.locator('.item').last()).toContainText('Felix Fischer')

  // The search leaves one row here. Noah Hartmann, who doesn't match it, must still be offered by
  // the calendar.
  await page.getByRole('textbox', { name: de('search') }).fill('aylin')
  await expect(page.locator('.item')).toHaveCount(1)
  const offered = await offeredTeachers(page)
  await expect(offered.getByText('Noah Hartmann')).toBeVisible()
  await offered.getByText('Noah Hartmann').click()
  await expect(offered.getByText('Felix Fischer')).toBeHidden()
  // Clicking a name changes the stored choice of instructors, which must no longer hold id 1. It
  // is polled because the storing may come after the click, and a missing entry is read as an
  // empty list.
  await expect
    .poll(() => page.evaluate(() => JSON.parse(localStorage.getItem('activeTeachers') ?? '[]') as number[]))
    .not.toContain(1)

  await teacher.reload()
  await expect(teacher).toHaveURL(/inactive/)
})

test('the month of an instructor: too long a day is red, a week and chosen days become reports', async ({
  page,
  school,
}) => {
  await signIn(page, 'admin', '/teachers/2/work-time')
  await page.locator('.months').getByRole('button').first().click()
  await expect(page.locator('td .text-error').first()).toBeVisible()
  const download = page.waitForEvent('download')
  await page.locator('td.sum').getByRole('button').first().click()
  // Both bracketed parts take ten digits or dots, the length of a day written as DD.MM.YYYY: the
  // first and the last day of the report.
  expect((await download).suggestedFilename()).toMatch(
    /^Tagesübersicht Aylin Schulz [\d.]{10} [\d.]{10}\.pdf$/,
  )

  if (isPhone(page)) await page.getByRole('button', { name: de('label.actions') }).click()
  await page.getByRole('button', { name: de('label.daily_work_report'), exact: true }).click()
  const dialog = page.getByRole('dialog', { name: de('label.daily_report_as_pdf') })
  const turn = (to: RegExp) => dialog.getByRole('button', { name: to }).first().click()
  await expect(dialog.getByRole('button', { name: /^Vorheriger/ }).first()).toBeEnabled()
  // Planted only once the pager can be used, so that it meets the turn back. Turning forward must
  // clear the error, and turning back again must load the month that failed.
  await school.fail({ path: '/teachers/2/worked-time', status: 503 })
  await turn(/^Vorheriger/)
  await expect(button(page, 'btn.try_again')).toBeVisible()
  await turn(/^Nächster/)
  await expect(button(page, 'btn.try_again')).toHaveCount(0)
  await turn(/^Vorheriger/)
  // Days of the neighbouring months are left out, as they would spoil the count. A month of 28
  // days has 4 Sundays and so 24 other days, which is enough for the 21st enabled one, `nth(20)`.
  const days = dialog.locator('.v-date-picker-month__day:not(.v-date-picker-month__day--adjacent) button')
  // Nobody works on Sundays.
  await expect(days.and(page.locator(':enabled')).nth(20)).toBeVisible()
  await expect(days.and(page.locator(':disabled')).first()).toBeVisible()
  await days.and(page.locator(':enabled')).nth(3).click()
  await school.fail({
    method: 'GET',
    path: '/teachers/2/daily-worktime-pdf',
    status: 422,
    body: { message: 'Zu viel' },
  })
  await button(page, 'form.generate').click()
  await expect(page.getByText('Zu viel')).toBeVisible()
  // The chosen day survives the refusal, so the second attempt needs no new choice. The dialog
  // closes only after the report has come.
  await expect(dialog.getByRole('button', { name: de('btn.remove') })).toHaveCount(1)
  await school.mend()
  const report = page.waitForEvent('download')
  await button(page, 'form.generate').click()
  await report
  await expect(dialog).toBeHidden()
})

test('deleting an instructor on their own page leads to the list, and Back out of it again', async ({
  page,
  school,
}) => {
  // This page becomes the history entry that the last Back must reach, and the two links add the
  // instructor's pages on top of it.
  await signIn(page, 'admin', '/addresses')
  await follow(page, '/teachers/2')
  await follow(page, '/teachers/2/work-time')
  if (isPhone(page)) await button(page, 'label.actions').click()
  // On phones the drawer is shut before the answer comes.
  const delay = isPhone(page) ? 7000 : 1000
  await school.fail({ method: 'DELETE', path: '/teachers/2', mode: 'late', delay })
  await button(page, 'btn.delete').click()
  await answer(page, 'btn.delete')
  await expect(question(page)).toHaveCount(0)
  // Beside the drawer of phones.
  if (isPhone(page)) await page.mouse.click(20, 400)
  await expect(page).toHaveURL('/teachers')
  await expect(item(page, 'Felix Fischer')).toBeVisible()
  // The first Back must not show a page of the deleted instructor: it stays at the list, and the
  // next one arrives at the addresses.
  await page.goBack()
  await expect(page).toHaveURL('/teachers')
  await page.goBack()
  await expect(page).toHaveURL('/addresses')
})

test('an instructor sees the own working time, and nothing else of the office', async ({ page }) => {
  await signIn(page, 'teacher', '/teachers/1/work-time')
  const download = page.waitForEvent('download')
  await page.locator('td.sum').getByRole('button').first().click()
  await download
  if (isPhone(page)) await page.getByRole('button', { name: de('label.actions') }).click()
  // The menu of phones is opened first, since a button in a closed menu would be hidden for
  // everybody.
  await expect(page.getByRole('button', { name: de('btn.delete') })).toBeHidden()
  await page.getByRole('button', { name: de('btn.edit') }).click()
  await field(page, 'form.last_name').fill('Neumann')
  await save(page)
  if (!isPhone(page))
    await expect(page.getByRole('banner').getByRole('button', { name: 'Felix Neumann' })).toBeVisible()
  for (const address of ['/teachers', '/teachers/2/work-time']) {
    await page.goto(address)
    await expect(page).toHaveURL(/dashboard/)
  }
})

test('exam statistics follow their order, their filters and the year', async ({ page, school }) => {
  await signIn(page, 'admin', '/exam-statistics')
  const names = page.getByRole('main').getByRole('heading', { level: 2 })
  await expect(names.first()).toHaveText('Aylin Schulz')
  // Takes the number after the colon: a text ending in ": 75 %" gives 75.
  const rates = async () =>
    (await page.getByText(`${de('label.pass_rate')}:`).allTextContents()).map((text) =>
      parseInt(text.split(':')[1]!),
    )

  await page.getByRole('button', { name: `${de('label.sorting')} 1` }).click()
  await page.getByRole('radio', { name: `${de('label.pass_rate')}: ${de('label.desc')}` }).click()
  await button(page, 'btn.ok').click()
  // No rate may exceed the one before it, and the first has none to compare with: 80, 75, 75
  // passes, 75, 80 doesn't. Polled until the sorted list has come.
  await expect
    .poll(async () => (await rates()).every((rate, index, all) => !index || rate <= all[index - 1]!))
    .toBe(true)
  await expect(page.getByRole('button', { name: `${de('label.sorting')} 1` })).toBeVisible()

  await page.getByRole('button', { name: `${de('label.filters')} 1` }).click()
  await choose(page, 'label.filter_by_licenses_groups', 'Motorrad')
  // From here the requests are counted: one for setting the filter and one for removing it by its
  // chip make the 2 below.
  await school.forgetRequests()
  await button(page, 'btn.ok').click()
  const chip = page.getByRole('main').locator('.v-chip').filter({ hasText: 'Motorrad' })
  await expect(page.getByRole('button', { name: `${de('label.filters')} 2` })).toBeEnabled()
  const filters = { licensesGroups: ['motorrad'] }
  expect(await school.query('GET /exam-statistics')).toMatchObject({ filters })
  await chip.getByRole('button').click()
  await expect(page.getByRole('button', { name: `${de('label.filters')} 1` })).toBeEnabled()
  expect(await school.requests('GET /exam-statistics')).toHaveLength(2)

  await page
    .getByRole('button', { name: de('btn.yearly_overview') })
    .first()
    .click()
  const dialog = page.getByRole('dialog')
  const total = dialog.locator('dd').nth(1)
  // Makes sure that the total was filled before, so that the 0 of the early year comes from the
  // choice of year.
  await expect(total).not.toHaveText('0')
  // Before the first exam that the school knows.
  await choose(page, 'form.year', String(new Date().getFullYear() - 6))
  await expect(total).toHaveText('0')
})

test('a new administrator stands first and can sign in; a refused deletion leaves the row', async ({
  page,
  join,
}) => {
  await signIn(page, 'admin', '/administrators')
  await button(page, 'btn.new_administrator').click()
  await field(page, 'form.email').fill('nora.neu@example.com')
  await field(page, 'form.password').fill('fahrschule')
  await field(page, 'form.first_name').fill('Nora')
  await field(page, 'form.last_name').fill('Neu')
  await save(page)
  await expect(page.locator('.item').first()).toContainText('Nora Neu')
  await join('nora.neu@example.com')

  // Karin Petersen is the administrator signed in here. No failure is planted, so the refusal is
  // the school's own rule.
  await act(page, 'Karin Petersen', 'label.delete')
  await answer(page, 'btn.delete')
  await expect(page.getByText('Das eigene Konto kann nicht gelöscht werden.')).toBeVisible()
  await expect(item(page, 'Karin Petersen')).toBeVisible()
})
