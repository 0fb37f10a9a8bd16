import type { Page } from '@playwright/test'
import { fillIn } from './studentForm'
import {
  act,
  answer,
  button,
  de,
  expect,
  field,
  isPhone,
  item,
  loseAnswers,
  save,
  signIn,
  tab,
  test,
} from './support'

async function openList(page: Page, user = 'admin') {
  // On large screens, administrators have chosen it.
  await page.addInitScript(() => localStorage.setItem('legacyStudentDirectoryPreferred', 'true'))
  await signIn(page, user)
  const links = page.getByRole('link', { name: de('route.students'), exact: true })
  // On phones the first one is in the closed drawer.
  await (isPhone(page) ? links.last() : links.first()).click()
  await expect(page.locator('.item').first()).toBeVisible()
}

async function edit(page: Page, name: string) {
  await act(page, name, 'label.edit')
  await expect(tab(page, 'label.personal_info')).toBeVisible()
}

test('an administrator adds a student, is told what is missing and where, and sees the profile', async ({
  page,
  school,
}) => {
  await openList(page)
  await button(page, 'btn.new_student').click()
  await field(page, 'form.email').fill('nora.neu@example.com')
  await save(page)
  for (const [key, count] of [
    ['label.personal_info', '3'],
    ['label.education', '1'],
    ['label.school', '1'],
  ] as const)
    await expect(tab(page, key)).toContainText(count)

  await button(page, 'btn.lookup_address').click()
  await page.getByPlaceholder(de('form.address_lookup_placeholder')).fill('Leopoldstr 5')
  await page.keyboard.press('Enter')
  await page.getByRole('radio', { name: 'Leopoldstraße 5' }).click()
  await page
    .getByRole('dialog', { name: de('label.find_an_address') })
    .getByRole('button', { name: de('btn.close') })
    .last()
    .click()
  await fillIn(page)
  // The new student is found, and not made a second time.
  await loseAnswers(page, '**/api/v1/students')
  await save(page)
  await page.waitForURL(/\/students\/\d+/)
  await expect(page.getByRole('main').getByText('Nora Neu').first()).toBeVisible()
  const [, created] = await school.requests('POST /students')
  expect(created!.body).toMatchObject({ firstName: 'Nora', priceCategoryId: '2', licensesIds: ['1'] })
  expect(created!.body).toMatchObject({ street: 'Leopoldstraße', houseNr: '5', city: 'München' })
})

test('what an edit does not touch stays as it was', async ({ page, school }) => {
  await school.change({ users: { student: { maxLessonsAmountPerWeek: 3 } } })
  await openList(page)
  await edit(page, 'Mila Meyer')
  await field(page, 'form.phone_mobile').fill('0171 2345678')
  await save(page)
  await expect(page.getByRole('dialog')).toBeHidden()

  await edit(page, 'Paul Wolf')
  await expect(field(page, 'form.first_name')).toHaveValue('Paul')
  await button(page, 'btn.close').last().click()
  await edit(page, 'Mila Meyer')
  await expect(field(page, 'form.phone_mobile')).toHaveValue('0171 2345678')
  await tab(page, 'label.education').click()
  await expect(page.getByLabel(de('form.max_practices_per_week'))).toHaveValue('3')
})

test('a licence stays as long as lessons are booked for it', async ({ page }) => {
  await openList(page)
  await edit(page, 'Jonas Becker')
  await tab(page, 'label.education').click()
  const licenses = page.getByRole('listitem').filter({ has: page.getByLabel(de('label.templates')) })
  const remove = (name: string) =>
    page.getByRole('button', { name: `${de('btn.delete')}: ${name}`, exact: true }).click()
  await remove('B')
  await expect(licenses.filter({ hasText: 'B' }).getByRole('alert')).toHaveText(/: \d+ Termine/)
  await remove('A')
  await expect(licenses).toHaveCount(1)
  await save(page)
  await expect(page.getByRole('dialog')).toBeHidden()
  await page.reload()
  await expect(item(page, 'Jonas Becker').getByRole('link', { name: 'B', exact: true })).toBeVisible()
  await expect(item(page, 'Jonas Becker').getByRole('link', { name: 'A', exact: true })).toBeHidden()
})

