/*
 * Follows money through the app in a browser: services become invoices, invoices are sent,
 * cancelled, archived and read by those they concern, and payments are traced up to the payout.
 * Tests set the starting state through `school`, work the page, and often use `join` for a second
 * person whose page must show the result. Refusals and lost answers are arranged right before the
 * step they are meant for, so the order of these lines matters.
 */
import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { unzipSync } from 'fflate'
import { as } from './appointmentDialog'
import {
  answer,
  beSignedIn,
  button,
  choose,
  de,
  dialog,
  expect,
  follow,
  loseAnswers,
  openDrawer,
  question,
  signIn,
  test,
} from './support'

/** Adds a service to those of the student whose page is open. */
async function addService(page: Page, description: string, cost: string, taxRate: string) {
  // Expects the invoices page of the student to be open. It returns once the dialog has closed,
  // which does not prove that an answer arrived: the first caller loses that answer, and the
  // dialog must close all the same.
  await button(page, 'btn.new_service').click()
  const form = dialog(page, 'label.add_service')
  await form.getByRole('combobox', { name: de('label.description') }).fill(description)
  await form.getByLabel(de('label.cost')).fill(cost)
  await choose(page, 'label.tax_rate', taxRate)
  await form.getByRole('button', { name: de('btn.save') }).click()
  await expect(form).toBeHidden()
}

test('two services of a student become an invoice, and a refusal loses nothing', async ({
  page,
  school,
  join,
}) => {
  await school.change({ users: { student: { balance: 500, invoiceAddressId: 1 } } })
  await signIn(page, 'admin', '/students/1/invoices')
  // The first one is entered, but its answer is lost: it must not be entered again.
  const address = '**/students/1/services'
  // Just the POST is held, other requests to this address pass on. `route.fetch` hands it to the
  // service, so the entry is really made, while its response never reaches the page.
  await page.route(address, async (route) => {
    if (route.request().method() !== 'POST') return route.fallback()
    await route.fetch()
    // A colleague books something: the news of it brings this one, too.
    await school.change({ users: { student: { balance: 450 } } })
    // The abort waits for the row. When the page learns of the failure, the entry is already in
    // its list, and a repeated one would raise the count below to 2.
    await expect(page.locator('tr', { hasText: 'Lehrbuch' })).toBeVisible()
    await route.abort()
  })
  await addService(page, 'Lehrbuch', '10,70', '7%')
  await expect(page.getByRole('row', { name: 'Lehrbuch' })).toHaveCount(1)
  // With the handler still in place, the second service would lose its answer as well.
  await page.unroute(address)
  await addService(page, 'Beratung', '119,00', '19%')
  // The head of the table is a row, too, so 5 rows mean 4 services. The page behind the back link
  // must name the same number.
  const unbilled = (await page.getByRole('row').count()) - 1
  // What comes from a lesson stays as long as the lesson.
  await expect(page.getByRole('button', { name: `${de('btn.delete')}: ` })).toHaveCount(2)
  const teacher = await join('teacher', '/students/1/invoices')
  // The row is awaited first, because a page that is still loading has no invoice button either
  // and would pass the next check too early.
  await expect(teacher.getByRole('row', { name: 'Beratung' })).toBeVisible()
  await expect(button(teacher, 'label.create_invoice')).toHaveCount(0)
  await page.getByRole('link', { name: de('btn.back'), exact: true }).click()
  await expect(page.getByText(`${de('label.unbilled_services')}: ${unbilled}`, { exact: true })).toBeVisible()
  await page.goBack()
  // A click selects the row. Just these two go into the invoice, so its total is known however
  // many other services are open.
  for (const name of ['Lehrbuch', 'Beratung']) await page.getByRole('row', { name }).click()
  await button(page, 'label.create_invoice').click()

  const form = dialog(page, 'label.create_invoice')
  const company = form.getByLabel(de('form.company'))
  await expect(company).toHaveValue('Meier GmbH')
  // Costs are entered gross and the tax is taken out of them: 10,70 at 7% gives 10,00 and 0,70,
  // and 119,00 at 19% gives 100,00 and 19,00. `\s` also accepts a non-breaking space before the
  // euro sign.
  await expect(form.getByRole('row', { name: /^7%/ })).toHaveText(/10,00\s€.*0,70\s€.*10,70\s€/)
  await expect(form.getByRole('row', { name: /^19%/ })).toHaveText(/100,00\s€.*19,00\s€.*119,00\s€/)
  await expect(form.getByRole('row', { name: de('label.invoice_total') })).toContainText('129,70')

  // A name that differs from the preset one shows after the refusal whether the input was kept or
  // the form was filled anew.
  await company.fill('Meier und Söhne')
  const errors = { clientName: ['Wer ist das?'] }
  await school.fail({ method: 'POST', path: '/invoices', status: 422, body: { message: 'Nein', errors } })
  await form.getByRole('button', { name: de('btn.save') }).click()
  await expect(form.getByText('Wer ist das?')).toBeVisible()
  await expect(company).toHaveValue('Meier und Söhne')
  await form.getByRole('button', { name: de('btn.save') }).click()
  await expect(page).toHaveURL(/\/invoices\/\d+$/)
  await expect(page.getByRole('heading', { name: /^RE-/ })).toBeVisible()
  await expect(page.getByText('Meier und Söhne')).toBeVisible()
})

