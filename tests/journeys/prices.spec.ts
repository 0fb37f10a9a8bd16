/*
 * Follows what a driving school charges: price lists, happy hours, learning materials, service
 * templates, licences for a learning platform and printed goods. Tests fill in dialogs as the
 * office does, and amounts are typed in German notation, so 1.234,5 is shown as 1.234,50. `school`
 * refuses, drops and lists requests, which shows what was sent and how often. Where a change has
 * to reach others, `join` opens a second signed-in page that looks at the same records.
 */
import type { Page } from '@playwright/test'
import { as, book, openStored } from './appointmentDialog'
import {
  action,
  answer,
  beSignedIn,
  button,
  choose,
  chooseLastMonth,
  de,
  dialog,
  expect,
  field,
  follow,
  isPhone,
  loseAnswers,
  pickHour,
  pick,
  picture,
  question,
  signIn,
  tab,
  test,
} from './support'
import { phone, playPhone } from './testPhone'

/**
 * The word boundary keeps B from also finding BE, while the name may go on after the licence, as
 * it does when an icon with a label stands in the tab. The name goes into the pattern unescaped,
 * so it must hold no special characters.
 */
const license = (page: Page, name: string) => page.getByRole('tab', { name: new RegExp(`^${name}\\b`) })
/**
 * Exact, so that a label which is only part of a longer one finds its own field alone.
 */
const amount = (page: Page, key: string) => page.getByRole('textbox', { name: de(key), exact: true })

test('lessons can be booked for a licence when its prices are complete', async ({ page, school, join }) => {
  const office = as(page.request, 'admin')
  // The appointment is made before the price list exists; a colleague opens it later to see which
  // lesson types can be chosen.
  const { id } = await book(page.request, { primaryVehicleId: 1 })
  await signIn(page, 'admin', '/price-lists')
  await button(page, 'btn.new_price_category').click()
  await dialog(page).getByLabel(de('form.name')).fill('Sommer')
  for (const name of ['B', 'A']) await dialog(page).getByText(name, { exact: true }).click()
  await action(page, 'btn.save').click()
  await expect(page).toHaveURL('/price-lists/3')
  await school.change({ users: { student5: { priceCategoryId: 3 } } })

  // Three prices are typed and the others stay empty, so the licence can't be complete after the
  // first save.
  await amount(page, 'one_time_product.basic_amount_full').fill('1.234,5')
  await amount(page, 'one_time_product.basic_amount_partial').fill('600')
  await amount(page, 'lesson_type.normal').fill('70')
  await button(page, 'btn.save').click()
  // Somebody else is faster with one of them, and no price is saved twice.
  await office('POST', '/prices/save', {
    priceCategoryId: 3,
    licenseId: 1,
    isCompleted: false,
    products: [{ id: 2, type: 'one-time-product', price: 500 }],
  })
  await action(page, 'btn.confirm').click()
  // The other two prices are saved although one was taken: 1.234,50 stands as typed, while the 600
  // gives way to the 500 that was stored in between.
  await expect(page.getByRole('checkbox', { name: de('lesson_type.normal') })).toBeChecked()
  await expect(page.getByRole('main').getByText('1.234,50 €')).toBeVisible()
  await expect(page.getByRole('main').getByText('500,00 €')).toBeVisible()
  await expect(license(page, 'B')).toContainText('B')
  await expect(license(page, 'B').getByRole('img', { name: de('label.missing_prices') })).toBeVisible()

  const colleague = await join('teacher')
  const night = colleague.getByRole('option', { name: de('lesson_type.night') })
  await openStored(colleague, id)
  // The arrow key opens the list without choosing, so the mark at the night lesson can be read and
  // the appointment stays as it is.
  await field(colleague, 'form.lesson_type').press('ArrowDown')
  await expect(night).toContainText(de('label.missing_prices'))

  // Nothing more was typed. This second round settles the prices as complete: finishing later
  // can't be chosen any more, and after confirming the mark changes and the save button goes.
  await button(page, 'btn.save').click()
  await expect(dialog(page).getByLabel(de('form.save_but_complete_later'))).toBeDisabled()
  await action(page, 'btn.confirm').click()
  await expect(license(page, 'B').getByRole('img', { name: de('label.prices_complete') })).toBeVisible()
  await expect(button(page, 'btn.save')).toBeHidden()

  // Opens the appointment anew, so the colleague's page works with the completed prices. The night
  // lesson, marked before, can now be chosen and saved.
  await openStored(colleague, id)
  await choose(colleague, 'form.lesson_type', de('lesson_type.night'))
  await action(colleague, 'btn.update').click()
  await answer(colleague, 'btn.update')
  await expect(colleague.getByRole('dialog')).toHaveCount(0)
})

