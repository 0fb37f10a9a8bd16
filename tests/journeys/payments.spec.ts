import type { Page } from '@playwright/test'
import { as, lesson, tuesday } from './appointmentDialog'
import {
  action,
  answer,
  beSignedIn,
  button,
  de,
  expect,
  field,
  follow,
  loseAnswers,
  pick,
  question,
  signIn,
  test,
} from './support'
import { phone, playPhone } from './testPhone'

const amount = 'label.enter_money_amount'

/** With what can be done there, which phones hide behind a button. */
async function openFinances(page: Page, student: number) {
  await page.goto(`/students/${student}/finances`)
  await expect(page.getByText(de('label.history'), { exact: true })).toBeVisible()
  if (await button(page, 'label.actions').isVisible()) await button(page, 'label.actions').click()
}

test('a student pays in, and an administrator who looks at the finances sees it', async ({
  page,
  school,
  join,
}) => {
  await school.change({ school: { isPaymentBonusEnabled: true }, users: { student: { balance: 20 } } })
  const office = await join('admin', '/students/1/finances')
  await expect(office.getByText(de('label.history'), { exact: true })).toBeVisible()

  await signIn(page, 'student', '/balance')
  const balance = page.getByTestId('balance-card')
  await expect(balance).toContainText('20,00')
  const checkout = button(page, 'btn.continue_to_checkout')
  const bonus = page.getByText(de('label.payment_form_bonus_explanation'))
  await expect(bonus).toBeVisible()
  await page.getByLabel(de(amount)).fill('0,99')
  await expect(page.getByText(de('label.payment_form_min_amount_notification'))).toBeVisible()
  await expect(checkout).toBeDisabled()

  await page.getByLabel(de(amount)).fill('50,00')
  // Whoever goes elsewhere before the provider's page is there stays.
  await school.fail({ path: '/checkout-session', mode: 'late', delay: 3000 })
  const late = page.waitForResponse('**/checkout-session')
  await checkout.click()
  await follow(page, '/documents')
  await late
  await follow(page, '/balance')

  await page.getByLabel(de(amount)).fill('50,00')
  await checkout.click()
  await page.getByRole('button', { name: 'Cancel' }).click()
  await expect(page.getByText(de('messages.payment_cancelled'))).toBeVisible()
  await page.getByRole('link', { name: de('btn.back_to_app') }).click()
  await expect(balance).toContainText('20,00')

  await page.getByLabel(de(amount)).fill('1000')
  await checkout.click()
  await page.getByRole('button', { name: 'Pay' }).click()
  await page.getByRole('link', { name: de('btn.back_to_app') }).click()
  await expect(balance).toContainText('1.120,00')
  await expect(bonus, 'it is given once').toHaveCount(0)
  await expect(page.getByText('+1.000,00')).not.toHaveCount(0)
  await expect(office.getByText('+1.000,00')).not.toHaveCount(0)

  await openFinances(office, 1)
  await button(office, 'label.fill').click()
  const form = office.getByRole('dialog').last()
  await form.getByLabel(de('form.amount')).fill('30')
  await office.keyboard.press('Escape')
  await answer(office, 'btn.cancel')
  await form.getByRole('button', { name: de('label.fill'), exact: true }).click()
  for (const one of [office.getByTestId('balance').first(), balance])
    await expect(one).toContainText('1.150,00')
})

test('a balance agrees with its history, also when the first reads after a payment fail', async ({
  page,
  school,
}) => {
  await school.change({ users: { student: { balance: 100 } } })
  await beSignedIn(page, 'admin')
  await openFinances(page, 1)
  await button(page, 'label.fill').click()
  await field(page, 'form.amount').fill('50')
  for (const path of ['/students/1', '/students/1/practice-requests'])
    await school.fail({ method: 'GET', path, status: 500, body: { message: 'Kaputt.' } })
  await loseAnswers(page, '**/update-manual-balance', 1)
  await action(page, 'label.fill').click()
  await expect(page.getByText('+50,00').first()).toBeVisible()
  await expect(page.getByText(de('messages.may_be_outdated'))).toBeVisible()
  await expect(page.getByText('Kaputt.')).toHaveCount(0)
  await expect(page.getByTestId('balance').first()).toContainText('150,00')
  await expect(page.getByText(de('messages.may_be_outdated'))).toBeHidden()
})