test('a debt stands against an invoice until it is paid @slow-news', async ({ page, school, join }) => {
  // One cent is the smallest possible debt, so this tries the border right below zero.
  await school.change({ users: { student: { balance: -0.01 } } })
  await signIn(page, 'admin', '/students/1/invoices')
  const copies = { date: '2026-01-13', description: 'Kopien', price: 5, taxRate: 19, licenseId: 1 }
  // The list must be there before the service is posted outside the form. Nothing reloads the page
  // afterwards, so the row has to appear by itself.
  await expect(page.getByRole('checkbox', { name: de('label.all') })).toBeVisible()
  await as(page.request, 'admin')('POST', '/students/1/services', copies)
  await expect(page.getByRole('row', { name: 'Kopien' })).toBeVisible()
  await page.getByRole('checkbox', { name: de('label.all') }).click()
  const create = button(page, 'label.create_invoice')
  await expect(create).toBeDisabled()
  await button(page, 'btn.remind_student').click()
  await expect(page.getByText(de('messages.reminder_sent'))).toBeVisible()

  // The student pays on a separate page while the office page stays open. Its button must become
  // usable there without a reload.
  const student = await join('student', '/balance')
  await student.getByLabel(de('label.enter_money_amount')).fill('50,00')
  await button(student, 'btn.continue_to_checkout').click()
  await student.getByRole('button', { name: 'Pay' }).click()
  await expect(create).toBeEnabled()
  await expect(button(page, 'btn.remind_student')).toBeHidden()
})

