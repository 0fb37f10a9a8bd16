/*
 * Plays whole stories of a learner, from registration to a passed exam, with learner, parent,
 * instructor and office signed in side by side. One person acts, and the pages of the others must
 * then agree on balances, lessons and progress. Some results have to appear by themselves, others
 * after `follow` has opened the page again, so a detour through another page is part of the test.
 * Each story starts from a fresh state set by `school.start`, and its steps build on one another.
 */
import type { Page } from '@playwright/test'
import { as, book, lesson, showDay, tuesday } from './appointmentDialog'
import { fillRegistration } from './registration'
import {
  action,
  answer,
  button,
  choose,
  de,
  drawSignature,
  expect,
  follow,
  isPhone,
  item,
  question,
  save,
  signIn,
  tab,
  test,
} from './support'
import { phone, playPhone } from './testPhone'

/** Nobody reloads a page: what the service doesn't tell by itself shows when its page is opened again. */
test.beforeEach(async ({ page: learner }) => {
  // The size is set here for the learner alone, so a run on a phone project, where the others
  // would be on phones as well, is skipped.
  test.skip(isPhone(learner), 'The learner has a phone in any case, the others a desk')
  await learner.setViewportSize({ width: 390, height: 844 })
})

/** Cem Schmitt learns with the first instructor. */
const profile = '/students/5'
const past = '2026-01-13'

const balance = (page: Page) => page.getByTestId('balance-card')
const widget = (page: Page, key: string) => page.getByRole('region', { name: de(key), exact: true })
/** Appointments of a day in the grid. */
const booked = (page: Page, day: string) => page.locator(`[data-day="${day}"] .appointment`)

/** Drags the lesson of Tuesday to the same time on Wednesday. */
async function moveToNextDay(page: Page) {
  // The drag keeps its height, so the time stays the same, and ends 20 pixels beyond the right
  // edge, in the next column. With a width of 150 the pointer goes from x + 10 over x + 75 to x +
  // 170. The step in between lets the grid notice a movement before the drop.
  const { x, y, width } = (await booked(page, tuesday).boundingBox())!
  await page.mouse.move(x + 10, y + 20)
  await page.mouse.down()
  await page.mouse.move(x + width / 2, y + 20)
  await page.mouse.move(x + 20 + width, y + 20)
  await page.mouse.up()
  await expect(booked(page, '2030-03-06')).toContainText('10:00 - 11:30')
}

test('a learner registers, lets a parent look, and begins once the office has said how', async ({
  page: learner,
  school,
  join,
}) => {
  await school.start({ isCalendarEmpty: true })
  // Office and parent are signed in before the registration, so the new learner has to reach pages
  // that are already open.
  const office = await join('admin')
  const parent = await join('parent', '/children-accounts')
  await learner.goto('/registration?school=S100200')
  await fillRegistration(learner)
  await button(learner, 'btn.save').click()
  await expect(office.getByRole('status').filter({ hasText: 'Nora Neu' })).toBeVisible()
  await button(learner, 'btn.accept_all').click()
  await expect(learner).toHaveURL('/account-activation')
  // The link from the mail is requested without opening it, so the learner's page stays where it
  // is. The focus event then stands for coming back to it.
  await learner.request.get((await school.mail()).link)
  await learner.evaluate(() => dispatchEvent(new Event('focus')))
  await expect(learner.getByText(de('label.education_profile_not_ready'))).toBeVisible()

  const { code } = await as(parent.request, 'parent')('GET', '/account-linking-code')
  await follow(learner, '/personal-settings/parents')
  await button(learner, 'label.link_parent').first().click()
  await learner.getByLabel(de('validation.fields.confirm_observation')).check()
  // The code is padded to six digits, because a number has lost its leading zeros: 4711 is typed
  // as 004711.
  await learner.getByRole('textbox', { name: de('label.code') }).fill(String(code).padStart(6, '0'))
  await expect(learner.getByText('Sabine Fischer')).toBeVisible()
  await parent.getByText('Nora Neu').click()
  await expect(parent.getByText(de('label.education_profile_not_ready'))).toBeVisible()

  // Going elsewhere and back opens the dashboard anew, so that it can list the new learner.
  await follow(office, '/price-lists')
  await follow(office, '/dashboard')
  await widget(office, 'label.new_students').getByRole('button', { name: 'Nora Neu' }).click()
  await tab(office, 'label.education').click()
  await choose(office, 'form.status', 'In Ausbildung')
  await tab(office, 'label.school').click()
  await choose(office, 'label.teachers', 'Felix Fischer')
  await tab(office, 'label.payment').click()
  await choose(office, 'form.price_category', 'Ferienkurs')
  await follow(learner, '/dashboard')
  // The choices on the three tabs are not saved yet, so the learner must still be told to wait.
  // The single save below covers them all.
  await expect(learner.getByText(de('label.education_profile_not_ready'))).toBeVisible()
  await save(office)
  await expect(office.getByRole('dialog')).toHaveCount(0)
  await expect(widget(learner, 'label.progress_by_category')).toBeVisible()
  for (const one of [learner, parent]) {
    await follow(one, '/balance')
    await expect(balance(one)).toContainText('0,00')
    await follow(one, '/dashboard')
    await expect(widget(one, 'label.progress_by_category')).toContainText('0 / 14')
  }
})

