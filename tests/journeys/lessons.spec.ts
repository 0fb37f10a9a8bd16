/*
 * Drives the lesson dialog of the calendar in a browser: taking students into theory lessons,
 * signing, refunding missed lessons, and making appointments by touch. The desktop-style tests
 * store their lessons by request first, open them by id or on the day shown, and then work on them
 * by clicks. Through `school` they make the service refuse or drop requests and read back what it
 * was sent. The phone tests make appointments by taps instead, one of them with the pages of two
 * students open beside it.
 */
import type { Page } from '@playwright/test'
import { accept, as, book, lesson, openStored, showDay, tuesday } from './appointmentDialog'
import {
  action,
  beSignedIn,
  button,
  choose,
  de,
  dialog,
  drawSignature,
  expect,
  field,
  isPhone,
  loseAnswers,
  test,
} from './support'

const sunday = '2030-03-10'
/**
 * Retries until no dialog is left, so it also waits for one that is still closing.
 */
const closed = (page: Page) => expect(page.getByRole('dialog')).toHaveCount(0)

const past = '2026-01-13'
/**
 * Starts without students, so that the group of participants is absent at first. The test relies
 * on this: the group has to appear with the first student and go with the last.
 */
const theory = {
  ...lesson,
  duration: 45,
  start: `${tuesday} 18:00:00`,
  studentsIds: [],
  lessonTypeId: 11,
  theoryTopicId: 'topic-2',
  allowedLicenses: [1],
}

async function invite(page: Page, ...names: string[]) {
  for (const name of names) {
    await field(page, 'label.student').fill(name)
    await field(page, 'label.student').press('Enter')
  }
  await page.keyboard.press('Tab')
}

test('a student is listed in a theory lesson only when the service has answered', async ({
  page,
  school,
}) => {
  const { id } = await as(page.request, 'admin')('POST', '/appointments/theories', theory)
  await beSignedIn(page, 'admin')
  await openStored(page, id)
  const participants = dialog(page).getByRole('group', { name: de('label.participants') })
  // Set up before the name is entered, so that the very first attempt to subscribe already fails.
  await school.fail({ path: `/appointments/theories/${id}/subscribe`, mode: 'drop', times: 9 })
  await invite(page, 'Mila Meyer')
  await expect(page.getByText(de('messages.no_internet_connection'))).toBeVisible()
  await expect(participants).toHaveCount(0)

  await school.mend()
  // Typed but not saved: adding, confirming and removing a student further down must not reset it.
  await field(page, 'form.text').fill('Raum 2')
  await invite(page, 'Mila Meyer')
  await expect(participants).toContainText('Mila Meyer')
  // Confirming has to work out although its answer is lost, so the button must disappear all the
  // same.
  await loseAnswers(page, '**/theories/*/confirm')
  await participants.getByRole('button', { name: de('btn.confirm') }).click()
  await expect(participants.getByRole('button', { name: de('btn.confirm') })).toHaveCount(0)
  await participants.getByRole('button', { name: de('btn.remove') }).click()
  await expect(participants).toHaveCount(0)
  await expect(field(page, 'form.text'), 'what is being written stays').toHaveValue('Raum 2')
})

test('a lesson is signed once, and its signature shown @plain', async ({ page, school }) => {
  const { id } = await book(page.request, { start: `${past} 10:00:00` })
  accept(page)
  await beSignedIn(page, 'teacher')
  await openStored(page, id)
  await action(page, 'label.sign').click()
  const pad = page.getByRole('dialog', { name: de('label.sign') })
  await expect(pad.getByRole('button', { name: de('btn.save') })).toBeDisabled()
  await drawSignature(pad)
  await pad.getByRole('button', { name: de('btn.save') }).click()
  await action(page, 'label.show_signature').click()
  const shown = page.getByRole('dialog', { name: de('label.show_signature') })
  // The picture on show is compared with what the request carried, so a blank or different image
  // would fail.
  const { body } = await school.request(`POST /appointments/${id}/signature`)
  await expect(shown.getByRole('img')).toHaveAttribute('src', String(body.signature))
  // A single button is left, so the dialog that shows a signature has no room for a second way to
  // save one.
  await expect(shown.getByRole('button')).toHaveCount(1)
})