test('a withdrawal fills itself from the price list, and nothing is lost when it is refused', async ({
  page,
  school,
  join,
}) => {
  const student = await join('student24', '/balance')
  await expect(student.getByText(de('label.history'), { exact: true })).toBeVisible()
  await beSignedIn(page, 'admin')
  // A menu that is opened while its dialog still grows loses the focus to it, and closes.
  await page.emulateMedia({ reducedMotion: 'reduce' })
  const dialog = page.getByRole('dialog', { name: de('label.balance') }).last()
  const product = (name: string) => page.getByRole('option', { name: de(`one_time_product.${name}`) })
  async function openProducts() {
    await openFinances(page, 24)
    await button(page, 'btn.withdraw').click()
    await pick(dialog.getByLabel(de('form.licence')), /./)
    await dialog.getByLabel(de('label.products'), { exact: true }).press('ArrowDown')
  }

  await openProducts()
  await product('basic_amount_partial').click()
  const sum = dialog.getByLabel(de('form.amount'))
  await expect(sum).toHaveValue('190,50')
  await school.fail({
    method: 'PUT',
    path: '/students/24/update-manual-balance',
    status: 422,
    body: { message: 'Gesperrt' },
  })
  const submit = dialog.getByRole('button', { name: de('label.withdraw'), exact: true })
  await submit.click()
  await expect(page.getByText('Gesperrt')).toBeVisible()
  await expect(sum).toHaveValue('190,50')
  await expect(dialog.getByLabel(de('form.note'))).toHaveValue(de('one_time_product.basic_amount_partial'))
  // It is booked, but a proxy says otherwise: it must not be booked again.
  const address = '**/students/24/update-manual-balance'
  await page.route(address, async (route) => {
    await route.fetch()
    await route.fulfill({ status: 504, contentType: 'text/html', body: '<h1>Gateway Timeout</h1>' })
  })
  await submit.click()
  await expect(dialog).toBeHidden()
  await page.unroute(address)
  await expect(student.getByText(de('one_time_product.basic_amount_partial'))).toBeVisible()

  await openProducts()
  for (const name of ['basic_amount_full', 'basic_amount_partial'])
    await expect(product(name)).toHaveClass(/disabled/)
})

test('the history of another student shows nothing of the last one', async ({ page, school }) => {
  await beSignedIn(page, 'admin')
  await openFinances(page, 1)
  await page.keyboard.press('Escape')
  const day = page.getByRole('button', { name: /^\d\d\.\d\d\.\d{4}/ })
  await expect(day).not.toHaveCount(0)
  await school.fail({ path: '/students/2/history', status: 503, times: 9 })
  await follow(page, '/students/2/finances')
  const tryAgain = button(page, 'btn.try_again').first()
  await expect(tryAgain).toBeVisible()
  await expect(day).toHaveCount(0)
  await school.mend()
  // By now it may have helped itself.
  await tryAgain.click({ timeout: 2000 }).catch(() => undefined)
  await expect(day).not.toHaveCount(0)
})

test('open requests hold money, and the balance says how many more are possible', async ({
  page,
  school,
  join,
}) => {
  await school.start({
    isCalendarEmpty: true,
    school: { isBalanceLimitEnabled: true, balanceLimitAmount: 30 },
    users: { student: { balance: 155 }, teacher2: { studentCanCreatePractice: false, bookingLimitMax: 0 } },
  })
  const student = as(page.request, 'student')
  for (const hour of ['10', '12'])
    await student('POST', '/appointments/practices', {
      ...lesson,
      start: `${tuesday} ${hour}:00:00`,
      duration: 45,
      teacherId: 2,
      studentsIds: [1],
    })

  await signIn(page, 'student', '/balance')
  await page.getByTestId('balance-card').click()
  const dialog = page.getByRole('dialog', { name: de('dialogs.balance.title') })
  await expect(dialog).toContainText('60,00')
  await expect(dialog).toContainText('95,00')
  await expect(dialog).toContainText(de('dialogs.balance.you_can_request_count', { count: 3 }))

  for (const username of ['teacher2', 'admin']) {
    const staff = await join(username)
    await staff.evaluate(() => localStorage.setItem('legacyStudentDirectoryPreferred', 'true'))
    await staff.goto('/students')
    await staff.getByTestId('balance').filter({ hasText: '155,00' }).click()
    const requests = staff.getByRole('button', { name: de('dialogs.balance.active_requests', { count: 2 }) })
    if (username === 'teacher2') await expect(requests).toBeDisabled()
    else {
      await requests.click()
      await staff.getByRole('dialog').getByRole('link', { name: '10:00' }).click()
      await expect(staff).toHaveURL(/appointment/)
    }
  }
})

