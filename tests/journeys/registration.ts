import type { Page } from '@playwright/test'
import { button, choose, de } from './support'

export const field = (page: Page, key: string) => page.getByLabel(de(key), { exact: true })

/** Fills in the steps of the registration up to the last click. */
export async function fillRegistration(page: Page, phone = '0170 1234567') {
  await choose(page, 'form.choose_a_licence', 'B')
  await button(page, 'btn.continue').click()
  await choose(page, 'label.gender', de('gender.W'))
  await field(page, 'form.place_of_birth').fill('Kiel')
  await page.getByRole('textbox', { name: de('form.birthday') }).click()
  await page.getByText('2001', { exact: true }).click()
  await page.getByRole('button', { name: 'März' }).click()
  await page.locator('.v-date-picker').getByText('15', { exact: true }).click()
  await field(page, 'form.phone_mobile').fill(phone)
  await field(page, 'form.street').fill('Holm')
  await field(page, 'form.house').fill('1')
  await field(page, 'form.plz').fill('24103')
  await field(page, 'form.city').fill('Kiel')
  await button(page, 'btn.continue').click()
  await field(page, 'form.first_name').fill('Nora')
  await field(page, 'form.last_name').fill('Neu')
  await field(page, 'form.email').fill('nora@example.com')
  await field(page, 'form.password').fill('geheim123')
  await field(page, 'form.password_confirmation').fill('geheim123')
}