test('the e-mail address of a deleted student is taken over after a yes alone', async ({ page, school }) => {
  await school.change({ users: { student3: { deletedAt: '2026-01-01 10:00:00' } } })
  await openList(page)
  await edit(page, 'Mila Meyer')
  await field(page, 'form.email').fill('paul.wolf3@example.com')
  await save(page)
  await answer(page, 'btn.cancel')
  await expect(field(page, 'form.email')).toHaveValue('paul.wolf3@example.com')
  expect(await school.requests('PUT /students/1')).toHaveLength(1)

  await save(page)
  await answer(page, 'btn.release')
  await expect(page.getByRole('dialog')).toBeHidden()
  const [, , last] = await school.requests('PUT /students/1')
  expect(last).toMatchObject({ status: 200, body: { releaseUsedEmail: 'true' } })
})

test('filters, order and page outlast a reload; new filters begin at the first page', async ({
  page,
  school,
}) => {
  await school.start({ size: 'large' })
  await openList(page)
  await button(page, 'label.filters').click()
  const teachers = page.getByRole('combobox', { name: de('filters.teachers'), exact: true })
  await teachers.click()
  for (const position of [0, 1]) await page.getByRole('option').nth(position).click()
  await teachers.press('Escape')
  await button(page, 'btn.ok').click()
  await button(page, 'label.sort_by_name').click()
  await expect(page).toHaveURL(/teachers\(\d+,\d+\).*sort_type=name_desc/)
  await page.goto(`${page.url()}&page=3`)
  const first = page.locator('.item').first()
  await expect(page.getByText(/^101/)).toBeVisible()
  const [name] = (await first.innerText()).split('\n')
  await page.reload()
  await expect(first).toContainText(name!)
  await page.getByRole('button', { name: `${de('label.filters')} 1`, exact: true }).click()
  await page.getByText(de('filters.no_balance'), { exact: true }).click()
  await button(page, 'btn.ok').click()
  await expect(page).not.toHaveURL(/page=/)
  await expect(page.getByText(/^1 ?-/)).toBeVisible()
})

test('an administrator archives several students at once; instructors have no such thing', async ({
  page,
  school,
}) => {
  await openList(page)
  const names = ['Karl Bauer', 'Jonas Becker', 'Liam Braun', 'Emma Hoffmann']
  for (const name of names) {
    await item(page, name).hover()
    await item(page, name).getByRole('checkbox').first().check()
  }
  await button(page, 'btn.delete').click()
  await expect(page.getByRole('dialog')).toContainText('Liam Braun')
  // While one reads the names, the list may be read anew, and then nobody in it is chosen.
  await school.forgetRequests()
  await school.cutConnections(0)
  await expect.poll(() => school.requests('GET /students')).not.toEqual([])
  await page
    .getByRole('dialog')
    .getByRole('button', { name: de('btn.delete') })
    .click()
  await expect(page.getByRole('dialog')).toBeHidden()
  for (const name of names) await expect(item(page, name)).toBeHidden()
  await expect(item(page, 'Paul Wolf')).toBeVisible()
})

test('an instructor finds a student, and neither chooses nor archives any', async ({ page }) => {
  await openList(page, 'teacher')
  await page.getByRole('textbox', { name: de('search') }).fill('wolf')
  await expect(page.locator('.item')).toHaveCount(1)
  await expect(page.getByRole('checkbox')).toHaveCount(0)
  await item(page, 'Paul Wolf')
    .getByRole('button', { name: de('label.actions') })
    .click()
  await expect(page.getByRole('menuitem', { name: de('label.edit') })).toBeVisible()
  await expect(page.getByRole('menuitem', { name: de('btn.archive') })).toBeHidden()
})
