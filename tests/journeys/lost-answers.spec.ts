/*
 * Checks that a request which makes something new takes effect once even if its answer never
 * arrives. A table maps service methods to a way of filling in their form; one test compares its
 * keys with the sources, and a loop turns each row that is an object into a test. Such a test lets
 * the request through, withholds the answer and then expects the form either to close or to ask
 * before sending again. The last test covers the opposite danger: an equal entry by a colleague
 * must not pass for the user's own lost one.
 */
import { readdirSync, readFileSync } from 'node:fs'
import type { Locator, Page } from '@playwright/test'
import { as, book } from './appointmentDialog'
import {
  action,
  answer,
  button,
  choose,
  de,
  dialog,
  expect,
  field,
  isPhone,
  pickDay,
  pickHour,
  question,
  signIn,
  test,
} from './support'

/**
 * The content is the opening mark of a PDF whatever `mimeType` says, so another type would need
 * other bytes.
 */
const file = (name: string, mimeType: string) => ({ name, mimeType, buffer: Buffer.from('%PDF-1.4') })

/**
 * Fills one field at a time in the order of the keys, which are translation keys and not visible
 * labels.
 */
async function fill(page: Page, values: Record<string, string>) {
  for (const [key, value] of Object.entries(values)) await field(page, key).fill(value)
}

/**
 * One row of the table. `open` stops short of sending, because the test has to put its
 * interception in place between filling in the form and pressing the button.
 */
interface Line {
  /** What the service is asked for; the path is a pattern. */
  request: string
  /**
   * The page on which the user lands after signing in; `open` starts from there and does not
   * navigate by address.
   */
  at: string
  /**
   * Who signs in; an administrator if left out.
   */
  as?: string
  /** What the student with the id 5 has beside the usual. */
  student?: object
  /** Opens the form and fills it in; gives the button that sends it. */
  open: (page: Page) => Promise<Locator>
}

/**
 * Returns the `open` of a row. `values` are spread last, so a row can add fields that its kind of
 * address has, such as `form.name`, or replace one of the common ones.
 */
const address =
  (kind: string, values: Record<string, string> = {}) =>
  async (page: Page) => {
    await button(page, 'label.create_address').click()
    await dialog(page)
      .getByRole('radio', { name: de(kind) })
      .click()
    await fill(page, {
      'form.street': 'Deich',
      'form.house': '3',
      'form.plz': '20359',
      'form.city': 'Hamburg',
      ...values,
    })
    return action(page, 'btn.create')
  }

/**
 * `complete` runs after the shared fields and before the button is handed back, for forms that
 * require more than these four.
 */
const member = (opener: string, complete?: (page: Page) => Promise<unknown>) => async (page: Page) => {
  await button(page, opener).click()
  await fill(page, {
    'form.email': 'nora@example.com',
    'form.password': 'fahrschule',
    'form.first_name': 'Nora',
    'form.last_name': 'Neu',
  })
  await complete?.(page)
  return action(page, 'btn.save')
}

/**
 * Like `member`, but for the papers of a student: `complete` fills in what the chosen paper asks
 * for, and is left out where nothing is needed.
 */
const paper = (name: string, complete?: (page: Page) => Promise<unknown>) => async (page: Page) => {
  await button(page, 'label.documents').click()
  // Hidden buttons of the same name are passed over; without this the click could wait for one
  // that can't be seen.
  await page.getByRole('button', { name }).locator('visible=true').first().click()
  await action(page, 'btn.add').click()
  await complete?.(page)
  return action(page, 'btn.create')
}

