import type { Page } from '@playwright/test'
import { as, book, openStored, showDay, tuesday } from './appointmentDialog'
import {
  act,
  action,
  answer,
  button,
  choose,
  de,
  dialog,
  expect,
  field,
  follow,
  isPhone,
  item,
  loseAnswers,
  pick,
  pickDay,
  pickHour,
  picture,
  save,
  signIn,
  test,
} from './support'

const card = (page: Page, key: string) =>
  page
    .locator('.v-card')
    .filter({ has: page.getByRole('heading', { name: de(key) }) })
    .last()

test('a new vehicle keeps photo, licences, instructors and assistance systems', async ({ page }) => {
  await signIn(page, 'admin', '/vehicles/overview')
  await page.getByRole('button', { name: de('label.create'), exact: true }).click()
  await dialog(page).locator('input[type=file]').setInputFiles(picture)
  await field(page, 'form.make').fill('Opel')
  await field(page, 'form.model').fill('Corsa')
  await field(page, 'label.license_plate').fill('HH-OP 7')
  for (const name of ['Felix Fischer', 'Aylin Schulz']) {
    await field(page, 'label.teacher').fill(name)
    await page.getByRole('option', { name }).click()
  }
  await page.keyboard.press('Tab')
  await choose(page, 'label.license_group', 'Auto')
  await dialog(page).getByLabel('B', { exact: true }).check()
  await dialog(page)
    .getByRole('tab', { name: de('label.fas') })
    .click()
  await field(page, 'driver_assistants.turn-assistant.name').check()
  await save(page)
  await expect(page.getByText('Opel Corsa')).toBeVisible()

  await page.reload()
  const download = page.waitForEvent('download')
  await act(page, 'Opel Corsa', 'btn.fas_pdf')
  expect((await download).suggestedFilename()).toBe('Fahrerassistenzsystemen-HH-OP 7.pdf')
  await act(page, 'Opel Corsa', 'btn.edit')
  await expect(field(page, 'form.model')).toHaveValue('Corsa')
  await expect(dialog(page).getByText('Felix Fischer')).toBeVisible()
  await expect(dialog(page).getByText('Aylin Schulz')).toBeVisible()
  await expect(dialog(page).locator('.v-avatar img')).toHaveAttribute('src', /^data:image/)
  await expect(dialog(page).getByLabel('B', { exact: true })).toBeChecked()
  await expect(dialog(page).getByLabel(de('driver_assistants.turn-assistant.name'))).toBeChecked()

  // Going on by keyboard changes nothing; another make has other models.
  await field(page, 'form.make').press('Tab')
  await expect(field(page, 'form.model')).toHaveValue('Corsa')
  await field(page, 'form.make').fill('Opel')
  await expect(field(page, 'form.model')).toHaveValue('')
})

test('a refuelling needs a reading that is not lower, and shows everywhere', async ({ page, school }) => {
  await signIn(page, 'admin', '/vehicles/overview')
  await school.fail({ path: '/vehicles/1/mileages/last', status: 500 })
  await act(page, 'Golf', 'label.new_refueling')
  await expect(button(page, 'btn.try_again')).toBeVisible()
  await expect(action(page, 'btn.save')).toHaveCount(0)
  await button(page, 'btn.try_again').click()

  const digit = (key: string, place: number) => dialog(page).getByRole('button', { name: de(key, { place }) })
  await digit('label.digit_down', 3).click()
  await expect(action(page, 'btn.save')).toBeDisabled()
  await digit('label.digit_up', 3).click()
  await digit('label.digit_up', 4).click()
  await field(page, 'form.fuel_price').fill('180')
  await field(page, 'form.fuel_amount').fill('40')
  await loseAnswers(page, '**/refueling')
  await save(page)
  await expect(item(page, 'Golf')).toContainText('19400 Km')

  await page.goto('/vehicles/overview/1/fueling')
  await expect(page.getByRole('row').filter({ hasText: '72,00' })).toContainText('19400 Km')
  await page.getByRole('button', { name: `${de('btn.delete')}: ` }).click()
  await answer(page, 'btn.delete')
  await page.getByRole('link', { name: de('btn.back') }).click()
  await expect(card(page, 'route.vehicleMileage')).toContainText('19300 Km')
  await expect(card(page, 'route.vehicleFueling')).toContainText('65,36')
})