test('typed prices are not lost without a word', async ({ page, school }) => {
  await signIn(page, 'admin')
  // Licences 1 and 4 show up as the tabs B and A. Two are needed, because changing between them is
  // one of the ways to lose a typed price.
  await as(page.request, 'admin')('POST', '/price-categories', { name: 'Sommer', licensesIds: [1, 4] })
  await page.goto('/price-lists')
  await page.getByRole('link', { name: 'Sommer', exact: true }).click()
  const night = amount(page, 'lesson_type.night')
  await night.fill('80')
  await license(page, 'A').click()
  // Cancelling the question keeps both the tab and the price, which is now shown as 80,00.
  await answer(page, 'btn.cancel')
  await expect(license(page, 'B')).toHaveAttribute('aria-selected', 'true')
  await expect(night).toHaveValue('80,00')

  await button(page, 'menu.settings').click()
  await page.getByRole('menuitem', { name: de('btn.add_licenses') }).click()
  await dialog(page).getByText('BE', { exact: true }).click()
  await action(page, 'btn.save').click()
  // Adding a licence saves the list itself. The typed price belongs to another tab and must
  // outlive that, though it was not saved.
  await expect(license(page, 'BE')).toBeVisible()
  await expect(night).toHaveValue('80,00')

  // The link on the page and the browser's history are guarded alike, so both run through the same
  // steps.
  for (const leave of ['link', 'back'])
    await test.step(leave, async () => {
      if (leave === 'back') await page.evaluate(() => history.back())
      else await page.getByRole('link', { name: de('btn.back') }).click()
      await answer(page, 'btn.cancel')
      // The question has to be gone before the next round, or the next answer could hit the old
      // one.
      await expect(question(page)).toBeHidden()
      await expect(night).toHaveValue('80,00')
    })

  await license(page, 'A').click()
  await answer(page, 'btn.leave')
  await expect(license(page, 'A')).toHaveAttribute('aria-selected', 'true')
  // Each licence has its own prices: the field of A is empty and must not take over the 80 dropped
  // at B.
  await expect(night).toHaveValue('')
  // Also what can't be taken was typed.
  await night.fill('12,345')
  await page.getByRole('link', { name: de('btn.back') }).click()
  await answer(page, 'btn.leave')
  await expect(page).toHaveURL('/price-lists')
  // Up to here prices were typed, kept and dropped, but none was sent.
  expect(await school.requests('POST /prices/save')).toHaveLength(0)

  // What was left for later stays so.
  await page.getByRole('link', { name: 'Sommer', exact: true }).click()
  await night.fill('80')
  await button(page, 'btn.save').click()
  await dialog(page).getByLabel(de('form.save_but_complete_later')).check()
  // The prices arrive and only the answer gets lost. The page still has to close the dialog and
  // show 80,00, and the single request counted below shows that it didn't send them a second time.
  await loseAnswers(page, '**/prices/save')
  await action(page, 'btn.confirm').click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(page.getByRole('main').getByText('80,00 €')).toBeVisible()
  await expect(license(page, 'B').getByRole('img', { name: de('label.missing_prices') })).toBeVisible()
  expect(await school.requests('POST /prices/save')).toHaveLength(1)
})