test('money is paid in, and a slot becomes a lesson that moves; the parent looks on', async ({
  page: learner,
  school,
  join,
}) => {
  const users = { student2: { balance: 0 }, teacher3: { bookingLimitMax: 0 } }
  await school.start({ isCalendarEmpty: true, users })
  // 90 minutes from 10:00 give the 10:00 - 11:30 that the card and the grid show later.
  const slot = { start: `${tuesday} 10:00:00`, duration: 90, teacherId: 3, allowedLicenses: [1] }
  await as(learner.request, 'admin')('POST', '/appointments/placeholders', slot)
  const office = await join('admin', '/students/2/finances')
  const teacher = await join('teacher3')
  await showDay(teacher)
  const parent = await join('parent', '/children-accounts')
  await parent.getByText('Anna Schäfer').click()
  // Stored before the app starts, so that the learner's calendar opens on the day of the slot.
  await learner.addInitScript((day) => localStorage.setItem('calendarActiveDate', day), tuesday)

  await signIn(learner, 'student2', '/balance')
  await learner.getByLabel(de('label.enter_money_amount')).fill('300,00')
  await button(learner, 'btn.continue_to_checkout').click()
  await learner.getByRole('button', { name: 'Pay' }).click()
  await learner.getByRole('link', { name: de('btn.back_to_app') }).click()
  await expect(balance(learner)).toContainText('300,00')
  await expect(office.getByText('+300,00').first()).toBeVisible()
  await expect(parent.getByText('300,00').first()).toBeVisible()

  await follow(learner, '/calendar')
  const card = learner.locator('.appointment-mobile').first()
  await card.click()
  await action(learner, 'btn.book_placeholder').click()
  await expect(teacher.getByRole('status').filter({ hasText: 'Anna Schäfer' })).toBeVisible()
  await booked(teacher, tuesday).click()
  await action(teacher, 'btn.confirm').click()
  await answer(teacher, 'btn.confirm')
  await expect(learner.getByText(de('label.requested_appointments'))).toHaveCount(0)
  await expect(card).toContainText('10:00 - 11:30')
  // Two lessons of 65 €.
  await expect(office.getByText('-130,00')).toBeVisible()

  // Moving must not charge again: 300,00 - 130,00 = 170,00 holds before and after. The card leaves
  // the learner's Tuesday without a reload.
  await moveToNextDay(teacher)
  await expect(card).toHaveCount(0)
  for (const one of [learner, parent]) {
    await follow(one, '/balance')
    await expect(balance(one)).toContainText('170,00')
    await follow(one, '/dashboard')
    await expect(widget(one, 'label.appointments')).toContainText('06.03.2030 · 10:00')
  }
  await follow(teacher, '/dashboard')
  const next = widget(teacher, 'label.next_scheduled_students')
  await expect(next).toContainText(/06\s*10:00\s*Anna Schäfer\s*170,00/)
})

