import type { Page } from '@playwright/test'
import { as, book, showDay } from './appointmentDialog'
import {
  answer,
  beSignedIn,
  button,
  de,
  expect,
  follow,
  isPhone,
  openDrawer,
  picture,
  signIn,
  test,
} from './support'

test('the settings of the school are kept, and apply at once', async ({ page, school }) => {
  await school.change({ school: { includeMissedLessonsInWorkingTime: true, representedBy: '' } })
  await page.addInitScript(() => {
    localStorage.setItem('calendarActiveDate', '2027-01-06')
    localStorage.setItem('openStudentsDirectoryTutorial', 'false')
  })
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
  await page.getByLabel(de('form.represented_by'), { exact: true }).fill('Ada Lange')
  const sign = button(page, 'label.sign_as_represented_by')
  await expect(sign, 'only a stored name can be signed for').toBeDisabled()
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
  await page.locator('input[name=avatar]').setInputFiles(picture)
  await button(page, 'btn.save').click()
  await expect(page.getByText(de('messages.successfully_sent'))).toBeVisible()
  await expect(sign).toBeEnabled()

  await page.reload()
  await expect(name).toHaveValue('Fahrschule Südwind')
  await expect(page.getByRole('img', { name: 'Fahrschule Südwind' }).first()).toBeVisible()
  await calculation.click()
  await expect(countsMissed).not.toBeChecked()
  await expect(page.getByRole('slider').first()).toHaveAttribute('aria-valuenow', '50')

  await follow(page, '/settings/limits')
  const perWeek = page.getByLabel(de('form.max_practices_per_week'))
  await perWeek.fill('1')
  await button(page, 'btn.save').click()
  await expect(page.getByText('nicht mehr Fahrstunden sein als in der Woche')).toBeVisible()
  await perWeek.fill('4')
  await button(page, 'btn.save').click()
  await expect(page.getByText(de('messages.successfully_updated'))).toBeVisible()

  await follow(page, '/settings/holidays')
  const bavaria = page.getByLabel('Bayern')
  await bavaria.click()
  await expect(page.getByText('Heilige Drei Könige')).toBeVisible()
  // A colleague has saved meanwhile.
  await school.change({ school: { regions: 'HH, BE' } })
  await button(page, 'btn.save').click()
  await expect(page.getByLabel('Berlin')).toBeChecked()
  expect((await school.request('PATCH /school/set-regions')).body).toEqual({ regions: 'HH, BE, BY' })

  // Both hold without a new start.
  await follow(page, '/calendar')
  if (!isPhone(page)) {
    await page.locator('.public-holiday').hover()
    await expect(page.getByText('Heilige Drei Könige')).toBeVisible()
  }
  await follow(page, '/students')
  await button(page, 'btn.new_student').click()
  await page.getByRole('tab', { name: de('label.education') }).click()
  await expect(perWeek).toHaveValue('4')
})

