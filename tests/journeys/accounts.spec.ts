import { field, fillRegistration } from './registration'
import { button, choose, de, expect, fillSignIn, loseAnswers, signIn, test } from './support'

test("a learner registers through the school's link and passes the gates", async ({ page, school }) => {
  await page.goto('/registration?school=S100200')
  await expect(page.getByText('Fahrschule Nordlicht')).toBeVisible()
  await expect(field(page, 'form.school_id')).toBeDisabled()
  await expect(button(page, 'btn.search')).toHaveCount(0)
  await fillRegistration(page, '0170 1')

  // What the last step is refused for may stand in an earlier one.
  const refusal = { step: 'personalInfo', message: 'Nein', errors: { phone: ['Diese Nummer ist zu kurz.'] } }
  await school.fail({ path: '/registration', status: 422, body: refusal })
  await button(page, 'btn.save').click()
  const title = page.locator('.v-stepper-item').filter({ hasText: de('label.personal_info') })
  await expect(title).toHaveClass(/v-stepper-item--error/)
  await button(page, 'btn.back').click()
  await expect(page.getByText('Diese Nummer ist zu kurz.')).toBeVisible()
  await field(page, 'form.phone_mobile').fill('0170 1234567')
  await button(page, 'btn.continue').click()
  await school.forgetRequests()
  await loseAnswers(page, '**/registration')
  await button(page, 'btn.save').click()

  await expect(page).toHaveURL('/accept-privacy-policy')
  const { body } = await school.request('POST /registration')
  expect(body).toMatchObject({ birthDate: '2001-03-15', phone: '0170 1234567', licenseId: 1 })
  expect(body).not.toHaveProperty('landline')

  // Without an answer the consent is not given.
  await school.fail({ path: '/privacy-policy', mode: 'drop', times: 9 })
  await button(page, 'btn.accept_all').click()
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(2)
  await expect.poll(async () => (await school.requests('POST /privacy-policy')).length).toBeGreaterThan(0)
  await expect(button(page, 'btn.accept_all')).toBeEnabled()
  await expect(page).toHaveURL('/accept-privacy-policy')
  await school.mend()
  await button(page, 'btn.accept_selected').click()

  await expect(page).toHaveURL('/account-activation')
  await button(page, 'btn.did_not_receive_the_email').click()
  // The mail of the registration doesn't make a sending without an answer look successful.
  const sent = page.getByRole('status').filter({ hasText: de('messages.email_sent') })
  await school.fail({ path: '/user/account-activation', mode: 'drop', times: 9 })
  await button(page, 'btn.resend').click()
  const asked = async () => (await school.requests('POST /user/account-activation')).length
  await expect.poll(asked).toBeGreaterThan(0)
  await expect(page.locator('.v-btn--loading')).toHaveCount(0)
  await expect(sent).toHaveCount(0)
  await school.mend()
  await button(page, 'btn.resend').click()
  await expect(sent).toBeVisible()
  const { link } = await school.mail()
  // It is followed in another window.
  await page.request.get(link)
  await page.evaluate(() => dispatchEvent(new Event('focus')))
  await expect(page).toHaveURL('/dashboard')
  await expect(page.getByRole('button', { name: 'Nora Neu' })).toBeVisible()
  await expect(page.getByRole('heading', { name: 'Fahrschule Nordlicht' })).toBeVisible()
  await expect(page.getByText(de('label.education_profile_not_ready'))).toBeVisible()
  for (const path of ['GET /school', 'GET /school/data'])
    await expect.poll(async () => (await school.requests(path)).at(-1)?.status).toBe(200)
})

test('a licence belongs to the school that it was chosen for', async ({ page, school }) => {
  await page.goto('/registration')
  const search = async (id: string) => {
    await field(page, 'form.school_id').fill(id)
    await button(page, 'btn.search').click()
  }
  await search('S100200')
  await choose(page, 'form.choose_a_licence', 'B')
  // A step that was accepted is not saved yet.
  await button(page, 'btn.continue').click()
  await button(page, 'btn.back').click()
  const leaving = page.getByRole('link', { name: de('btn.back') }).click()
  await (await page.waitForEvent('dialog')).dismiss()
  await leaving
  await expect(button(page, 'btn.continue')).toBeEnabled()
  const other = { resourceId: 'S300400', name: 'Fahrschule Zwei', licenses: [{ id: 1, name: 'A' }] }
  await school.fail({ path: '/schools/search-by-resource-id', status: 200, body: other })
  await search('300400')
  await expect(page.getByText('Fahrschule Zwei')).toBeVisible()
  await expect(button(page, 'btn.continue')).toBeDisabled()
})

