import { button, de, expect, isPhone, openDrawer, signIn, test } from './support'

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

test('documents, the vehicles’ mail and colours are refused once and then kept', async ({
  page,
  school,
  join,
}) => {
  await signIn(page, 'admin')
  await page.goto('/settings/general?tab=documents')
  const file = page.locator('input[type=file]:not([name=avatar])')
  const paper = { name: 'agb.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF') }
  await file.setInputFiles(paper)
  await expect(page.getByText('Dieses Feld muss ausgefüllt sein.')).toBeVisible()
  await page.getByLabel(de('form.title'), { exact: true }).fill('AGB 2027')
  await file.setInputFiles(paper)
  await expect(page.getByRole('link', { name: `${de('btn.download')}: AGB 2027` })).toBeVisible()
  const student = await join('student')
  await student.goto('/documents')
  await expect(student.getByText('AGB 2027')).toBeVisible()

  await page.goto('/settings/cars-park')
  await page.getByRole('checkbox', { name: de('settings.cars.notification_enabled'), exact: true }).click()
  const warning = page.getByText(de('settings.cars.no_email_specified'), { exact: true })
  await expect(warning).toBeVisible()
  await button(page, 'btn.save').click()
  await expect(page.getByText('gültige E-Mail-Adresse')).toBeVisible()
  await page.getByLabel(de('form.email'), { exact: true }).fill('plan@nordlicht.example')
  await button(page, 'btn.save').click()
  await expect(warning).toBeHidden()

  await page.goto('/settings/event-styles')
  await page.getByRole('button', { name: /B — Nachtfahrt/ }).click()
  const code = page.locator('.v-color-picker input')
  await code.fill('#102030')
  await code.press('Tab')
  await page.keyboard.press('Escape')
  await button(page, 'btn.save').click()
  await expect(page.getByText(de('messages.successfully_updated'))).toBeVisible()
  const { body } = await school.request('PUT /school/settings/event-styles')
  expect(body.lessonTypes).toContainEqual({ id: 4, bodyColor: '#102030', fontColor: '#FFFFFF' })
})

test('wide screens have the menu beside the page, phones before it', async ({ page }) => {
  await signIn(page, 'admin')
  const before = page.url()
  await page.goto('/settings')
  if (isPhone(page)) {
    await page.getByRole('link', { name: de('route.schoolSettings.children.limits') }).click()
    await page.getByRole('link', { name: de('btn.back') }).click()
    await expect(page).toHaveURL('/settings')
    await page.evaluate(() => dispatchEvent(new Event('orientationchange')))
    await expect(page).toHaveURL('/settings/general')
  } else {
    await expect(page).toHaveURL('/settings/general')
    await page.goBack()
    await expect(page).toHaveURL(before)
  }
})