test('an invoice without a student is written, sent twice and cancelled', async ({ page, school }) => {
  await signIn(page, 'admin', '/invoices')
  await button(page, 'btn.create').click()
  const form = dialog(page, 'label.create_invoice')
  await form.getByRole('button', { name: de('label.change_address') }).click()
  await page.getByRole('radio', { name: 'Jobcenter Altona' }).dblclick()
  await form.getByLabel(de('form.email')).fill('amt@example.com')
  await expect(form.getByRole('button', { name: de('btn.save') })).toBeDisabled()
  // Dates the item that is being entered, whose field is the last one with this label. It is
  // needed once for each item, as adding the first leaves the date empty again.
  const pickToday = async () => {
    await form
      .getByRole('textbox', { name: de('label.date'), exact: true })
      .last()
      .click()
    const today = new Date().toLocaleDateString('de-DE', { day: 'numeric', month: 'long' })
    await dialog(page, 'label.date').getByRole('button', { name: today }).click()
  }
  await pickToday()
  await form.getByLabel(de('label.description')).fill('Gutachten')
  await choose(page, 'label.tax_rate', '19%')
  await form.getByLabel(de('label.cost')).fill('119,00')
  await expect(form.getByText(/Netto 100,00/)).toBeVisible()
  await form.getByRole('button', { name: de('btn.add') }).click()
  // One that was not added belongs to it, too, as soon as it is whole.
  await choose(page, 'label.tax_rate', '7%')
  await form.getByLabel(de('label.description')).fill('Fahrtkosten')
  await form.getByLabel(de('label.cost')).fill('34,9')
  // The second item lacks just its date. Saving must point to that gap instead of quietly leaving
  // the item out.
  await form.getByRole('button', { name: de('btn.save') }).click()
  await expect(
    form.getByText(de('validation.rules.required', { _field_: de('label.date') }), { exact: true }),
  ).toBeVisible()
  await pickToday()
  // It must not be written again.
  await loseAnswers(page, '**/studentless-invoices')
  await form.getByRole('button', { name: de('btn.save') }).click()

  await expect(page.getByRole('heading', { name: /^RE-/ })).toBeVisible()
  // The added item of 119,00 and the 34,90 still standing in the fields make 153,90. Without the
  // second item it would be 119,00.
  await expect(page.getByText('153,90').first()).toBeVisible()
  await button(page, 'btn.send').click()
  await expect(page.getByText(de('label.invoice_sent'))).toBeVisible()
  await button(page, 'btn.send').click()
  await expect(question(page)).toContainText(de('label.invoice_already_sent'))
  await answer(page, 'btn.send')
  // Polled, because a mail may arrive after the page has reported success. The whole list is
  // compared, so a single mail or another recipient does not pass.
  await expect
    .poll(async () => (await school.mails()).map(({ to }) => to))
    .toEqual(Array(2).fill('amt@example.com'))
  await button(page, 'btn.cancel_invoice').click()
  await expect(question(page)).toContainText(de('label.studentless_invoice_cancellation_description'))
  await answer(page, 'btn.cancel_invoice')
  await expect(page.getByText(de('label.this_invoice_was_canceled'))).toBeVisible()
  await expect(button(page, 'btn.send')).toBeHidden()
  await expect(page.getByTitle(de('label.mark_as_paid'))).toHaveClass(/disabled/)
  await page.goto('/invoices?filters[isCanceled]=1')
  await page
    .getByRole('button', { name: new RegExp(`^${de('label.actions')}`) })
    .first()
    .click()
  for (const key of ['btn.send', 'btn.cancel_invoice'])
    await expect(page.getByRole('menuitem', { name: de(key) })).toHaveClass(/disabled/)
})

test('invoices of two pages go into one archive, or none does', async ({ page, school }) => {
  await signIn(page, 'admin', '/invoices?filters[isCanceled]=0')
  // A locator searches anew at each use, so after turning the page `boxes` stands for the
  // checkboxes of the second page.
  const boxes = page.getByRole('checkbox', { name: /^RE-/ })
  await boxes.nth(0).click()
  await boxes.nth(1).click()
  await page.getByRole('button', { name: 'Nächste Seite' }).click()
  await expect(page).toHaveURL(/page=2/)
  // The second box of the first page was ticked. If the selection went by position instead of by
  // invoice, this one would be ticked as well.
  await expect(boxes.nth(1)).not.toBeChecked()
  await boxes.nth(0).click()
  const archive = page.getByRole('button', { name: `${de('btn.create_archive')} (3)` })
  // The wait for the download begins before the click, since a quick download could otherwise be
  // missed.
  const [file] = await Promise.all([page.waitForEvent('download'), archive.click()])
  expect(file.suggestedFilename()).toBe('Rechnungen_3.zip')
  // `unzipSync` returns the unpacked bytes by file name. The first five bytes of an entry must be
  // the signature of a PDF, so error texts packed under proper names would fail.
  const documents = Object.values(unzipSync(await readFile(await file.path())))
  expect(documents.map((one) => Buffer.from(one).toString('latin1', 0, 5))).toEqual(Array(3).fill('%PDF-'))

  await school.fail({ path: '/invoices/*', status: 422, body: { message: 'Kaputt' } })
  // Counting begins after the successful archive. The message is awaited before the count is read,
  // as 0 would otherwise hold merely because nothing had happened yet.
  let files = 0
  page.on('download', () => files++)
  await archive.click()
  await expect(page.getByText('Kaputt')).toBeVisible()
  expect(files).toBe(0)
})