test('a service takes the vehicle only from the lessons that it clashes with', async ({
  page,
  school,
  join,
}) => {
  await school.start({ isCalendarEmpty: true })
  const office = as(page.request, 'admin')
  const lesson = (start: string, teacherId: number, student: number) =>
    book(page.request, { start: `${start}:00`, teacherId, studentsIds: [student], primaryVehicleId: 1 })
  const lost = [await lesson(`${tuesday} 08:00`, 1, 5), await lesson(`${tuesday} 10:00`, 2, 6)]
  const kept = await lesson('2030-03-13 09:00', 1, 5)
  const period = {
    dateFrom: '2030-03-04',
    timeFrom: '08:00',
    dateTo: '2030-03-04',
    timeTo: '12:00',
    notes: '',
  }
  await office('POST', '/vehicles/1/services', period)

  const colleague = await join('admin')
  await showDay(colleague)
  const lessons = colleague.locator('.appointment, .appointment-mobile')
  await expect(lessons).toHaveCount(2)

  await signIn(page, 'admin', '/vehicles/overview/1/service')
  const edit = page.getByRole('button', { name: `${de('btn.edit')}: 04.03.2030` })
  await edit.click()
  await pickDay(field(page, 'label.start_date'), '5')
  await save(page)
  const overlap = page.getByRole('dialog', { name: de('label.service_appointment_overlap') })
  await expect(overlap.getByText('05.03.2030')).toHaveCount(2)
  await overlap.getByRole('button', { name: de('btn.confirm') }).click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(page.getByText('05.03.2030 08:00')).toBeVisible()
  for (const { id } of lost)
    expect(await office('GET', `/calendar/${id}`)).toMatchObject({ primaryVehicleId: null })
  await lessons.first().click()
  await expect(
    colleague.getByRole('dialog').first().getByLabel(de('form.primary_vehicle'), { exact: true }),
  ).toHaveValue('')

  // Confirmed for one day, refused, and moved to another one.
  await page.getByRole('button', { name: `${de('btn.edit')}: 05.03.2030` }).click()
  await pickDay(field(page, 'label.start_date'), '13')
  await save(page)
  await expect(overlap.getByText('13.03.2030')).toHaveCount(1)
  await school.fail({
    method: 'PUT',
    path: '/vehicles/1/services/*',
    status: 422,
    body: { errors: { notes: ['Zu lang'] } },
  })
  await overlap.getByRole('button', { name: de('btn.confirm') }).click()
  await expect(page.getByText('Zu lang')).toBeVisible()
  await pickDay(field(page, 'label.start_date'), '14')
  await save(page)
  await expect(page.getByText('14.03.2030 08:00')).toBeVisible()
  expect(await office('GET', `/calendar/${kept.id}`)).toMatchObject({ primaryVehicleId: 1 })
})

test('expenses add up, and a refused amount stays as it was typed', async ({ page, school }) => {
  await signIn(page, 'admin', '/vehicles/overview/1/expenses')
  await button(page, 'btn.add').click()
  await choose(page, 'filters.type', de('vehicleExpenseType.CAR_WASH_DETAILING'))
  await pickDay(field(page, 'label.date'), String(new Date().getDate()))
  await field(page, 'label.expense_amount').fill('12,50')
  await school.fail({
    method: 'POST',
    path: '/vehicles/1/expenses',
    status: 422,
    body: { message: 'Gesperrt' },
  })
  await save(page)
  await expect(page.getByText('Gesperrt')).toBeVisible()
  await expect(field(page, 'label.expense_amount')).toHaveValue('12,50')
  await loseAnswers(page, '**/expenses')
  await save(page)
  await expect(page.getByRole('row', { name: new RegExp(de('label.total')) })).toContainText('302,40')
  await pick(
    page.getByRole('combobox', { name: de('label.filter_by_type') }),
    de('vehicleExpenseType.CAR_WASH_DETAILING'),
  )
  await page.keyboard.press('Escape')
  await button(page, 'btn.filter_results').click()
  await expect(page.getByText('289,90')).toHaveCount(0)
  await page.getByRole('link', { name: de('btn.back') }).click()
  await expect(card(page, 'route.vehicleExpenses')).toContainText('12,50')
})