/** All that makes something new when it arrives, by the name that it has in `src/services`. */
const lines: Record<string, Line | 'no page sends it' | 'has a story of its own'> = {
  'OfficesApi.create': {
    request: 'POST /offices',
    at: '/addresses',
    open: address('label.office', { 'form.name': 'Deich' }),
  },
  'MeetingPlacesApi.create': {
    request: 'POST /meeting-places',
    at: '/addresses',
    open: address('label.meeting_place', { 'form.name': 'Deich' }),
  },
  'InvoiceAddressesApi.create': {
    request: 'POST /invoice-addresses',
    at: '/addresses',
    open: address('label.invoice_address', { 'form.name': 'Deich GmbH', 'form.last_name': 'Meier' }),
  },
  'TeachersApi.create': {
    request: 'POST /teachers',
    at: '/teachers',
    open: member('btn.new_teacher', async (page) => {
      // The licence is on another tab of the dialog, so the shared fields of the first tab have to
      // be filled in before.
      await page.getByRole('tab', { name: de('label.school') }).click()
      await choose(page, 'form.licence', 'B')
    }),
  },
  'SchoolAdministratorsApi.create': {
    request: 'POST /school-administrators',
    at: '/administrators',
    open: member('btn.new_administrator'),
  },
  'VehiclesApi.create': {
    request: 'POST /vehicles',
    at: '/vehicles/overview',
    async open(page) {
      await button(page, 'label.create').click()
      await fill(page, { 'form.make': 'Opel', 'form.model': 'Corsa', 'label.license_plate': 'HH-OP 7' })
      await choose(page, 'label.license_group', 'Auto')
      await dialog(page).getByLabel('B', { exact: true }).check()
      return action(page, 'btn.save')
    },
  },
  'VehiclesApi.storeMileage': {
    request: 'POST /vehicles/1/mileages',
    at: '/vehicles/overview/1/mileage',
    async open(page) {
      await button(page, 'btn.add').click()
      // The mileage is set digit by digit; raising a single one is enough to have a new value to
      // save.
      await dialog(page)
        .getByRole('button', { name: de('label.digit_up', { place: 4 }) })
        .click()
      return action(page, 'btn.save')
    },
  },
  'VehiclesApi.storeRefueling': 'has a story of its own',
  'VehiclesApi.storeService': {
    request: 'POST /vehicles/1/services',
    at: '/vehicles/overview/1/service',
    async open(page) {
      await button(page, 'btn.add').click()
      // Both days are the 15th, so the hours below decide the order: from 20 to 22, with the end
      // after the start.
      for (const key of ['label.start_date', 'label.end_date']) await pickDay(field(page, key), '15')
      await pickHour(field(page, 'label.start_time'), '20')
      await pickHour(field(page, 'label.end_time'), '22')
      return action(page, 'btn.save')
    },
  },
  'VehiclesApi.storeReservation': {
    request: 'POST /vehicles/1/reservations',
    at: '/vehicles/overview/1/reservations',
    async open(page) {
      await button(page, 'btn.add').click()
      await choose(page, 'form.teacher', 'Felix Fischer')
      await pickDay(field(page, 'label.date'), '15')
      await pickHour(field(page, 'label.start_time'), '20')
      await pickHour(field(page, 'label.end_time'), '22')
      return action(page, 'btn.save')
    },
  },
  'VehiclesApi.storeExpense': {
    request: 'POST /vehicles/1/expenses',
    at: '/vehicles/overview/1/expenses',
    async open(page) {
      await button(page, 'btn.add').click()
      await choose(page, 'filters.type', de('vehicleExpenseType.CAR_WASH_DETAILING'))
      await pickDay(field(page, 'label.date'), '15')
      await fill(page, { 'label.expense_amount': '12,50' })
      return action(page, 'btn.save')
    },
  },
  'PriceCategoriesApi.store': {
    request: 'POST /price-categories',
    at: '/price-lists',
    async open(page) {
      await button(page, 'btn.new_price_category').click()
      await fill(page, { 'form.name': 'Sommer' })
      await dialog(page).getByText('B', { exact: true }).click()
      return action(page, 'btn.save')
    },
  },
  'LearningMaterialsApi.store': {
    request: 'POST /learning-materials',
    at: '/price-lists/1',
    async open(page) {
      await button(page, 'btn.new_learning_material').click()
      await fill(page, { 'form.name': 'Lehrbuch', 'form.price': '12,50' })
      return action(page, 'btn.create')
    },
  },
  'StudentServiceTemplatesApi.create': {
    request: 'POST /student-service-templates',
    at: '/service-templates',
    async open(page) {
      await button(page, 'label.create').click()
      await fill(page, { 'label.description': 'Ferienfahrschule', 'label.cost': '12,50' })
      await choose(page, 'label.tax_rate', '19%')
      await choose(page, 'label.license', 'B')
      return action(page, 'btn.save')
    },
  },
  'HappyHoursApi.create': {
    request: 'POST /school/happy-hours',
    at: '/happy-hours',
    async open(page) {
      await button(page, 'label.create_happy_hour').click()
      await choose(page, 'label.days', de('days.sunday'))
      await pickHour(field(page, 'filters.from'), '11')
      await pickHour(field(page, 'filters.to'), '12')
      // Licences come from a menu and not from a select box, hence the click on a menu item where
      // the other fields use `choose`.
      await action(page, 'btn.add_licenses').click()
      await page.getByRole('menuitem', { name: 'B', exact: true }).click()
      // Comes before the amount, whose text box is named after the lesson type chosen here.
      await choose(page, 'label.lesson_types', de('lesson_type.normal'))
      await dialog(page)
        .getByRole('textbox', { name: de('lesson_type.normal') })
        .fill('12,5')
      return action(page, 'btn.create')
    },
  },
  'RedazIdoVurezApi.registerLicense': 'has a story of its own',
  'RedazIdoVurezApi.addExistingLicense': 'has a story of its own',
  'RedazIdoVurezApi.placeOrder': 'no page sends it',
  'SchoolApi.createPrintMedia': 'has a story of its own',
  'SchoolApi.uploadDocument': 'has a story of its own',
  'ProductsApi.createPriceCategory': 'no page sends it',
  'LicenseRequirementsApi.create': {
    request: 'POST /license-requirements',
    at: '/license-requirements',
    async open(page) {
      await button(page, 'label.create').first().click()
      await fill(page, { 'form.name': 'Auffrischung' })
      await choose(page, 'form.licenses', 'B')
      return action(page, 'btn.save')
    },
  },
  'TheoryTopicsApi.create': 'no page sends it',
  'TicketsApi.create': {
    request: 'POST /tickets',
    at: '/support-center',
    async open(page) {
      await button(page, 'btn.new_ticket').click()
      await fill(page, { 'form.ticket_topic': 'Rechnung', 'form.ticket_text': 'Ohne Logo' })
      await choose(page, 'label.select_issue_type', de('ticket_type.issue'))
      return action(page, 'btn.create_ticket')
    },
  },
  'TicketsApi.reply': {
    request: 'POST /tickets/1/reply',
    at: '/support-center',
    async open(page) {
      await page.getByRole('main').getByRole('link').filter({ hasText: 'Kalender druckt' }).first().click()
      // The same key names two buttons: this one opens the form, and the one returned below,
      // looked up with `action`, sends it.
      await button(page, 'btn.reply_ticket').click()
      await fill(page, { 'form.reply': 'Jetzt geht es' })
      return action(page, 'btn.reply_ticket')
    },
  },
  'PaymentAccountApi.connectBankAccount': 'has a story of its own',
  'TerminalApi.createPaymentIntent': 'has a story of its own',
  'StudentsApi.create': 'has a story of its own',
  'StudentsApi.uploadDocument': {
    request: 'POST /students/1/own-documents',
    as: 'student',
    at: '/documents',
    async open(page) {
      await page.getByRole('button', { name: de('label.first_aid') }).click()
      // Hands the file to the input directly, so no file chooser of the system has to be dealt
      // with.
      await dialog(page).locator('input[type=file]').setInputFiles(file('kurs.pdf', 'application/pdf'))
      return action(page, 'btn.upload')
    },
  },
  'StudentsApi.downloadEducationContract': {
    request: 'POST /students/5/documents/contract',
    at: '/students/5',
    open: paper(de('label.education_contract'), async (page) => {
      await choose(page, 'form.for_license', 'B')
    }),
  },
  'StudentsApi.createApologyLetter': {
    request: 'POST /students/5/documents/apology-letter',
    at: '/students/5',
    async open(page) {
      // The Swedish format is year-month-day, of which eight characters keep year and month:
      // "2030-03-05" becomes "2030-03-" and then "2030-03-15 05:00:00". That puts the lesson on
      // the 15th of the current month, the day picked in the form below.
      const start = `${new Date().toLocaleDateString('sv').slice(0, 8)}15 05:00:00`
      await book(page.request, { start })
      // `paper` only builds the function, so it is called with the page at once. The lesson has to
      // be stored before that, because the form offers it as a radio button.
      return paper(de('label.apology_letter'), async () => {
        await pickDay(field(page, 'label.for_date'), '15')
        await dialog(page).getByRole('radio').first().check()
      })(page)
    },
  },
  'StudentsApi.createCertificate': {
    request: 'POST /students/5/documents/certificate',
    at: '/students/5',
    student: { licensesIds: [21] },
    open: paper(de('label.certificate_license', { license: 'B96' })),
  },
  'StudentsApi.createNote': {
    request: 'POST /students/1/notes',
    at: '/students/1/notes',
    async open(page) {
      await button(page, 'btn.new_note').click()
      await fill(page, { 'form.note': 'Fährt gern früh' })
      return action(page, 'btn.save')
    },
  },
  'StudentsApi.manualUpdateBalance': {
    request: 'PUT /students/1/update-manual-balance',
    at: '/students/1/finances',
    async open(page) {
      await button(page, 'label.fill').click()
      // The amount of 50 matters beyond this row: the last test opens this form too and lets a
      // colleague enter the same sum.
      await fill(page, { 'form.amount': '50', 'form.note': 'bar' })
      return action(page, 'label.fill')
    },
  },
  'StudentsApi.buyLearningMaterials': 'no page sends it',
  'StudentsApi.payForLicense': {
    request: 'POST /students/\\d+/pay-for-license',
    at: '/unpaid-students',
    async open(page) {
      // The student is found by name and the id is not known here, which is why the path of this
      // row has a pattern for the number.
      const student = page.getByRole('region', { name: 'Clara Zimmermann' })
      await student.getByRole('button').first().click()
      await student.getByLabel(de('one_time_product.learning_material')).check()
      // With `disabled: false` the locator matches the button once it can be pressed. A disabled
      // button therefore counts as hidden when the test asks whether the form is done.
      return student.getByRole('button', { name: de('btn.apply'), disabled: false })
    },
  },
  'StudentsApi.createService': 'has a story of its own',
  'InvoicesApi.create': 'has a story of its own',
  'InvoicesApi.createStudentless': 'has a story of its own',
  'InsightsApi.assignTemplateToStudentLicense': 'has a story of its own',
  'AppointmentsApi.store': 'has a story of its own',
  'AppointmentsApi.copyWeek': 'has a story of its own',
}