test('lessons driven, missed and listened to count the same for everybody, as lessons and as money', async ({
  page: learner,
  school,
  join,
}) => {
  await school.start({ isCalendarEmpty: true, users: { student5: { balance: 300 } } })
  const driven = await book(learner.request, { start: `${past} 10:00:00` })
  const missed = await book(learner.request, { start: `${past} 14:00:00` })
  // The Swedish format gives year, month and day with dashes and then the time, the same shape as
  // the other starts here. The time zone is fixed, so the zone of the test machine does not
  // matter.
  const now = new Date().toLocaleString('sv-SE', { timeZone: 'Europe/Berlin' })
  const theory = await as(learner.request, 'admin')('POST', '/appointments/theories', {
    ...lesson,
    studentsIds: [],
    lessonTypeId: 11,
    start: now,
    theoryTopicId: 'topic-2',
    allowedLicenses: [1],
  })
  const office = await join('admin', `${profile}/finances`)
  const teacher = await join('teacher')
  await playPhone(teacher)
  await showDay(teacher, past)
  await signIn(learner, 'student5', '/balance')
  // Each of the two booked lessons costs 130,00, so 300,00 - 260,00 = 40,00.
  await expect(balance(learner)).toContainText('40,00')

  await teacher.locator(`[data-appointment="${missed.id}"]`).click()
  await action(teacher, 'btn.missed').click()
  await action(teacher, 'btn.refund').click()
  const refund = teacher.getByRole('dialog', { name: de('label.refund_appointment') })
  // Half of 130,00 is 65,00, which lifts the balance from 40,00 to 105,00.
  await refund.getByText('50%', { exact: true }).click()
  await refund.getByRole('button', { name: de('btn.refund') }).click()
  await expect(refund).toHaveCount(0)
  await action(teacher, 'btn.close').last().click()
  await expect(balance(learner)).toContainText('105,00')
  for (const one of [learner, office]) await expect(one.getByText('+65,00').first()).toBeVisible()

  await teacher.locator(`[data-appointment="${driven.id}"]`).click()
  await action(teacher, 'label.sign').click()
  const pad = teacher.getByRole('dialog', { name: de('label.sign') })
  await drawSignature(pad)
  await pad.getByRole('button', { name: de('btn.save') }).click()
  await expect(action(teacher, 'label.show_signature')).toBeVisible()
  await follow(teacher, `/calendar/appointment/${driven.id}/evaluation`)
  await teacher.getByRole('link', { name: 'Landstraße' }).click()
  await teacher
    .getByRole('group', { name: 'Kurven', exact: true })
    .getByRole('button', { name: de('insights.score', { score: 3 }) })
    .click()
  // The 1 in the button's name counts the single rating given above.
  await teacher.getByRole('button', { name: `${de('insights.btn.preview')} (1)` }).click()
  await button(teacher, 'insights.btn.publish_evaluation').click()
  await expect(teacher).toHaveURL(`/calendar/appointment/${driven.id}`)
  await follow(learner, `/calendar/appointment/${driven.id}`)
  await expect(learner.getByRole('main')).toContainText('Kurven')

  await follow(teacher, `/calendar/appointment/${theory.id}`)
  // The scanned text is the id of this learner, the same 5 as in `profile`. The code has to be in
  // place before the scan is opened.
  await phone(teacher, (device) => device.codes.push('5'))
  await teacher.getByRole('link', { name: de('label.scan') }).click()
  await expect(teacher.getByText(de('lesson_attendance.successfully_code_scan'))).toBeVisible()

  // Four lessons were driven before; the missed ones don't count.
  await follow(learner, '/dashboard')
  const progress = widget(learner, 'label.progress_by_category')
  // The attended theory lesson gives 1 / 14. The driven 90 minutes count as two lessons, so 4 + 2
  // = 6 of 10. The share is rounded: 7 / 12 is 58.3, shown as 58%.
  for (const figures of ['1 / 14', '6 / 10', /7 \/ 12\s*58%/]) await expect(progress).toContainText(figures)
  await follow(learner, '/student-education-progress/license/1')
  await follow(office, `${profile}/education/license/1`)
  await follow(teacher, `${profile}/education/license/1`)
  // Three people see the same four figures. The average is 3, as there is just one rating.
  for (const one of [learner, office, teacher])
    for (const figures of ['1/14', '6 / 10', '7/12', `${de('insights.average_score')} 3`])
      await expect(one.getByRole('main')).toContainText(figures)
})