test('a forgotten password is replaced by a new one', async ({ page, school }) => {
  // Phone keyboards put a space after an address; one in a password is meant.
  const email = 'felix.fischer501@example.com '
  const password = 'neu und lang '
  await page.goto('/login')
  await page.getByRole('link', { name: de('label.forgot_password') }).click()
  await button(page, 'btn.send_password_reset_link').click()
  const missing = page.getByText('Dieses Feld muss ausgefüllt sein.')
  await expect(missing).toBeVisible()
  await school.fail({ path: '/password/send-reset-link', status: 500, body: { message: 'Kaputt.' } })
  await button(page, 'btn.send_password_reset_link').click()
  await expect(page.getByText('Kaputt.')).toBeVisible()
  await expect(missing).toHaveCount(0)
  await field(page, 'validation.fields.email').fill(email)
  await button(page, 'btn.send_password_reset_link').click()
  await expect(page.getByRole('dialog')).toContainText(de('messages.please_check_your_inbox'))
  await button(page, 'btn.close').last().click()

  const { link } = await school.mail()
  await page.goto(link)
  await field(page, 'validation.fields.email').fill(email)
  await field(page, 'validation.fields.password').fill(password)
  await field(page, 'validation.fields.passwordConfirmation').fill(password.trim())
  await button(page, 'btn.save').click()
  await expect(page.getByText('Die Passwörter stimmen nicht überein.')).toBeVisible()
  await field(page, 'validation.fields.passwordConfirmation').fill(password)
  await button(page, 'btn.save').click()
  await expect(page).toHaveURL('/login')
  await expect(
    page.getByRole('status').filter({ hasText: de('messages.password_has_been_reset') }),
  ).toBeVisible()
  await fillSignIn(page, 'teacher ', password)
  await expect(page).toHaveURL('/dashboard')
})

test('a parent signs up once the policy is ticked', async ({ page }) => {
  await page.goto('/login')
  await page.getByRole('link', { name: de('label.create_parent_account') }).click()
  await field(page, 'form.first_name').fill('Petra')
  await field(page, 'form.last_name').fill('Neu')
  await field(page, 'validation.fields.email').fill('petra@example.com')
  await field(page, 'validation.fields.password').fill('geheim123')
  await field(page, 'validation.fields.passwordConfirmation').fill('geheim123')
  await expect(button(page, 'btn.register')).toBeDisabled()
  await page.getByLabel(de('validation.fields.accept_quorvia_policy')).check()
  await loseAnswers(page, '**/elter-registration')
  await button(page, 'btn.register').click()
  await expect(page).toHaveURL('/account-activation')
  await expect(page.getByRole('button', { name: 'Petra Neu' })).toBeVisible()
})

test('an administrator switches between own accounts', async ({ page, school }) => {
  await signIn(page, 'admin')
  // A child that another parent chose on this device.
  await page.evaluate(() => localStorage.setItem('parentSelectedStudentId', '77'))
  const menu = (name: string) => page.getByRole('button', { name, exact: true })
  const others = page.getByRole('group', { name: de('label.other_accounts') })
  const people = others.locator('.v-list-group__header .v-list-item-title')
  await menu('Karin Petersen').click()
  await others.getByText(de('btn.add'), { exact: true }).click()
  const dialog = page.getByRole('dialog').last()
  // The dialog takes the focus once it is open.
  await expect(dialog.getByLabel(de('validation.fields.username'))).toBeFocused()
  await dialog.getByLabel(de('validation.fields.username')).fill('parent')
  await dialog.getByLabel(de('validation.fields.password'), { exact: true }).fill('fahrschule')
  await dialog.getByLabel(de('label.switch_after_login')).check()
  await dialog.getByRole('button', { name: de('sign_in') }).click()

  await expect(page).toHaveURL('/children-accounts')
  await menu('Sabine Fischer').click()
  await expect(people).toHaveText(['Karin Petersen'])
  await people.first().click()
  await others.getByText(de('label.switch_to')).click()
  await menu('Karin Petersen').click()
  await expect(people).toHaveText(['Sabine Fischer'])
  await people.first().click()
  await others.getByText(de('menu.logout')).click()
  await expect(people).toHaveCount(0)
  expect(await school.requests('DELETE /other-accounts')).toHaveLength(1)
})