test('settings that were refused are corrected, and kept @plain', async ({ page, school, join }) => {
  await school.change({ school: { isDigitalAttendanceEnabled: false, redazIdoVurezApiKey: null } })
  const access = { id: 99, title: 'Zugangsdaten', type: 'CREDENTIALS', file: 'https://example.com/1' }
  await school.fail({ path: '/school/documents', status: 200, body: [access], times: 9 })
  await signIn(page, 'admin', '/settings/general?tab=documents')
  await expect(page.getByRole('link', { name: `${de('btn.download')}: Zugangsdaten` })).toBeVisible()
  await expect(page.getByRole('button', { name: /Zugangsdaten/ })).toHaveCount(0)
  await school.mend()
  const file = page.locator('input[type=file]:not([name=avatar])')
  const paper = { name: 'agb.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF') }
  await file.setInputFiles({ ...paper, buffer: Buffer.alloc(0) })
  await expect(page.getByText(de('messages.file_is_empty'))).toBeVisible()
  await file.setInputFiles(paper)
  await expect(page.getByText('Dieses Feld muss ausgefüllt sein.')).toBeVisible()
  await page.getByLabel(de('form.title'), { exact: true }).fill('AGB 2027')
  await file.setInputFiles(paper)
  await expect(page.getByRole('link', { name: `${de('btn.download')}: AGB 2027` })).toBeVisible()

  await follow(page, '/settings/digital-attendance')
  const attendance = page.getByRole('checkbox', { name: de('label.enable_digital_attendance') })
  await attendance.click()
  await expect(page.getByText(de('messages.successfully_updated'))).toBeVisible()
  const student = await join('student', '/documents')
  await expect(student.getByText('AGB 2027')).toBeVisible()
  await openDrawer(student)
  await expect(student.getByText(de('route.qrCode'))).toBeVisible()
  await attendance.click()
  await answer(page, 'btn.cancel')
  await expect(attendance).toBeChecked()

  await follow(page, '/settings/cars-park')
  await expect(button(page, 'btn.save')).toBeDisabled()
  await page.getByRole('checkbox', { name: de('settings.cars.notification_enabled'), exact: true }).click()
  const warning = page.getByText(de('settings.cars.no_email_specified'), { exact: true })
  await expect(warning).toBeVisible()
  await button(page, 'btn.save').click()
  await expect(page.getByText('gültige E-Mail-Adresse')).toBeVisible()
  const email = page.getByLabel(de('form.email'), { exact: true })
  await email.fill('plan@nordlicht.example')
  // Colleagues save the same pages meanwhile.
  await school.change({ school: { vehiclesScheduleNotificationEndTime: '21:00' } })
  await button(page, 'btn.save').click()
  await expect(warning).toBeHidden()
  await expect(page.getByLabel(de('label.end_time'), { exact: true })).toHaveValue('21:00')

  await follow(page, '/settings/custom-messages')
  await page.getByRole('textbox', { name: de('label.title') }).fill('Willkommen')
  await button(page, 'btn.save').click()
  await expect(page.getByText('Zum Titel gehört ein Text.')).toBeVisible()
  const welcome = page.getByRole('textbox', { name: de('label.message') })
  await welcome.fill('Schön, dass du da bist!')
  const wishes = { birthdayTitle: 'Glückwunsch', birthdayText: 'Alles Gute!' }
  const office = as(page.request, 'admin')
  await office('POST', '/school/custom_messages/update', wishes)
  await button(page, 'btn.save').click()
  await expect(page.getByText(de('messages.successfully_updated')).last()).toBeVisible()
  expect(await office('GET', '/school/custom_messages')).toMatchObject(wishes)

  await follow(page, '/settings/click-and-learn')
  const key = page.getByLabel(de('settings.click_and_learn.api_key'), { exact: true })
  await button(page, 'btn.save').click()
  await expect(page.getByText('Dieses Feld muss ausgefüllt sein.')).toBeVisible()
  await key.fill('neuer-schlüssel')
  await button(page, 'btn.save').click()
  await button(page, 'btn.edit').click()
  await expect(key).toBeFocused()
  // Nobody has made a mistake yet.
  await expect(page.getByText('muss ausgefüllt sein')).toHaveCount(0)

  await page.reload()
  await expect(key).toHaveValue('neuer-schlüssel')
  await follow(page, '/settings/custom-messages')
  await expect(welcome).toHaveValue('Schön, dass du da bist!')
  await follow(page, '/settings/cars-park')
  await expect(email).toHaveValue('plan@nordlicht.example')
})