test('the default price list is the one that new students begin with', async ({ page }) => {
  // An init script runs at each page load, so the setting is there for the sign-in as well as for
  // the later visit to the students.
  await page.addInitScript(() => localStorage.setItem('legacyStudentDirectoryPreferred', 'true'))
  await signIn(page, 'admin', '/price-lists')
  const row = (name: string) => page.getByRole('row').filter({ hasText: name })
  // Only a default list offers to be disabled, so the number of these buttons is the number of
  // defaults.
  const marks = page.getByRole('button', { name: de('label.disable_default') })
  await expect(row('Ferienkurs').getByRole('button', { name: de('btn.delete') })).toBeVisible()
  await expect(row('30').getByRole('button', { name: de('btn.delete') })).toBeHidden()
  await row('Ferienkurs')
    .getByRole('button', { name: de('label.enable_default') })
    .click()
  await expect(row('Ferienkurs').getByRole('button', { name: de('label.disable_default') })).toBeVisible()
  // The default moves from one list to the other; a second one beside it would count two here.
  await expect(marks).toHaveCount(1)

  await page.goto('/students')
  await button(page, 'btn.new_student').first().click()
  await tab(page, 'label.payment').click()
  await expect(page.getByRole('combobox', { name: de('form.price_category') })).toHaveValue('Ferienkurs')
})

test('of several happy hours only the one that overlaps is left to be changed', async ({ page, school }) => {
  await signIn(page, 'admin', '/happy-hours')
  const rows = page.getByRole('table').first().getByRole('row')
  await expect(rows).toHaveCount(4)
  // With the last one of a licence its tab goes, for good.
  await license(page, 'A').click()
  await page.getByRole('button', { name: de('btn.delete') }).click()
  await answer(page, 'btn.delete')
  await expect(rows).toHaveCount(3)

  // Works on the dialog that is open at the time of the call, so it serves both the first times
  // and the corrected ones.
  const pickTime = (key: string, hour: string) =>
    pickHour(dialog(page).getByLabel(de(key), { exact: true }), hour)
  const addLicense = async (name: string) => {
    await action(page, 'btn.add_licenses').click()
    await page.getByRole('menuitem', { name, exact: true }).click()
  }

  await button(page, 'label.create_happy_hour').click()
  await choose(page, 'label.days', de('days.monday'))
  await pickTime('filters.from', '6')
  await pickTime('filters.to', '7')
  await addLicense('B')
  const car = dialog(page).getByRole('region', { name: 'B', exact: true })
  const create = action(page, 'btn.create')
  for (const lesson of ['normal', 'night']) {
    // The create button is pressed while the discount of the chosen lesson is still empty. Both
    // presses must be stopped in the page, as the empty request list further down shows.
    await pick(car.getByRole('combobox', { name: de('label.lesson_types') }), de(`lesson_type.${lesson}`))
    // Nothing is made without its discount.
    await create.click()
    await car.getByRole('textbox', { name: de(`lesson_type.${lesson}`) }).fill('12,5')
  }
  // Copies what was entered for B to A. Two lessons for two licences make four happy hours to be
  // created at once.
  await car.getByRole('button', { name: de('label.take_over_for') }).click()
  await page.getByRole('menuitem', { name: 'A', exact: true }).click()

  expect(await school.requests('POST /school/happy-hours')).toHaveLength(0)
  await school.fail({ path: '/school/happy-hours', mode: 'drop', times: 99 })
  await create.click()
  await expect(page.getByText(de('messages.no_internet_connection'))).toBeVisible()
  // After the failed attempt both licences are still in the dialog, so nothing has to be entered
  // again.
  await expect(dialog(page).getByRole('region')).toHaveCount(2)
  await school.mend()

  await create.click()
  // A dropped request leaves open whether it was carried out, so the page asks before it sends the
  // same once more.
  await answer(page, 'btn.resend')
  await expect(dialog(page).getByText(de('alert.happy_hours_overlaps'))).toBeVisible()
  await expect(dialog(page).getByRole('row')).toHaveCount(2)
  await dialog(page)
    .getByRole('button', { name: de('close') })
    .click()
  // Of the four, three were created, and the table grows from three rows to six. The dialog keeps
  // only B with a single lesson, the one that overlaps.
  await expect(dialog(page).getByRole('region')).toHaveCount(1)
  await expect(car.getByRole('textbox')).toHaveCount(1)
  await expect(rows).toHaveCount(6)

  // The end is moved first. From 6 to 7 it becomes 6 to 14 and then 13 to 14; the other way round
  // the start at 13 would for a while lie after the end at 7.
  await pickTime('filters.to', '14')
  await pickTime('filters.from', '13')
  await create.click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  // The one that was left makes the seventh row. Had the dialog sent the other three again, there
  // would be more rows or another refusal.
  await expect(rows).toHaveCount(7)
})

