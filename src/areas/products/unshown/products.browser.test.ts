/*
 * Renders three components in a real browser, with the calls to the service replaced by spies, and
 * checks what a user's steps send and change. Price lists are created as local records before
 * rendering, while the numbers of codes come from the mocked answers. What happens after a click
 * is polled, because the answers arrive later.
 */
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { ProductCategory } from '@/entities'
import { t } from '@/locales/I18n'
import { ProductsApi } from '@/services/ProductsApi'
import { RedazIdoVurezApi } from '@/services/RedazIdoVurezApi'
import AvailableCodesWidget from './AvailableCodesWidget.vue'
import PriceCategoryNameEditDialog from './PriceCategoryNameEditDialog.vue'
import PricesListsCategoriesSelect from './PricesListsCategoriesSelect.vue'

// No page shows these yet.
const answer = <T>(data: T) => ({ data, status: 200, headers: {} })
/**
 * With exact, a button whose name merely contains the label is not taken for it.
 */
const press = (key: string) => page.getByRole('button', { name: t(key), exact: true }).click()

test('a price list gets another name in its place', async () => {
  const [priceCategory] = ProductCategory.create([{ id: 1, name: 'Standard' }])
  // The answer carries the new name, as the service would send it back.
  const update = vi.spyOn(ProductsApi, 'updatePriceCategory').mockResolvedValue(answer({ name: 'Sommer' }))
  await render(PriceCategoryNameEditDialog, { props: { priceCategory: priceCategory! } })
  await page.getByRole('button', { name: 'Standard' }).click()
  await page.getByRole('textbox').fill('Sommer')
  await press('btn.save')
  // Looks the record up again, so the change must have reached the stored price list and not just
  // the dialog.
  await expect.poll(() => ProductCategory.find(1)?.name).toBe('Sommer')
  expect(update).toHaveBeenCalledExactlyOnceWith(1, { name: 'Sommer' })
})

test('price lists say how many students they have', async () => {
  ProductCategory.create([{ id: 1, name: 'Standard', studentsCount: 3, isDefault: true }])
  const { emitted } = await render(PricesListsCategoriesSelect, { props: { modelValue: null } })
  // With force the click doesn't wait until the element passes the checks for being clickable.
  await page.getByRole('combobox', { name: t('form.price_category') }).click({ force: true })
  const option = page.getByRole('option', { name: /Standard/ })
  await expect.element(option).toHaveTextContent(`3 students, ${t('label.default')}`)
  await option.click()
  // The outer list holds the events and the inner one their arguments: a single event with the id,
  // not the whole record.
  expect(emitted('update:modelValue')).toEqual([[1]])
})

test('who runs out of codes orders more, in fives', async () => {
  // Kept in a variable, because its calls are counted at the end.
  const count = vi.spyOn(RedazIdoVurezApi, 'getLicenseCodesCount')
  count.mockResolvedValue(answer({ available: 10, total: 40 }))
  vi.spyOn(RedazIdoVurezApi, 'getRenewalCodesCount').mockResolvedValue(answer({ available: 30, total: 40 }))
  const order = vi.spyOn(RedazIdoVurezApi, 'placeOrder').mockResolvedValue(answer({}))
  await render(AvailableCodesWidget)
  await press('redazidovurez.buy_more')
  const confirm = page.getByRole('button', { name: t('btn.confirm') })
  // As long as no amount is chosen there is nothing to order.
  await expect.element(confirm).toBeDisabled()
  const amount = page.getByLabelText(t('redazidovurez.license_codes'), { exact: true })
  amount.element().focus()
  // A single step up must give 5, as the order below shows; the renewal codes are not touched and
  // stay at 0.
  await userEvent.keyboard('{ArrowUp}')
  await confirm.click()
  await expect.poll(() => order.mock.calls).toEqual([[{ licenseCodesAmount: 5, renewalCodesAmount: 0 }]])
  // The second call shows that the number of available codes is loaded again after the order, so
  // the widget doesn't keep an outdated one.
  await expect.poll(() => count.mock.calls.length).toBe(2)
})
