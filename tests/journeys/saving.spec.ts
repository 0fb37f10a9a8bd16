import {
  action,
  answer,
  button,
  de,
  expect,
  field,
  follow,
  isPhone,
  question,
  save,
  signIn,
  test,
} from './support'

test('a dialog is locked while it saves, and a page keeps what is typed meanwhile', async ({
  page,
  school,
}) => {
  test.skip(isPhone(page), 'Its menu is another page')
  await school.slowDown('answers')
  await signIn(page, 'admin', '/students/1/finances')
  await button(page, 'label.fill').click()
  const dialog = page.getByRole('dialog')
  const amount = dialog.getByLabel(de('form.amount'))
  await amount.fill('50')
  await dialog.getByRole('button', { name: de('label.fill') }).click()
  await amount.click({ force: true })
  await page.keyboard.type('0')
  await expect(amount).toHaveValue('50,00')
  await expect(dialog).toBeHidden()

  await page.goto('/settings/general')
  const seat = page.getByLabel(de('form.headquarters'))
  await page.getByLabel(de('form.name'), { exact: true }).fill('Fahrschule Südwind')
  await button(page, 'btn.save').click()
  // What is typed before the form is sent goes with it.
  await expect.poll(() => school.requests('PUT /school/settings')).toHaveLength(1)
  await seat.fill('Altona')
  await expect(page.getByText(de('messages.successfully_sent'))).toBeVisible()
  await expect(seat).toHaveValue('Altona')
  const elsewhere = page.locator('a[href="/settings/limits"]')
  await elsewhere.click()
  await answer(page, 'btn.cancel')

  // Nothing of it is lost any more: the way out only waits.
  await button(page, 'btn.save').click()
  await elsewhere.click()
  await expect(page).toHaveURL('/settings/limits')
  await expect(question(page)).toBeHidden()
  expect((await school.requests('PUT /school/settings')).map(({ status }) => status)).toEqual([200, 200])
})

test('whoever leaves while the service is silent is asked after a moment', async ({ page, school }) => {
  await signIn(page, 'admin', '/students/1/finances')
  if (isPhone(page)) await button(page, 'label.actions').click()
  await button(page, 'label.fill').click()
  await field(page, 'form.amount').fill('50')
  await school.fail({ path: '/students/1/update-manual-balance', mode: 'hang' })
  await action(page, 'label.fill').click()
  await page.keyboard.press('Escape')
  await answer(page, 'btn.leave')
  await expect(field(page, 'form.amount')).toBeHidden()

  await follow(page, '/settings/general')
  await page.getByLabel(de('form.name'), { exact: true }).fill('Fahrschule Südwind')
  await school.fail({ method: 'PUT', path: '/school/settings', mode: 'hang' })
  await save(page)
  const left = follow(page, '/addresses')
  await answer(page, 'btn.leave')
  await left
  await expect(page).toHaveURL('/addresses')
})

test('the question before leaving goes when all is saved meanwhile', async ({ page, school }) => {
  await signIn(page, 'admin', '/settings/general')
  await page.getByLabel(de('form.name'), { exact: true }).fill('Fahrschule Südwind')
  await school.fail({ method: 'PUT', path: '/school/settings', mode: 'late', delay: 8000 })
  await save(page)
  const left = follow(page, '/addresses')
  await expect(question(page)).toBeVisible()
  await left
  await expect(question(page)).toBeHidden()
  await expect(page).toHaveURL('/addresses')
})

test('Back moves the address only together with the page, also when it is pressed twice', async ({
  page,
  school,
}) => {
  await signIn(page, 'admin')
  await follow(page, '/addresses')
  await follow(page, '/settings/general')
  const name = page.getByLabel(de('form.name'), { exact: true })
  await name.fill('Fahrschule Südwind')
  await school.fail({ method: 'PUT', path: '/school/settings', mode: 'hang' })
  await save(page)
  for (let times = 0; times < 2; times++) {
    await page.goBack()
    await expect(page).toHaveURL('/settings/general')
  }
  await expect(question(page)).toBeVisible()
  await expect(name).toHaveValue('Fahrschule Südwind')
  await answer(page, 'btn.leave')
  await expect(page).toHaveURL('/addresses')
  await expect(page).toHaveTitle(new RegExp(de('route.addresses')))
})

test('a late answer leads nobody back who has gone to another page', async ({ page, school }) => {
  test.skip(isPhone(page), 'The actions are in a drawer')
  await school.slowDown('answers')
  await signIn(page, 'admin', '/teachers/2')
  await button(page, 'btn.delete').click()
  const answered = page.waitForResponse((response) => response.request().method() === 'DELETE')
  await answer(page, 'btn.delete')
  await follow(page, '/addresses')
  await answered
  await page.waitForTimeout(500)
  await expect(page).toHaveURL('/addresses')
})