/**
 * Shared by the two tests below. The text under `errors` belongs to the price and is the one they
 * look for in the dialog.
 */
const refusal = { status: 422, body: { message: 'Gesperrt', errors: { price: ['Zu teuer'] } } }

test('a learning material can be billed to students of its price list', async ({ page, school }) => {
  await signIn(page, 'admin', '/price-lists/1')
  await button(page, 'btn.new_learning_material').click()
  await dialog(page).getByLabel(de('form.name')).fill('Simulator für daheim')
  await dialog(page).getByLabel(de('form.price')).fill('1.234,5')
  // Limited to POST, so reading the same path goes on working. With no `times` given, it meets the
  // first attempt and lets the second through.
  await school.fail({ method: 'POST', path: '/learning-materials', ...refusal })
  await action(page, 'btn.create').click()
  await expect(dialog(page).getByText('Zu teuer')).toBeVisible()
  // The refused price stays in the field, already in its full form, and the next click sends it
  // without typing.
  await expect(dialog(page).getByLabel(de('form.price'))).toHaveValue('1.234,50')
  await action(page, 'btn.create').click()
  await expect(page.getByRole('listitem').filter({ hasText: 'Simulator für daheim' })).toContainText(
    '1.234,50 €',
  )

  await page.goto('/students/2/finances')
  await expect(page.getByText(de('label.history'), { exact: true })).toBeVisible()
  // On a phone the button for the withdrawal is reached through the menu of actions.
  if (isPhone(page)) await button(page, 'label.actions').click()
  await button(page, 'btn.withdraw').click()
  await choose(page, 'form.licence', /^B/)
  await choose(page, 'label.products', /Simulator für daheim/)
  // Choosing the material fills in its price; nobody types the amount here.
  await expect(dialog(page).getByLabel(de('form.amount'))).toHaveValue('1.234,50')
})

test('a service template can be billed to students of its licence', async ({ page, school }) => {
  await signIn(page, 'admin', '/service-templates')
  await button(page, 'label.create').click()
  await dialog(page).getByLabel(de('label.description')).fill('Ferienfahrschule')
  await dialog(page).getByLabel(de('label.cost')).fill('1.234,5')
  await choose(page, 'label.tax_rate', '19%')
  await choose(page, 'label.license', 'B')
  await school.fail({ method: 'POST', path: '/student-service-templates', ...refusal })
  await action(page, 'btn.save').click()
  await expect(dialog(page).getByText('Zu teuer')).toBeVisible()
  await action(page, 'btn.save').click()
  await expect(page.getByRole('row').nth(1)).toContainText('1.234,50 €')
  const sent = await school.requests('POST /student-service-templates')
  // The last request is the accepted one, after the refused first. What was typed and chosen as
  // text is sent as numbers: 1.234,5 becomes 1234.5, 19% becomes 19, and B becomes licence 1. A
  // new template has no id yet.
  expect(sent.at(-1)?.body).toMatchObject({ id: null, price: 1234.5, taxRate: 19, licenseId: 1 })

  await page.goto('/students/2/invoices')
  await chooseLastMonth(page)
  await button(page, 'btn.filter_results').click()
  // Waits until the list was asked for with both ends of the period. Only then does the new
  // service meet a list that is limited to last month.
  await expect.poll(async () => (await school.query('GET /students/2/services'))?.dates).toHaveLength(2)
  await button(page, 'btn.new_service').click()
  await choose(page, 'label.description', /Ferienfahrschule/)
  await expect(dialog(page).getByLabel(de('label.cost'))).toHaveValue('1.234,50')
  await action(page, 'btn.save').click()
  const entered = page.getByRole('main').getByText('Ferienfahrschule')
  await expect(entered).toBeVisible()
  // It stays whatever the period, also when somebody else's brings the list anew.
  const date = new Date()
  // Day 0 is the last day of the month before, so 15 March becomes the end of February. This puts
  // the copies into the chosen period.
  date.setDate(0)
  // The Swedish format writes year, month and day with hyphens in local time. `toISOString` would
  // go by UTC and could name another day around midnight.
  const copies = { date: date.toLocaleDateString('sv'), description: 'Kopien', price: 5, taxRate: 19 }
  await as(page.request, 'admin')('POST', '/students/2/services', copies)
  // Once the copies are seen, the list has been brought up to date, and the check after it tells
  // whether the page's own entry outlived that.
  await expect(page.getByRole('main').getByText('Kopien')).toBeVisible()
  await expect(entered).toBeVisible()
})

