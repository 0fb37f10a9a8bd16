import type { Page } from '@playwright/test'
import { choose, field, tab } from './support'

/** What a new student needs besides an e-mail address. */
export async function fillIn(page: Page) {
  await field(page, 'form.first_name').fill('Nora')
  await field(page, 'form.last_name').fill('Neu')
  await field(page, 'form.birthday').click()
  await page.locator('.v-date-picker').getByText('2008', { exact: true }).click()
  await page.getByRole('button', { name: 'März' }).click()
  await page.locator('.v-date-picker').getByText('15', { exact: true }).click()
  await tab(page, 'label.education').click()
  await choose(page, 'form.licenses', 'B')
  await tab(page, 'label.school').click()
  await choose(page, 'label.teachers', 'Emilia Richter')
  await tab(page, 'label.payment').click()
  await choose(page, 'form.price_category', 'Ferienkurs')
}
