import { act, answer, button, de, expect, field, isPhone, item, save, signIn, test } from './support'

test('an administrator adds a colleague, corrects the name, shuts the account and deletes it, and edits the own one', async ({
  page,
  school,
}) => {
  await signIn(page, 'admin', '/administrators')
  await expect(item(page, 'Karin Petersen')).toBeVisible()

  await button(page, 'btn.new_administrator').click()
  await field(page, 'form.email').fill('nora.neu@example.com')
  await field(page, 'form.password').fill('fahrschule')
  await field(page, 'form.last_name').fill('Neu')
  await save(page)
  await expect(page.getByRole('alert').filter({ hasText: 'ausgefüllt' })).toBeVisible()
  await field(page, 'form.first_name').fill('Nora')
  await save(page)
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(page.locator('.item').first()).toContainText('Nora Neu')

  await act(page, 'Nora Neu', 'label.edit')
  await expect(field(page, 'form.last_name')).toHaveValue('Neu')
  await field(page, 'form.last_name').fill('Alt')
  await save(page)
  await expect(page.getByRole('dialog')).toBeHidden()

  await item(page, 'Nora Alt').getByRole('checkbox').click()
  await expect(item(page, 'Nora Alt').getByRole('checkbox')).not.toBeChecked()
  await act(page, 'Nora Alt', 'label.delete')
  await answer(page, 'btn.delete')
  await expect(item(page, 'Nora Alt')).toBeHidden()
  if (isPhone(page)) return

  await act(page, 'Karin Petersen', 'label.edit')
  await field(page, 'form.last_name').fill('Peters')
  await save(page)
  await expect(
    page.getByRole('banner').getByRole('button', { name: 'Karin Peters' }),
    'the own account',
  ).toBeVisible()
  await expect(page.getByRole('dialog')).toBeHidden()

  await school.forgetRequests()
  await page.getByRole('textbox', { name: de('search') }).pressSequentially('xyz')
  await expect(page.getByText(de('noItems'))).toBeVisible()
  expect(await school.requests('GET /school-administrators')).toHaveLength(1)
})
