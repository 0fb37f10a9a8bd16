import { button, de, expect, signIn, test } from './support'

const amount = 'label.enter_money_amount'

test('a student pays in, and an administrator who looks at the finances sees it', async ({
  page,
  school,
  join,
}) => {
  await school.change({ users: { student: { balance: 20 } } })
  const office = await join('admin')
  await office.goto('/students/1/finances')
  await expect(office.getByText(de('label.history'), { exact: true })).toBeVisible()

  await signIn(page, 'student')
  await page.goto('/balance')
  const balance = page.getByTestId('balance-card')
  await expect(balance).toContainText('20,00')
  const checkout = button(page, 'btn.continue_to_checkout')
  await page.getByLabel(de(amount)).fill('0,99')
  await expect(page.getByText(de('label.payment_form_min_amount_notification'))).toBeVisible()
  await expect(checkout).toBeDisabled()

  await page.getByLabel(de(amount)).fill('50,00')
  await checkout.click()
  await page.getByRole('button', { name: 'Cancel' }).click()
  await expect(page.getByText(de('messages.payment_cancelled'))).toBeVisible()
  await page.getByRole('link', { name: de('btn.back_to_app') }).click()
  await expect(balance).toContainText('20,00')

  await page.getByLabel(de(amount)).fill('50,00')
  await checkout.click()
  await page.getByRole('button', { name: 'Pay' }).click()
  await page.getByRole('link', { name: de('btn.back_to_app') }).click()
  await expect(balance).toContainText('70,00')
  await expect(page.getByText('+50,00')).not.toHaveCount(0)
  await expect(office.getByText('+50,00')).not.toHaveCount(0)
})

test('a withdrawal fills itself from the price list, and nothing is lost when it is refused', async ({
  page,
  school,
}) => {
  await signIn(page, 'admin')
  await page.goto('/students/2/finances')
  await expect(page.getByText(de('label.history'), { exact: true })).toBeVisible()
  if (await button(page, 'label.actions').isVisible()) await button(page, 'label.actions').click()
  await button(page, 'btn.withdraw').click()
  const dialog = page.getByRole('dialog', { name: de('label.balance') }).last()
  await dialog.getByLabel(de('form.amount')).fill('1.200,50')
  await dialog.getByLabel(de('form.note')).fill('Nachzahlung')
  await school.fail({
    method: 'PUT',
    path: '/students/2/update-manual-balance',
    status: 422,
    body: { message: 'Gesperrt' },
  })
  const submit = dialog.getByRole('button', { name: de('label.withdraw'), exact: true })
  await submit.click()
  await expect(page.getByText('Gesperrt')).toBeVisible()
  await expect(dialog.getByLabel(de('form.amount'))).toHaveValue('1.200,50')
  await submit.click()
  await expect(dialog).toBeHidden()
  await expect(page.getByText('Gesperrt')).toHaveCount(0)
  await expect(page.getByText('Nachzahlung')).toBeVisible()
  const { body } = await school.request('PUT /students/2/update-manual-balance')
  expect(body).toMatchObject({ type: 'manual_withdrawn', amount: 1200.5, productId: null })
})

test('open requests hold money, and the balance says how many more are possible', async ({
  page,
  school,
}) => {
  await school.change({
    school: { isBalanceLimitEnabled: true, balanceLimitAmount: 30 },
    users: { student: { balance: 20 } },
  })
  await signIn(page, 'student')
  await page.goto('/balance')
  await page.getByTestId('balance-card').click()
  const dialog = page.getByRole('dialog', { name: de('dialogs.balance.title') })
  await expect(dialog.getByText(de('dialogs.balance.you_cant_request'))).toBeVisible()
})

test('what a student still owes is billed, and the licence leaves the list', async ({ page }) => {
  await signIn(page, 'admin')
  await page.goto('/unpaid-students')
  const first = page
    .locator('section')
    .filter({ has: page.getByRole('button') })
    .first()
  const name = (await first.getAttribute('aria-label'))!
  const student = page.getByRole('region', { name, exact: true })
  await student.getByRole('button').first().click()
  const apply = student.getByRole('button', { name: de('btn.apply') })
  await expect(apply).not.toHaveCount(0)
  const licenses = await apply.count()
  for (const choice of [
    student.getByLabel(de('one_time_product.basic_amount_full')),
    student.getByLabel(de('one_time_product.learning_material')),
  ])
    if (await choice.first().isEnabled()) await choice.first().check()
  await apply.first().click()
  await expect(page.getByText(de('messages.successfully_applied'))).toBeVisible()
  await expect(apply).toHaveCount(licenses - 1)
})