test('a student reads what was paid, and is warned of what was cancelled', async ({ page, join }) => {
  await beSignedIn(page, 'admin')
  // Opens the first invoice of a group and returns its number from the heading, trimmed, because
  // it later serves to find buttons and to form a file name.
  const open = async (state: string) => {
    await page.goto('/students/1/documents')
    await page
      .getByRole('group', { name: de(state) })
      .getByRole('button')
      .first()
      .click()
    await expect(page.getByRole('heading', { name: /^RE-/ })).toBeVisible()
    return (await page.getByRole('heading', { name: /^RE-/ }).textContent())!.trim()
  }
  await loseAnswers(page, /\/invoices\/\d+$/)
  const canceled = await open('label.other_invoices')
  await button(page, 'btn.cancel_invoice').click()
  await answer(page, 'btn.cancel_invoice')
  await expect(page.getByRole('link', { name: de('btn.to_services') })).toBeVisible()
  const paid = await open('label.open_invoices')
  await button(page, 'label.mark_as_paid').click()
  await dialog(page, 'label.mark_as_paid')
    .getByRole('button', { name: de('btn.save') })
    .click()
  await expect(button(page, 'label.mark_as_paid')).toBeHidden()
  await expect(page.getByText(de('messages.no_internet_connection'))).toHaveCount(0)

  const teacher = await join('teacher', '/students/1/documents')
  await expect(teacher.getByText(paid)).toBeVisible()
  await expect(teacher.getByRole('button', { name: paid }), 'its page is for the office').toHaveCount(0)

  const student = await join('student', '/documents')
  // The cancelled invoice leads to a notice, while the same kind of button starts a download for
  // the paid one.
  await student.getByRole('button', { name: canceled }).click()
  await expect(student.getByText(de('label.this_invoice_was_canceled'))).toBeVisible()
  const [file] = await Promise.all([
    student.waitForEvent('download'),
    student.getByRole('button', { name: paid }).click(),
  ])
  expect(file.suggestedFilename()).toBe(`${paid}.pdf`)
})

test('a parent has the invoices of the child', async ({ page }) => {
  // The init script runs before the scripts of the page, so the app finds the chosen child at its
  // first start.
  await page.addInitScript(() => localStorage.setItem('parentSelectedStudentId', '2'))
  await signIn(page, 'parent', '/documents')
  const [file] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name: /RE-/ }).first().click(),
  ])
  expect(file.suggestedFilename()).toMatch(/^RE-.+\.pdf$/)
})

