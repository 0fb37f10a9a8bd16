import { button, de, expect, openDrawer, signIn, test } from './support'

test('what the office sets up is kept, and holds at once', async ({ page, school }) => {
  await school.change({ school: { includeMissedLessonsInWorkingTime: true } })
  await signIn(page, 'admin')

  // Nothing can be saved over data that has not come.
  await school.fail({ path: '/school', method: 'GET', status: 500 })
  await openDrawer(page)
  await page.getByRole('link', { name: de('menu.settings') }).click()
  await expect(page.getByRole('button', { name: de('btn.try_again') })).toBeVisible()
  await expect(button(page, 'btn.save')).toBeDisabled()
  await school.mend()
  await page.getByRole('button', { name: de('btn.try_again') }).click()

  const name = page.getByLabel(de('form.name'), { exact: true })
  await name.fill('')
  const calculation = page.getByRole('tab', { name: de('label.calculation') })
  await calculation.click()
  const countsMissed = page.getByRole('checkbox', {
    name: de('settings.general.missed_appointments_as_worktime'),
  })
  await countsMissed.click()
  await page.getByRole('slider').first().press('ArrowRight')
  await button(page, 'btn.save').click()
  // The refusal leads back to the tab with the fault.
  await expect(page.getByRole('tab', { name: `${de('label.general')} 1` })).toBeVisible()
  await name.fill('Fahrschule Südwind')
  await page.locator('input[name=avatar]').setInputFiles('public/favicon.svg')
  await button(page, 'btn.save').click()
  await expect(page.getByText(de('messages.successfully_sent'))).toBeVisible()

  await page.reload()
  await expect(name).toHaveValue('Fahrschule Südwind')
  await expect(page.getByRole('img', { name: 'Fahrschule Südwind' }).first()).toBeVisible()
  await calculation.click()
  await expect(countsMissed).not.toBeChecked()
  await expect(page.getByRole('slider').first()).toHaveAttribute('aria-valuenow', '50')

  await page.goto('/settings/limits')
  const perWeek = page.getByLabel(de('form.max_practices_per_week'))
  await perWeek.fill('1')
  await button(page, 'btn.save').click()
  await expect(page.getByText('nicht mehr Fahrstunden sein als in der Woche')).toBeVisible()
  await perWeek.fill('4')
  await button(page, 'btn.save').click()
  await expect(page.getByText(de('messages.successfully_updated'))).toBeVisible()

  await page.goto('/settings/holidays')
  await page.getByLabel('Bayern').click()
  await expect(page.getByText('Heilige Drei Könige')).toBeVisible()
  await button(page, 'btn.save').click()
  await expect(page.getByText(de('messages.successfully_updated'))).toBeVisible()
  expect((await school.request('PATCH /school/set-regions')).body).toEqual({ regions: 'HH, BY' })
})