test('a reservation goes to another instructor, and a colleague reads who has the vehicle', async ({
  page,
  school,
  join,
}) => {
  await signIn(page, 'admin', '/vehicles/overview/1/reservations')
  await button(page, 'btn.add').click()
  await choose(page, 'form.teacher', 'Felix Fischer')
  await pickDay(field(page, 'label.date'), String(new Date().getDate()))
  await pickHour(field(page, 'label.start_time'), '20')
  await pickHour(field(page, 'label.end_time'), '22')
  await save(page)
  const row = page.getByRole('row').filter({ hasText: '20:00' })
  await expect(row).toContainText('Felix Fischer')
  await row.getByRole('button', { name: de('btn.edit') }).click()
  await choose(page, 'form.teacher', 'Aylin Schulz')
  // Meanwhile a colleague has it end earlier, which stays.
  const { body } = await school.request('POST /vehicles/1/reservations')
  const office = as(page.request, 'admin')
  await office('PUT', '/vehicles/1/reservations/1', { ...body, timeTo: '21:45' })
  await save(page)
  await expect(row).toContainText('Aylin Schulz')
  await expect(row).toContainText('21:45')

  const colleague = await join('teacher')
  const today = new Date().toLocaleDateString('sv')
  const { id } = await book(page.request, { start: `${today} 20:30:00`, duration: 45 })
  await openStored(colleague, id)
  await colleague
    .getByRole('dialog')
    .first()
    .getByLabel(de('form.primary_vehicle'), { exact: true })
    .press('ArrowDown')
  await expect(
    colleague.getByText(new RegExp(`${de('label.reason_reservation')} - Aylin Schulz`)),
  ).toBeVisible()

  // Who no longer drives the vehicle keeps the reservation, which can only be deleted.
  await office('PATCH', '/vehicles/1/teachers', { teachers: [1] })
  await page.reload()
  await row.getByRole('button', { name: de('btn.edit') }).click()
  await expect(
    dialog(page).getByText(de('messages.warning_reservation_teacher_is_deactivated')),
  ).toBeVisible()
  await expect(action(page, 'btn.save')).toBeDisabled()
  await page.keyboard.press('Escape')

  await school.fail({
    method: 'DELETE',
    path: '/vehicles/1/reservations/*',
    status: 422,
    body: { message: 'Noch gebraucht' },
  })
  await row.getByRole('button', { name: de('btn.delete') }).click()
  await answer(page, 'btn.delete')
  await expect(page.getByText('Noch gebraucht')).toBeVisible()
  await page.getByRole('link', { name: de('btn.back') }).click()
  await expect(card(page, 'route.vehicleReservations')).toContainText('Aylin Schulz')
  await school.change({ school: { isVehicleReservationsEnabled: false } })
  await page.reload()
  await expect(card(page, 'route.vehicleExpenses')).toBeVisible()
  await expect(card(page, 'route.vehicleReservations')).toHaveCount(0)
})

test('an archived vehicle is only looked at until it is brought back', async ({ page, context }) => {
  await signIn(page, 'admin', '/vehicles/overview')
  await act(page, 'Golf', 'btn.archive')
  await answer(page, 'btn.archive')
  await expect(page.getByText('Golf')).toHaveCount(0)

  await page.goto('/vehicles/overview/1')
  const open = page.getByRole('link', { name: `${de('route.vehicleMileage')}: ${de('btn.open')}` })
  await expect(button(page, 'btn.unarchive')).toBeVisible()
  await expect(page.getByText('19300 Km')).toHaveCount(0)
  // Phones have them behind a button.
  if (!isPhone(page))
    for (const name of [de('btn.edit'), `${de('label.assigned_teachers')}: ${de('btn.edit')}`])
      await expect(page.getByRole('button', { name, exact: true })).toBeDisabled()
  await button(page, 'btn.unarchive').click()
  await expect(page.getByText('19300 Km')).toBeVisible()
  await expect(open).toBeVisible()

  // The page before asks for the licences, too, and learns less of them than the filters need.
  const licenses = page.waitForResponse('**/licenses/school')
  await page.goto('/teachers')
  await licenses
  await follow(page, '/vehicles/overview')
  await expect(page.getByText('Golf')).toBeVisible()
  await context.setOffline(true)
  await button(page, 'label.filters').click()
  await page.getByLabel(de('label.filter_by_licenses_groups'), { exact: true }).press('ArrowDown')
  await page.getByRole('option', { name: 'Bus' }).click()
  await page.keyboard.press('Escape')
  await expect(page.getByText('Golf')).toBeVisible()
  await button(page, 'btn.ok').click()
  await expect(page.getByText(de('messages.nothing_matches_filters'))).toBeVisible()
  await page.getByRole('button', { name: `${de('btn.remove')}: Bus` }).click()
  await expect(page.getByText('Golf')).toBeVisible()
})