test('without invoicing no page and no menu offers invoices', async ({ page, school }) => {
  await school.change({ school: { isInvoicesAutomationEnabled: true } })
  await signIn(page, 'admin', '/settings/invoices')
  // What is no longer offered is no change to ask about.
  await page.getByRole('radio').first().check()
  const isOn = page.getByRole('checkbox', { name: de('label.enable_invoicing'), exact: true })
  // The first click is refused and the checkbox must stay on, as nothing was changed. The second
  // click goes through.
  await school.fail({ path: '/school/settings/invoicing', status: 422, body: { message: 'Gesperrt' } })
  await isOn.click()
  await expect(page.getByText('Gesperrt')).toBeVisible()
  await expect(isOn).toBeChecked()
  await isOn.click()
  await expect(page.getByText(de('messages.successfully_updated'))).toBeVisible()
  await expect(isOn).not.toBeChecked()
  await expect(page.getByText(de('label.enable_invoicing_automation'))).toBeHidden()

  await follow(page, '/invoices')
  await expect(page).toHaveURL(/\/dashboard$/)
  await openDrawer(page)
  await page.getByRole('button', { name: de('route.finances') }).click()
  // The payments link shows that the group has opened. Only then does a count of 0 for the
  // invoices link mean anything.
  await expect(page.getByRole('link', { name: de('route.payments') })).toBeVisible()
  await expect(page.getByRole('link', { name: de('route.invoices') })).toHaveCount(0)
  await page.goto('/students/1/invoices')
  await expect(page).toHaveURL(/\/students\/1$/)
  await expect(page.getByRole('heading', { name: de('label.finances') })).toBeVisible()
  await expect(page.getByRole('heading', { name: de('label.invoices') })).toHaveCount(0)
})