test('saved colours show for everybody, and a refused notification setting goes back', async ({
  page,
  school,
  join,
}) => {
  const { id } = await book(page.request)
  await beSignedIn(page, 'admin')
  await showDay(page)
  await follow(page, '/settings/event-styles')
  await page.getByLabel(de('label.teacher_color_line')).click()
  await page.getByRole('button', { name: /B — Übungsfahrt/ }).click()
  const code = page.locator('.v-color-picker input')
  await code.fill('#102030')
  await code.press('Tab')
  await page.keyboard.press('Escape')
  await button(page, 'btn.save').click()
  await expect(page.getByText(de('messages.successfully_updated'))).toBeVisible()
  const { body } = await school.request('PUT /school/settings/event-styles')
  expect(body.lessonTypes).toContainEqual({ id: 1, bodyColor: '#102030', fontColor: '#FFFFFF' })

  await follow(page, '/calendar')
  const second = await join('admin2')
  await showDay(second)
  for (const one of [page, second]) {
    const lesson = one.locator(`[data-appointment="${id}"]`)
    if (isPhone(one)) await expect(lesson).toHaveCSS('border-left-color', 'rgb(16, 32, 48)')
    else {
      await expect(lesson).toHaveCSS('background-color', 'rgb(16, 32, 48)')
      await expect(lesson).toHaveCSS('color', 'rgb(255, 255, 255)')
      await expect(lesson, 'the line of the instructor').not.toHaveAttribute('style', /border-color/)
    }
  }

  await follow(page, '/settings/notifications')
  const group = page.getByRole('button', { name: de('notifications.groups.documents') })
  const mail = page.getByRole('checkbox', { name: de('notifications.sendMethods.mail') })
  await group.click()
  await school.fail({ path: '/notifications/school/settings', status: 422, body: { message: 'Gesperrt' } })
  await mail.click()
  await expect(page.getByText('Gesperrt')).toBeVisible()
  await expect(mail).toBeChecked()
  await mail.click()
  await expect(group).not.toContainText(de('notifications.sendMethods.mail'))
})

test('wide screens have the menu beside the page, phones before it; both ask before changes are lost', async ({
  page,
}) => {
  await beSignedIn(page, 'admin')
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
    await page.goForward()
  }

  const name = page.getByLabel(de('form.name'), { exact: true })
  await name.fill('Fahrschule Südwind')
  const leave = () =>
    page
      .getByRole('link', { name: de(isPhone(page) ? 'btn.back' : 'route.schoolSettings.children.limits') })
      .click()
  await leave()
  await answer(page, 'btn.cancel')
  await expect(name).toHaveValue('Fahrschule Südwind')
  await leave()
  await answer(page, 'btn.leave')
  await expect(page).toHaveURL(isPhone(page) ? '/settings' : '/settings/limits')
})

test('a demo school is reset, and its owner switches it to real use', async ({ page, school, join }) => {
  await school.start({ school: { isDemoModeEnabled: true } })
  const colleague = await join('admin2', '/settings/demo-mode')
  await colleague.evaluate(() => document.body.classList.add('old'))
  await button(colleague, 'btn.reset_demo_account').click()
  await answer(colleague, 'btn.reset_demo_account')
  await expect(colleague.locator('body.old')).toHaveCount(0)
  await expect(colleague).toHaveURL('/settings/demo-mode')

  const start = (one: Page) => button(one, 'btn.switch_to_real_usage')
  await expect(start(colleague)).toBeDisabled()
  await colleague
    .getByRole('group')
    .filter({ has: start(colleague) })
    .focus()
  await expect(colleague.getByText(de('label.only_school_administrator'))).toBeVisible()
  await follow(colleague, '/messenger')
  await colleague.getByRole('complementary').getByRole('link').first().click()
  await colleague.getByLabel(de('label.message'), { exact: true }).fill('Bis')
  await follow(colleague, '/settings/demo-mode')

  await signIn(page, 'admin')
  const banner = page.getByRole('note')
  await banner.getByRole('link').click()
  await start(page).click()
  await answer(page, 'btn.switch_to_real_usage')
  await expect(page).toHaveURL('/dashboard')
  await page.goto('/teachers')
  await expect(page.getByText(de('noItems'))).toBeVisible()
  await expect(banner).toHaveCount(0)

  // The others still see the sample data.
  await button(colleague, 'btn.update').click()
  await answer(colleague, 'btn.leave')
  await expect(colleague).toHaveURL('/settings/general')
})