test('a licence for the learning platform costs credits, and gives them back', async ({
  page,
  school,
  join,
}) => {
  const colleague = await join('admin')
  // Read on the colleague's page, so each step also shows that the new number gets there without a
  // reload. It has to match exactly, or 39 would also be found in 139.
  const credits = (count: number) =>
    colleague.getByRole('button', { name: `${de('label.available_credits')}: ${count}`, exact: true })
  await beSignedIn(page, 'admin')
  // Uses `panel`, which is declared further down. That works because the function is first called
  // after that line has run; a call placed above it would throw.
  const openPanel = async (id: number) => {
    await page.goto(`/students/${id}`)
    if (isPhone(page))
      await page
        .getByRole('main')
        .getByRole('button', { name: de('label.actions') })
        .click()
    await panel.getByRole('button').first().click()
  }
  const panel = page.getByRole('group', { name: de('route.redazIdoVurez'), exact: true })
  const inPanel = (key: string) => panel.getByRole('button', { name: de(`redazidovurez.${key}`) })

  await openPanel(2)
  await expect(panel).toContainText(de('label.disabled'))
  await inPanel('register_license').click()
  await expect(action(page, 'btn.register')).toBeDisabled()
  await choose(page, 'form.licenses', 'B')
  await choose(page, 'form.language', de('languages.de'))
  // The blank at the end is typed on purpose; the address must be sent without it.
  await field(page, 'form.email').fill('anna@example.com ')
  await action(page, 'btn.register').click()
  await expect(panel).toContainText(de('label.enabled'))
  const { body } = await school.request('POST /redazidovurez/license-codes/register')
  expect(body.login).toBe('anna@example.com')
  await expect(panel).toContainText('PM-')
  await expect(credits(39)).toBeVisible()

  await inPanel('renew_license').click()
  await expect(dialog(page)).toContainText(de('redazidovurez.renewals_possible', { count: 4 }))
  await action(page, 'btn.renew').click()
  // A renewal costs one credit, from 39 to 38. Taking the licence back returns three, which makes
  // 41.
  await expect(credits(38)).toBeVisible()

  await inPanel('revoke_license').click()
  await answer(page, 'redazidovurez.revoke_license')
  await expect(panel).toContainText(de('label.disabled'))
  await expect(credits(41)).toBeVisible()

  // Whatever the status: what a colleague has taken back is gone.
  const gone = { message: 'Nicht mehr zugewiesen', code: 'redazidovurez.license.not.assigned' }
  // The first visit to student 3 is told that the licence is gone. The panel then offers to
  // register and shows no error.
  await school.fail({ path: '/redazidovurez/license-codes/3', status: 400, body: gone })
  await openPanel(3)
  await expect(inPanel('register_license')).toBeVisible()
  await expect(page.getByText(gone.message)).toHaveCount(0)
  // The second visit gets the real answer, and the code is there again, so the page didn't hold on
  // to the first one.
  await openPanel(3)
  await expect(panel).toContainText('PM-')
  await expect(inPanel('renew_license'), 'four times are enough').toHaveCount(0)
  await follow(page, '/students/4')
  // Going from one student to the next must not leave the code of the first in the panel.
  await expect(panel.getByText('PM-')).toHaveCount(0)
  // With this status the dialog still opens, but says that no licence can be given. In demo mode,
  // further down, the button itself is locked.
  await school.change({ users: { student4: { educationStatus: 'registered' } } })
  await openPanel(4)
  await inPanel('register_license').click()
  await expect(dialog(page).getByText(de('label.license_assignation_not_possible'))).toBeVisible()

  await school.change({ school: { isDemoModeEnabled: true } })
  await openPanel(2)
  await expect(inPanel('register_license')).toBeDisabled()
})