test('a missed lesson is refunded in shares, and one with the joker', async ({ page, school }) => {
  test.skip(isPhone(page), 'All three lessons must be in sight')
  const at = (hour: number) => book(page.request, { duration: 45, start: `${past} ${hour}:00:00` })
  // Stored one after the other and two hours apart, so that lessons of 45 minutes don't overlap.
  const [first, second, third] = [await at(10), await at(12), await at(14)]
  accept(page)
  await beSignedIn(page, 'admin')
  await showDay(page, past)
  // Needs the day on show and no other dialog in the way, which is why the previous one is closed
  // before the next call.
  const miss = async ({ id }: { id: number }) => {
    await page.locator(`[data-appointment="${id}"]`).click()
    await action(page, 'btn.missed').click()
  }
  await miss(first)
  await expect(action(page, 'btn.archive')).toHaveCount(0)

  const path = `/appointments/practices/${first.id}/refund`
  const refund = page.getByRole('dialog', { name: de('label.refund_appointment') })
  // Goes the whole way from the lesson's dialog. After a refusal the refund dialog is still open
  // with its share chosen, so there the button alone is pressed again.
  const give = async (share: string) => {
    await action(page, 'btn.refund').click()
    await refund.getByText(share, { exact: true }).click()
    await refund.getByRole('button', { name: de('btn.refund') }).click()
  }
  await school.fail({ path, status: 422, body: { message: 'Das Konto ist gesperrt.' } })
  await give('25%')
  await expect(page.getByText('Das Konto ist gesperrt.')).toBeVisible()
  await expect(refund).toContainText('16,25 €')
  await refund.getByRole('button', { name: de('btn.refund') }).click()
  await expect(refund).toHaveCount(0)
  await give('75%')
  await expect(refund).toHaveCount(0)
  const sent = (await school.requests(`POST ${path}`)).map(({ body }) => body.amount)
  // A quarter is 16.25, so the whole is 65. The first entry was refused, the second is the same
  // share sent again. 75% would be 48.75, of which 16.25 has been given, so the last request
  // carries the remaining 32.5.
  expect(sent).toEqual([16.25, 16.25, 32.5])

  await action(page, 'btn.close').last().click()
  await miss(second)
  await action(page, 'btn.joker_refund').click()
  await expect(action(page, 'btn.joker_refund')).toHaveCount(0)
  await action(page, 'btn.close').last().click()
  await miss(third)
  // The joker went to the second lesson, so at the third the button is there but can't be pressed.
  await expect(action(page, 'btn.joker_refund')).toBeDisabled()
})

test.describe('on a phone', () => {
  test.skip(({ isMobile }) => !isMobile, 'A mouse draws')

  // Free times are told from other buttons by a name that begins like "08:00 - ".
  const freeTimes = (page: Page) => dialog(page).getByRole('button', { name: /^\d\d:\d\d - / })

  /** Taps the way to a new appointment in the last free time of a day. */
  async function create(page: Page, day: string, type: string) {
    await button(page, 'btn.add').click()
    await dialog(page).getByRole('button', { name: day }).click()
    await freeTimes(page).last().click()
    await dialog(page)
      .getByText(de(`event_type.${type}`).toUpperCase(), { exact: true })
      .click()
    await expect(action(page, 'btn.create')).toBeVisible()
  }

  test('students see their pre-test and exam, and one of them gets the simulator @plain', async ({
    page,
    join,
  }) => {
    // `as const` keeps a tuple of two, so `students[0]` and `students[1]` are pages for the type
    // checker and not possibly undefined.
    const students = [await join('student'), await join('student6')] as const
    for (const student of students) await showDay(student)
    await beSignedIn(page, 'admin')
    await showDay(page)
    const inviteBoth = () => invite(page, 'Mila Meyer', 'Hannah Yılmaz')
    // Waits for the dialog to be gone, since the next `create` opens a new one and could otherwise
    // find the old.
    const finish = async () => {
      await action(page, 'btn.create').click()
      await closed(page)
    }

    await create(page, 'Dienstag, 5. März', 'SPECIAL')
    await dialog(page)
      .getByRole('button', { name: de('label.pretest') })
      .click()
    await inviteBoth()
    await choose(page, 'form.office', 'Hafen')
    await finish()
    await create(page, 'Dienstag, 5. März', 'THEORY')
    await choose(page, 'form.lesson_type', /Theorieprüfung/)
    await choose(page, 'form.licence', /^B$/)
    await inviteBoth()
    await finish()
    await create(page, 'Dienstag, 5. März', 'SIMULATOR')
    await field(page, 'form.device_name').fill('Simulator 1')
    await choose(page, 'form.office', 'Hafen')
    await finish()

    for (const student of students) {
      const cards = student.locator('.appointment-mobile')
      // Two that both were invited to, and the simulator, which was made without participants.
      await expect(cards).toHaveCount(3)
      await expect(cards.filter({ hasText: 'Vortest' })).toHaveCount(1)
    }
    const simulator = (student: Page) => student.locator('.appointment-mobile', { hasText: 'Simulator' })
    await simulator(students[0]).click()
    await action(students[0], 'btn.book_simulation').click()
    // Booking by one student takes the offer from the other, whose page is not reloaded for it.
    await expect(simulator(students[1])).toHaveCount(0)
    await expect(simulator(students[0])).toHaveCount(1)

    // What the office changes leaves the student in.
    accept(page)
    await page.locator('.appointment-mobile', { hasText: 'Simulator' }).click()
    await field(page, 'form.device_name').fill('Simulator 2')
    await action(page, 'btn.update').click()
    await closed(page)
    await expect(simulator(students[0])).toHaveCount(1)
  })

  test('an instructor taps a new appointment together; Sundays are for private ones', async ({ page }) => {
    await beSignedIn(page, 'teacher')
    await showDay(page)
    await create(page, 'Dienstag, 5. März', 'OFFTIME')
    await field(page, 'form.text').fill('Zahnarzt')
    await action(page, 'btn.create').click()
    await expect(page.locator('.appointment-mobile')).toHaveCount(1)

    await button(page, 'btn.add').click()
    await dialog(page).getByRole('button', { name: 'Sonntag, 10. März' }).click()
    // No `.last()` here: a click on a locator with several matches fails, so Sunday must offer
    // exactly one free time.
    await freeTimes(page).click()
    const types = ['OFFTIME', 'SPECIAL'].map((type) => de(`event_type.${type}`).toUpperCase())
    // A list of texts demands the same number of buttons in the same order, so a third type would
    // fail.
    await expect(dialog(page).getByRole('group').getByRole('button')).toHaveText(types)
    expect(await page.evaluate(() => localStorage.getItem('calendarActiveDate'))).toBe(sunday)
  })
})