test('an exam is passed, billed and congratulated on; the record is archived and comes back', async ({
  page: learner,
  school,
  join,
}) => {
  await school.start({ isCalendarEmpty: true, users: { student5: { balance: 300 } } })
  const admin = as(learner.request, 'admin')
  const exam = await book(learner.request, { lessonTypeId: 6, start: `${past} 10:00:00` })
  const office = await join('admin')
  const teacher = await join('teacher', `${profile}/notes`)
  // Set before the students page is opened, so that the tutorial does not stand in the way there.
  await office.evaluate(() => localStorage.setItem('openStudentsDirectoryTutorial', 'false'))
  await signIn(learner, 'student5')

  await teacher
    .getByRole('checkbox', { name: `${de('label.readyForExam')}: B`, exact: true })
    .setChecked(true)
  const score = teacher.getByRole('group', { name: 'B', exact: true }).getByRole('textbox')
  await score.fill('200')
  // Leaving the field is what saves the score; there is no button for it.
  await score.blur()
  await expect(teacher.getByText(de('messages.successfully_updated')).first()).toBeVisible()
  await follow(office, '/students')
  const candidate = office.getByRole('row', { name: /Cem Schmitt B / })
  // The row's name begins with the score, and anything from 200 to 209 is accepted.
  await expect(candidate).toHaveAccessibleName(/^20\d /)
  await follow(teacher, `/calendar/appointment/${exam.id}`)
  const passed = teacher.getByRole('button', { name: de('btn.passed') })
  await passed.click()
  await expect(passed).toHaveAttribute('aria-pressed', 'true')
  await follow(learner, '/student-education-progress/license/1')
  await expect(learner.getByText(de('label.exam_passed'))).toBeVisible()
  // The list is left and opened again to be read anew. After the pass the learner is listed under
  // A and no longer under B.
  await follow(office, '/dashboard')
  await follow(office, '/students')
  await expect(office.getByRole('row', { name: /Cem Schmitt A / })).toBeVisible()
  await expect(candidate).toHaveCount(0)

  const textbook = { date: past, description: 'Lehrbuch', price: 10.7, taxRate: 7, licenseId: 1 }
  await admin('POST', `${profile}/services`, textbook)
  await follow(office, `${profile}/invoices`)
  await office.getByRole('row', { name: 'Lehrbuch' }).click()
  await button(office, 'label.create_invoice').click()
  await button(office, 'btn.save').click()
  const invoice = (await office.getByRole('heading', { name: /^RE-/ }).textContent())!.trim()
  await follow(learner, '/documents')
  // Not awaited here, so that the wait is already running when the button is clicked. The result
  // is taken two lines below.
  const download = learner.waitForEvent('download')
  await learner.getByRole('button', { name: invoice }).click()
  expect((await download).suggestedFilename()).toBe(`${invoice}.pdf`)

  const say = async (page: Page, message: string) => {
    await page.getByLabel(de('label.message'), { exact: true }).fill(message)
    await page.keyboard.press('Enter')
  }
  await follow(office, profile)
  await button(office, 'chat.write_a_message').click()
  await say(office, 'Glückwunsch!')
  const messages = learner.locator('a[href="/messenger"]').last()
  await expect(messages).toContainText('1')
  await messages.click()
  await learner.getByRole('link', { name: 'Glückwunsch!' }).click()
  await say(learner, 'Danke!')
  // Comparing with a list checks number and order as well, so a message shown twice would fail.
  await expect(office.getByRole('log').locator('.text')).toHaveText(['Glückwunsch!', 'Danke!'])

  const students = widget(office, 'label.students')
  await follow(office, profile)
  await button(office, 'btn.archive').click()
  await question(office).getByRole('button').last().click()
  await expect(button(office, 'btn.unarchive')).toBeVisible()
  // The archived learner notices the end of the session when opening the next page.
  await follow(learner, '/balance')
  await expect(learner.getByRole('dialog', { name: de('session_expired') })).toBeVisible()
  await follow(office, '/dashboard')
  await expect(students).toContainText('31')
  await follow(teacher, '/students')
  // Another student is awaited first, because the archived one would also be absent from a list
  // that is still loading.
  await expect(teacher.getByText('Karl Bauer')).toBeVisible()
  await expect(teacher.getByText('Cem Schmitt')).toHaveCount(0)
  await office.getByRole('link', { name: de('route.recycleBin') }).click()
  await office.getByRole('link', { name: `${de('students')}: ${de('btn.open')}` }).click()
  await item(office, 'Cem Schmitt').click()
  await button(office, 'btn.unarchive').click()
  await expect(button(office, 'btn.archive')).toBeVisible()
  await follow(office, '/dashboard')
  await expect(students).toContainText('32')
  // The teacher is already on the students page, so the way over the dashboard is needed to have
  // the list read again.
  await follow(teacher, '/dashboard')
  await follow(teacher, '/students')
  await expect(teacher.getByText('Cem Schmitt')).toBeVisible()
})