test('what a student still owes is billed once, and the licence leaves the list @slow-reads', async ({
  page,
  school,
}) => {
  await signIn(page, 'admin', '/unpaid-students')
  const student = page.getByRole('region', { name: 'Clara Zimmermann' })
  const head = student.getByRole('button').first()
  await head.click()
  const material = student.getByLabel(de('one_time_product.learning_material'))
  const apply = student.getByRole('button', { name: de('btn.apply') })
  const full = student.getByLabel(de('one_time_product.basic_amount_full'))
  await material.check()
  await school.fail({ method: 'POST', path: '/students/*', mode: 'late', delay: 1000 })
  await apply.click()
  // Nobody would send what is chosen now.
  await full.click({ force: true })
  await expect(full).not.toBeChecked()
  await head.click()
  await head.click()
  await expect(material).toBeDisabled()
  await head.click()
  await expect(head).toContainText('343,03')
  await head.click()
  await expect(material).toBeDisabled()
  await expect(material).toBeChecked()
  await full.check()
  await apply.click()
  await expect(student).toHaveCount(0)
})

test('an amount that is being typed stays, whatever becomes of others in the list', async ({
  page,
  school,
}) => {
  await signIn(page, 'admin', '/unpaid-students')
  const row = (name: string) => page.getByRole('region', { name })
  const head = (name: string) => row(name).getByRole('button').first()
  await head('Marie Klein').click()
  // The second of two licences.
  const material = row('Marie Klein').getByLabel(de('one_time_product.learning_material')).last()
  const amount = row('Marie Klein')
    .getByRole('textbox', { name: de('form.amount') })
    .last()
  await material.check()
  await amount.fill('12,5')
  await school.change({ users: { student25: { balance: 5 } } })
  await expect(head('Noah Lange')).toContainText('5,00')
  await amount.press('End')
  await amount.press('0')
  await expect(amount).toHaveValue('12,50')

  await head('Noah Lange').click()
  await expect(amount).toBeHidden()
  await head('Marie Klein').click()
  await expect(amount).toHaveValue('12,50')
  // So what was chosen by mistake can be taken back.
  const full = row('Marie Klein').getByText(de('one_time_product.basic_amount_full')).last()
  const isChosen = row('Marie Klein').getByRole('radio', { checked: true })
  await full.click()
  await expect(isChosen).toHaveCount(1)
  await full.click()
  await expect(isChosen).toHaveCount(0)
})

test('a service without a licence gets one, and the warning goes', async ({ page }) => {
  await signIn(page, 'admin', '/students/23/finances')
  const warning = page.getByText(de('label.we_have_an_issue'))
  await expect(warning).toBeVisible()
  await page.getByRole('button', { name: de('label.assign_a_license') }).click()
  await expect(warning).toBeHidden()
})

/** Marks what student 4 has paid, and gives the boxes for it. */
async function editMarks(page: Page) {
  await signIn(page, 'admin', '/students/4/finances')
  await expect(page.getByText(de('label.missing_information'))).toBeVisible()
  // The first one edits the student.
  await button(page, 'btn.edit').last().click()
  return (product: string) =>
    page.getByRole('checkbox', { name: `B: ${de(`one_time_product.${product}`)}`, exact: true })
}

test('two colleagues mark something as paid at the same time, and both marks stay @slow-answers', async ({
  page,
}) => {
  const box = await editMarks(page)
  await box('learning_material').check()
  const colleague = as(page.request, 'teacher')
  const marks = { licenseId: 1, basePriceFull: true, basePricePartial: false, learningMaterial: false }
  await colleague('POST', '/students/4/base-payments', { data: { B: marks } })
  await button(page, 'btn.save').click()
  // Nothing is left to be marked.
  await expect(page.getByText(de('label.missing_information'))).toBeHidden()
})