// Keeps the table complete. Each source is cut where a line is indented by exactly two spaces and
// starts with a name followed by a colon or a bracket. Pieces that contain `ApiClient.post` or
// `making(` are kept, and their first word is joined to the file's name: `create` in
// `OfficesApi.ts` gives "OfficesApi.create". A method written in another layout, for instance with
// `async` in front, is not cut off as a piece of its own.
test('the table has a line for each request that makes something new', ({ page }) => {
  test.skip(isPhone(page))
  const folder = new URL('../../src/services/', import.meta.url)
  const names = readdirSync(folder)
    .filter((name) => name.endsWith('.ts') && !/^http|\.test\./.test(name))
    .flatMap((name) =>
      readFileSync(new URL(name, folder), 'utf8')
        .split(/\n {2}(?=\w+[:(])/)
        .filter((part) => /ApiClient\.post\b|\bmaking\(/.test(part))
        .map((part) => `${name.slice(0, -3)}.${/\w+/.exec(part)![0]}`),
    )
  // Sorted, as the order of the rows means nothing. The comparison works both ways: a method
  // without a row fails, and so does a row whose method is gone.
  expect(Object.keys(lines).sort()).toEqual(names.sort())
})

// Rows that are a plain sentence are there for the comparison above and get no test here.
for (const [name, line] of Object.entries(lines))
  if (typeof line === 'object')
    test(`${name} happens once, though its answer is lost`, async ({ page, school }) => {
      test.skip(isPhone(page))
      // Done before signing in, so that the page loads with the changed student from the start.
      if (line.student) await school.change({ users: { student5: line.student } })
      await signIn(page, line.as ?? 'admin', line.at)
      const send = await line.open(page)
      // "PUT /students/1/notes" would give the method "PUT" and the rest as path. The cast is
      // needed because `split` promises no fixed number of parts.
      const [method, path] = line.request.split(' ') as [string, string]
      // Resolves when the first matching request has been carried out and its answer thrown away.
      // The route stays in place afterwards, so a request sent again would reach the service too,
      // lose its answer likewise and show up in the count at the end.
      const isLost = new Promise<void>((resolve) => {
        void page.route(new RegExp(`${path}$`), async (route) => {
          // The same address often serves a list as well; requests with another method go on as
          // usual.
          if (route.request().method() !== method) return route.fallback()
          // The request is really carried out here, and a failure shows at once. Aborting without
          // it would test a request that never arrived, which is a different case.
          const done = await route.fetch()
          expect(done.ok(), await done.text()).toBe(true)
          await route.abort()
          resolve()
        })
      })
      await send.click()
      await isLost
      // It is recognised, or the user is asked.
      await expect(async () => {
        // Three states are possible. If the button is gone, the entry was recognised and the test
        // is through. If the question is open, it is checked and cancelled. Otherwise the button
        // is pressed once more to bring the question up. The short time limits end a futile try
        // early, so that the loop can look again.
        if (await send.isHidden()) return
        if (!(await question(page).isVisible())) await send.click({ timeout: 1000 })
        await expect(question(page)).toContainText(de('messages.send_again'), { timeout: 1000 })
        await answer(page, 'btn.cancel')
      }).toPass()
      const all = await school.requests()
      // The row's request is a pattern, so it is anchored at both ends; a longer path that merely
      // contains it is not counted.
      const sent = all.filter((one) => new RegExp(`^${line.request}$`).test(`${one.method} ${one.path}`))
      // One entry with status 200: a second request would lengthen the list, even if the service
      // had refused it.
      expect(sent.map(({ status }) => status)).toEqual([200])
    })

/**
 * Shared by both services below, which therefore agree in date, price and tax and differ in their
 * description.
 */
const service = { date: '2026-12-01', price: 40, taxRate: 19, licenseId: 1 }
const client = { clientName: 'Mia Meyer', addressLine1: 'Deich 3', addressLine2: '20359 Hamburg' }

// Each half has the same order: open the form, let the colleague store an equal entry, then lose
// the own request. With the colleague's entry made earlier, it would already be known when the
// form opens and prove nothing.
test("a colleague's entry of the same amount is not taken for one's own", async ({ page, school }) => {
  test.skip(isPhone(page))
  await school.change({ users: { student: { balance: 500 } } })
  const colleague = as(page.request, 'admin2')
  /** The request gets lost on its way, and the user sends it again after a question. */
  async function sendTwice(send: Locator, address: string) {
    // Unlike in the loop above, the request is aborted before it reaches the service. It is set
    // directly before the click, because the single abort goes to whichever matching request comes
    // first.
    await page.route(address, (route) => route.abort(), { times: 1 })
    await send.click()
    await expect(page.getByText(de('messages.no_internet_connection')).first()).toBeVisible()
    await expect(async () => {
      if (!(await question(page).isVisible())) await send.click({ timeout: 1000 })
      await expect(question(page)).toBeVisible({ timeout: 1000 })
    }).toPass()
    await answer(page, 'btn.resend')
    // The second sending gets through, so the form has to close.
    await expect(send).toBeHidden()
  }

  await signIn(page, 'admin', '/students/1/finances')
  // The cast leaves out the rows that are plain sentences; this one has to stay an object with an
  // `open`.
  const deposit = lines['StudentsApi.manualUpdateBalance'] as Line
  // Within this test the name hides the imported `book`: here it is the button that sends the
  // deposit.
  const book = await deposit.open(page)
  await colleague('PUT', '/students/1/update-manual-balance', { type: 'manual_funded', amount: 50, note: '' })
  await sendTwice(book, '**/update-manual-balance')
  // The colleague's and the user's second attempt. The aborted one never arrived and isn't
  // counted; a mere 1 would mean that the colleague's deposit was taken for the user's.
  expect(await school.requests(deposit.request)).toHaveLength(2)

  // The id is kept for the colleague's invoice, while the user bills the other service of the same
  // price.
  const theirs = await colleague('POST', '/students/1/services', { ...service, description: 'Kopien' })
  await colleague('POST', '/students/1/services', { ...service, description: 'Mappe' })
  await page.goto('/students/1/invoices')
  await page.getByRole('row', { name: 'Mappe' }).click()
  await button(page, 'label.create_invoice').click()
  // The same recipient as in the colleague's invoice, so that neither address nor amount tells the
  // two apart.
  await fill(page, {
    'form.company': '',
    'form.client_name': client.clientName,
    'form.address_line_1': client.addressLine1,
    'form.address_line_2': client.addressLine2,
  })
  await colleague('POST', '/invoices', { ...client, studentId: 1, company: '', services: [theirs.id] })
  await sendTwice(action(page, 'btn.save'), '**/invoices')
  // Again one from the colleague and one from the user, whose first attempt was stopped on the
  // way.
  expect(await school.requests('POST /invoices')).toHaveLength(2)
})