test('what students pay by card and in cash is listed, up to its payout to the bank', async ({
  page,
  school,
  join,
}) => {
  // Two changes in a row leave a known cash payment: 53,50 - 20,00 = 33,50, which the cash filter
  // must show below.
  await school.change({ users: { student: { balance: 20 } } })
  await school.change({ users: { student: { balance: 53.5 } } })
  const student = await join('student', '/balance')
  await student.getByLabel(de('label.enter_money_amount')).fill('77,00')
  await button(student, 'btn.continue_to_checkout').click()
  await student.getByRole('button', { name: 'Pay' }).click()
  await expect(student.getByText(de('messages.payment_succeeded'))).toBeVisible()

  await signIn(page, 'admin', '/payments')
  const table = page.getByRole('table')
  // Reads the first amount of a row from German notation: "1.234,50 €" becomes 1234.5. A row
  // without an amount counts as 0.
  const amountIn = (row: string) =>
    Number((/(-?[\d.]+,\d\d)\s€/.exec(row)?.[1] ?? '0').replaceAll('.', '').replace(',', '.'))
  /** The head, a line for each day above its payments, and the sum at the end. */
  async function expectSums() {
    // `allInnerTexts` does not wait, so callers first wait for an amount that belongs to the
    // filtered list.
    const rows = await table.getByRole('row').allInnerTexts()
    const euros = rows.map(amountIn)
    const isDay = (row: string) => /^\s*\d\d\.\d\d\.\d{4}/.test(row)
    const total = euros.at(-1)!
    // Adds up either the lines of the days or the payments. `slice` drops the head, hence
    // `rows[index + 1]` for the same row, and the total. A day of 110,50 above payments of 77,00
    // and 33,50 gives 110,50 both ways, like the last line.
    const sum = (ofDays: boolean) =>
      euros
        .slice(1, -1)
        .reduce((sum, amount, index) => (isDay(rows[index + 1]!) === ofDays ? sum + amount : sum), 0)
    expect(sum(true)).toBeCloseTo(total, 2)
    expect(sum(false)).toBeCloseTo(total, 2)
  }
  await page.getByRole('combobox', { name: de('label.filter_by_user') }).fill('Mila Meyer')
  await page.getByRole('option', { name: 'Mila Meyer' }).click()
  await page.keyboard.press('Escape')
  await button(page, 'btn.filter_results').click()
  await expect.poll(() => school.query('GET /school/payments')).toMatchObject({ selectedUsers: ['1'] })
  await expect(table.getByText('77,00 €').first()).toBeVisible()
  await expect(table.getByRole('link', { name: 'Mila Meyer' })).toHaveCount(2)
  await expectSums()

  await choose(page, 'label.payment_type', de('label.cash_payments'))
  await button(page, 'btn.filter_results').click()
  await expect(table.getByText('33,50 €').first()).toBeVisible()
  await expectSums()

  await choose(page, 'label.payment_type', de('label.online_payments'))
  await button(page, 'btn.filter_results').click()
  const view = table.getByRole('link', { name: new RegExp(`^${de('label.view')}: `) })
  await view.first().click()
  const title = page.getByRole('heading', { name: /#\d+$/ })
  const first = await title.textContent()
  await view.first().click()
  await expect(title).not.toHaveText(first!)

  await page.goto('/payouts')
  await page.getByText(de('payout_status.paid')).first().click()
  await expect(page.getByRole('heading', { name: de('label.summary') })).toBeVisible()
  // It is read again once the connection is back, and a refusal takes it from nobody.
  await school.fail({ path: '/school/payouts/*', status: 503 })
  await school.cutConnections(0)
  // The refused reading must have happened before the download is tried. Otherwise the button
  // would be pressed before there was anything to survive.
  await expect.poll(async () => (await school.requests()).some(({ status }) => status === 503)).toBe(true)
  const [report] = await Promise.all([page.waitForEvent('download'), button(page, 'btn.download').click()])
  expect(report.suggestedFilename()).toMatch(/^Umsätze veltaro — \d\d\.\d\d\.\d{4}\.pdf$/)
})

test('a payment account gets its bank; one that could not be loaded is not opened a second time', async ({
  page,
  school,
  join,
}) => {
  await school.change({ paymentAccount: { isOpen: true, isComplete: false, banks: [] } })
  const student = await join('student', '/balance')
  // The history proves that the page has loaded, so the missing checkout button is due to the
  // incomplete account.
  await expect(student.getByText(de('label.history'), { exact: true })).toBeVisible()
  await expect(button(student, 'btn.continue_to_checkout')).toHaveCount(0)
  await beSignedIn(page, 'admin')
  // Set after signing in and before the settings open, so that their first reading of the account
  // fails already. The high number covers repeated attempts.
  await school.fail({ path: '/stripe/account-info', status: 503, times: 9 })
  await page.goto('/settings/payments')
  await expect(page.getByRole('main').getByText(de('messages.loading_failed'))).toBeVisible()
  await expect(button(page, 'btn.start_account_creation')).toBeHidden()
  await school.mend()
  // It may be read anew by itself just then.
  const again = page.getByRole('alert').getByRole('button', { name: de('btn.try_again') })
  // The button may vanish between the look and the click. Short timeouts let such a round fail
  // quickly, and `toPass` starts another.
  await expect(async () => {
    if (await again.isVisible()) await again.click({ timeout: 1000 })
    await expect(button(page, 'btn.continue_account_creation')).toBeVisible({ timeout: 2000 })
  }).toPass()

  // In an app one comes back from the provider to the page as it was.
  await school.change({ paymentAccount: { isOpen: true, isComplete: true, banks: [] } })
  // Stands for coming back to the tab: the completed account must show without a reload.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  const connect = button(page, 'btn.connect_bank_account')
  await connect.click()
  const form = dialog(page, 'label.connect_bank_account')
  const iban = form.getByLabel(de('form.account_number'))
  await iban.fill('DE89370400440532013000')
  await school.fail({ path: '/stripe/create-external-account', mode: 'drop', times: 9 })
  const save = form.getByRole('button', { name: de('btn.save') })
  await save.click()
  await expect(page.getByText(de('messages.no_internet_connection'))).toBeVisible()
  await expect(iban).toHaveValue('DE89370400440532013000')
  await school.mend()
  await save.click()
  // After a dropped request it is unknown whether the service acted on it, so saving again has to
  // be confirmed.
  await answer(page, 'btn.resend')
  await expect(form).toBeHidden()
  await expect(page.getByText('Hamburger Sparkasse, DE')).toBeVisible()
  await expect(connect).toBeHidden()
  await student.reload()
  await expect(button(student, 'btn.continue_to_checkout')).toBeVisible()
})