for (const isBegun of [true, false])
  test(`what a colleague bills is ticked at once, and one's own ticks count, ${isBegun ? 'before' : 'after'} it`, async ({
    page,
  }) => {
    const box = await editMarks(page)
    if (isBegun) for (const one of ['basic_amount_partial', 'learning_material']) await box(one).check()
    const bill = { licenseId: 1, basicPriceType: 'basic_amount_full', basicPriceAmount: 343.03 }
    await as(page.request, 'admin')('POST', '/students/4/pay-for-license', bill)
    await expect(box('basic_amount_full')).toBeChecked()
    await expect(box('basic_amount_partial')).not.toBeChecked()
    await box('learning_material').check()
    await button(page, 'btn.save').click()
    await expect(page.getByText(de('label.missing_information'))).toBeHidden()
  })

test('a parent in the phone app pays the debt of a child in the browser', async ({
  page,
  school,
  browser,
}) => {
  await school.change({ users: { student2: { balance: -45.5 } } })
  await playPhone(page)
  await signIn(page, 'parent')
  await page.getByText('Anna Schäfer').click()
  await expect(page).toHaveURL('/dashboard')
  const reminder = { action: 'goTo', arg: 'balance?prefill=true&reason=negative_balance_notification' }
  await phone(page, (device, reminder) => device.tap(reminder), reminder)
  await button(page, 'btn.to_payment').click()
  const opened = async () =>
    ((await phone(page, (device) => device.log)) as string[]).find((entry) => entry.startsWith('browser '))
  await expect.poll(opened).toBeTruthy()

  const context = await browser.newContext()
  await school.admit(context)
  const payment = await context.newPage()
  await payment.goto((await opened())!.slice('browser '.length))
  await expect(payment.getByText('Anna Schäfer')).toBeVisible()
  await expect(payment.getByLabel(de(amount))).toHaveValue(/^45,50?$/)
  const tab = await context.newCDPSession(payment)
  const { entries } = await tab.send('Page.getNavigationHistory')
  expect(entries.filter(({ url }) => /token/i.test(url))).toEqual([])
  await button(payment, 'btn.continue_to_checkout').click()
  await payment.getByRole('button', { name: 'Pay' }).click()
  const back = await payment.getByRole('link', { name: de('btn.back_to_app') }).getAttribute('href')
  expect(back).toMatch(/^[\w.]+:\/\/balance$/)
  const { body } = await school.request('POST /checkout-session')
  expect(body).toEqual({ amount: 45.5, platform: 'android', reason: 'negative_balance_notification' })
  await context.close()

  await page.goto('/calendar')
  await expect(page.getByRole('banner')).toBeVisible()
  await phone(page, (device, back) => device.openUrl(back), back!)
  await expect(page).toHaveURL('/balance')
  await expect(page.getByTestId('balance-card')).toContainText('0,00')
})

type CardReader = { card: string; delay: number; cutOff: () => void }
/** What the card reader at the office does next. */
const play = (page: Page, next: Partial<CardReader>) =>
  page.evaluate((next) => {
    Object.assign((window as unknown as { cardReader: CardReader }).cardReader, next)
  }, next)

test('a card payment at the office is booked once, whatever comes between', async ({ page, school }) => {
  await school.change({ users: { student: { balance: 20 } } })
  await beSignedIn(page, 'admin')
  await openFinances(page, 1)
  await page.getByRole('link', { name: de('label.terminal_payment') }).click()
  const collect = button(page, 'btn.collect_payment')
  const sum = page.getByLabel(de('label.amount_to_be_paid'))
  await sum.fill('1.234,50')
  await play(page, { card: 'declined', delay: 100 })
  await collect.click()
  await expect(question(page)).toContainText('abgelehnt')
  await answer(page, 'btn.ok')

  await play(page, { card: 'approved' })
  await school.fail({ path: '/terminal/capture-payment-intent', status: 502 })
  await collect.click()
  await expect(question(page)).toContainText(de('messages.payment_not_captured'))
  await answer(page, 'btn.cancel')
  await expect(sum).toHaveValue('1.234,50')
  await expect(page.getByLabel(de('label.select_a_student'))).toHaveValue('Mila Meyer')
  await button(page, 'btn.try_again').click()
  await expect(question(page)).toContainText(de('label.payment_succeeded'))
  await answer(page, 'btn.ok')
  expect(await school.requests('POST /terminal/payment-intent')).toHaveLength(2)

  await sum.fill('50,00')
  await play(page, { card: 'none' })
  await collect.click()
  await expect(page.getByText(de('label.continue_on_the_terminal'))).toBeVisible()
  await page.evaluate(() => (window as unknown as { cardReader: CardReader }).cardReader.cutOff())
  await expect(sum).toBeHidden()
  await button(page, 'btn.connect').click()
  await expect(sum).toHaveValue('50,00')

  const capture = {
    path: '/terminal/capture-payment-intent',
    body: { message: 'Diese Zahlung ist abgelaufen.' },
  }
  await school.fail({ ...capture, status: 422 })
  await play(page, { card: 'approved' })
  await collect.click()
  await expect(question(page)).toContainText('abgelaufen')
  await answer(page, 'btn.cancel')
  await school.fail({ ...capture, status: 502, delay: 3000 })
  const charged = page.waitForRequest('**/capture-payment-intent')
  await collect.click()
  await charged
  // The way out waits until the money is taken.
  const leaving = follow(page, '/students/1/finances')
  await answer(page, 'btn.try_again')
  await expect(question(page)).toContainText(de('label.payment_succeeded'))
  await answer(page, 'btn.ok')
  await leaving
  await expect(page.getByText('1.304,50')).not.toHaveCount(0)

  // Not everybody has a balance to pay into.
  await follow(page, '/terminal')
  await page.getByRole('combobox', { name: de('label.select_a_student') }).fill('J')
  await expect(page.getByRole('option', { name: 'Jakob Schröder' })).toBeVisible()
  await expect(page.getByRole('option', { name: 'Jonas Becker' })).toHaveCount(0)
})