test.describe('the account at the learning platform', () => {
  // A locator for the button, not a step: the tests below click it themselves.
  const open = (page: Page) => button(page, 'redazidovurez.open_learning_app')
  async function unfold(page: Page) {
    await signIn(page, 'student')
    await page.getByRole('button', { name: de('redazidovurez.learning_app_credentials') }).click()
    await expect(open(page)).toBeVisible()
  }

  test('is copied without being shown, and leads to the website', async ({ page, context }) => {
    // Set on the context and not on the page, because the website opens in a window of its own.
    // The answer is empty, so nothing is loaded from outside.
    await context.route('https://example.com/**', (route) => route.fulfill({ body: '' }))
    await context.grantPermissions(['clipboard-read', 'clipboard-write'])
    await unfold(page)
    // Thirteen dots stand for a password of eight characters, so even its length stays hidden. The
    // clipboard gets the real one.
    await expect(page.getByText('•'.repeat(13))).toBeVisible()
    await page.getByRole('button', { name: `${de('form.copy')}: ${de('form.password')}` }).click()
    await expect(page.getByText(de('label.copied_to_clipboard'))).toBeVisible()
    expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('K7M2Q9XA')
    // Waiting for the window begins together with the click; begun after it, the event could
    // already be over.
    const [website] = await Promise.all([page.waitForEvent('popup'), open(page).click()])
    await expect.poll(() => website.url()).toContain('example.com/learn')
  })

  test('leads to the app where a phone has it', async ({ page }) => {
    await playPhone(page)
    await unfold(page)
    await open(page).click()
    // On a phone that has the app, the device is asked to launch it.
    await expect
      .poll(() => phone(page, (device) => device.log))
      .toContain('launch de.revuzavave.clicklearn.forms')
  })
})

test('a double click orders once, and a refused order can be sent again', async ({ page, school }) => {
  // The school needs an address of its own, since the form for another one starts out with it.
  await school.change({
    school: { invoiceStreet: 'Kai', invoiceHouseNr: '3', invoicePostcode: '20359', invoiceCity: 'Hamburg' },
  })
  await signIn(page, 'admin', '/print-media')
  await page.getByRole('button', { name: new RegExp(de('print_media.sticker_title')) }).click()
  const next = action(page, 'btn.next')
  // The first step can't be left before a pack and a logo option are chosen.
  await expect(next).toBeDisabled()
  await dialog(page).getByLabel(de('print_media.pack_500'), { exact: true }).check()
  await dialog(page).getByLabel(de('print_media.with_logo')).last().check()
  await next.click()
  await dialog(page).locator('input[type=file]').setInputFiles(picture)
  await next.click()
  await dialog(page).getByLabel(de('print_media.other_address')).check()
  const street = dialog(page).getByLabel(de('form.street'))
  await expect(street.last()).toHaveValue('Kai')
  // Only the street is replaced. The number comes from the school's address, so the summary reads
  // Deich 3.
  await street.last().fill('Deich')
  await next.click()

  const order = action(page, 'print_media.order_now')
  await school.fail({
    method: 'POST',
    path: '/school/print-media',
    status: 422,
    body: { message: 'Gesperrt' },
  })
  await order.click()
  // After the refusal the dialog still stands at the summary with all that was entered, so the
  // order can go out again from there.
  await expect(page.getByText('Gesperrt')).toBeVisible()
  await expect(dialog(page).getByText('Deich 3')).toBeVisible()
  // Clears the record of the refused order, so the count below holds the double click alone.
  await school.forgetRequests()
  await order.dblclick()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  await expect(page.getByRole('main').getByText('23,79')).toHaveCount(1)
  const sent = await school.requests('POST /school/print-media')
  expect(sent).toHaveLength(1)
  // Numbers and yes or no arrive as text beside the logo file, so 500 or true without quotes would
  // not match.
  expect(sent[0]!.body).toMatchObject({
    flyers: 'false',
    stickers: { amount: '500', withLogo: 'true', logoFile: { name: picture.name } },
    deliveryAddressStatus: 'true',
    price: { deliveryPrice: '5.99' },
  })
})