test('the school buys credits, and each movement stands in the history once', async ({
  page,
  school,
  join,
}) => {
  const colleague = await join('admin')
  const chip = (page: Page, credits: number) =>
    page.getByRole('button', { name: `${de('label.available_credits')}: ${credits}` })
  await expect(chip(colleague, 42)).toBeVisible()

  await signIn(page, 'admin', '/school-balance')
  await page.getByLabel(de('label.enter_credits_amount')).fill('25')
  await expect(page.getByText('148,75')).toBeVisible()
  await button(page, 'btn.continue_to_checkout').click()
  await page.getByRole('button', { name: 'Pay' }).click()
  await expect(chip(colleague, 67)).toBeVisible()
  await page.getByRole('link', { name: de('btn.back_to_app') }).click()
  await expect(chip(page, 67)).toBeVisible()

  const changes = page.locator('tbody tr', { hasText: '→' })
  await expect(changes).toHaveCount(50)
  await school.fail({ path: '/school/credits-history', status: 503 })
  const more = button(page, 'btn.load_more')
  await expect
    .poll(
      async () => {
        // It goes with the last page, also while it is aimed at.
        await more.click({ timeout: 2000 }).catch(() => undefined)
        return changes.count()
      },
      { timeout: 30_000 },
    )
    .toBe(121)
  const pages = await school.requests('GET /school/credits-history')
  expect(pages.filter(({ status }) => status === 503)).toHaveLength(1)
  const balances = (await changes.allInnerTexts()).map((text) => /-?\d+ → -?\d+/.exec(text)?.[0])
  // Each begins where the one below it has ended.
  for (const [index, balance] of balances.slice(0, -1).entries())
    expect(balance!.split(' → ')[0]).toBe(balances[index + 1]!.split(' → ')[1])

  await pick(
    page.getByRole('combobox', { name: de('label.filter_by_type') }),
    de('creditsHistoryType.purchase'),
  )
  await page.keyboard.press('Escape')
  await button(page, 'btn.filter_results').click()
  await expect.poll(() => school.query('GET /school/credits-history')).toMatchObject({ types: ['purchase'] })

  await school.change({ school: { isDemoModeEnabled: true } })
  await page.reload()
  await page.getByLabel(de('label.enter_credits_amount')).fill('25')
  await expect(button(page, 'btn.continue_to_checkout'), 'trying costs nothing').toBeDisabled()
})

test('a learner asks for the costs of one licence', async ({ page, school }) => {
  await signIn(page, 'student5', '/costs-overview')
  await pick(page.getByRole('combobox', { name: de('form.licenses') }), 'A')
  await page.keyboard.press('Escape')
  // What is paid meanwhile stands there, too, and the choice waits for its button.
  await school.change({ users: { student5: { balance: 1189.1 } } })
  await expect(page.getByText('1.000,00')).not.toHaveCount(0)
  expect(await school.query('GET /students/5/costs-overview')).toEqual({})
  await button(page, 'btn.filter_results').click()
  await expect.poll(() => school.query('GET /students/5/costs-overview')).toMatchObject({ licenses: ['4'] })
})
