/*
 * Walks through a student's education in the browser: exam results, the signature, theory lessons,
 * requirement templates, readiness for the exam and the credits for evaluation templates. The
 * tests sign in to one page and, where a change has to reach somebody else, open a second one with
 * `join`. Lessons and ratings that are not the point of a story are made straight at the service
 * with `as` and `book`, while `school` sets the starting state and makes chosen requests fail. A
 * failure has to be set before the click that meets it. Locators look at the page anew at each
 * use, so one constant serves before and after a change.
 */
import { readFile } from 'node:fs/promises'
import type { Page } from '@playwright/test'
import { as, book } from './appointmentDialog'
import {
  action,
  answer,
  beSignedIn,
  button,
  de,
  dialog,
  drawSignature,
  expect,
  follow,
  isPhone,
  loseAnswers,
  save,
  signIn,
  test,
} from './support'

/**
 * Staff reach the licence through the student's id. The student's own address below names the
 * licence alone, so whose progress it shows comes from who is signed in or, for a parent, from
 * `parentSelectedStudentId`.
 */
const licence = '/students/5/education/license/1'
const own = '/student-education-progress/license/1'

/** One exam or education of the licence page, by what it is and how it stands. */
const ending = (page: Page, key: string, state: string) =>
  page.getByRole('button', { name: `${de(key)}: ${de(state)}`, exact: true })

// The exam's button carries its state in its name, so finding it under `label.set_exam_status`
// already proves that no result is stored, and finding it under `label.exam_passed` proves that
// one is.
test('an instructor sets the theory exam by date; the student reads it, and the card shows it', async ({
  page,
  school,
  join,
}) => {
  await signIn(page, 'teacher', '/students/1/education')
  await page.getByRole('link', { name: `${de('btn.details')}: B`, exact: true }).click()
  await ending(page, 'lesson_type.theory_exam', 'label.set_exam_status').click()
  const date = dialog(page).getByLabel(de('date'), { exact: true })
  await date.click()
  // `exact` keeps 10, 21 or 31 from matching, and `first()` settles it should the picker show a
  // second 1.
  await page.locator('.v-date-picker').getByText('1', { exact: true }).first().click()
  // The picker opens on a month that depends on today, so the chosen date is read back from the
  // field and compared from here on. Just the day, `01.`, is known beforehand.
  const day = await date.inputValue()
  expect(day).toMatch(/^01\./)

  // One request is refused: the first click on save meets the 422, the second goes through. In
  // between, the message has to show and the date has to stay, since the second click sends it
  // without a new choice.
  await school.fail({
    method: 'PUT',
    path: '/students/1/exam-results',
    status: 422,
    body: { message: 'Die Prüfung ist noch nicht gemeldet.' },
  })
  // Hides the imported `save` within this test. The dialog's button is needed twice, before and
  // after the refusal.
  const save = dialog(page).getByRole('button', { name: de('btn.save'), exact: true })
  await save.click()
  await expect(page.getByText('Die Prüfung ist noch nicht gemeldet.')).toBeVisible()
  await expect(date).toHaveValue(day)
  await save.click()
  const passed = ending(page, 'lesson_type.theory_exam', 'label.exam_passed')
  await expect(passed).toBeVisible()
  await expect(page.getByText(day)).toBeVisible()

  // The student's page opens after the result is stored, so it shows what the service kept and not
  // what the instructor's page remembers. The missing button below is the student's side of the
  // rule: reading, but no setting.
  const student = await join('student', own)
  await expect(student.getByText(de('label.exam_passed'))).toBeVisible()
  await expect(student.getByText(day)).toBeVisible()
  await expect(button(student, 'label.set_exam_status')).toHaveCount(0)

  await page
    .getByRole('main')
    .getByRole('link', { name: de('btn.back'), exact: true })
    .click()
  await expect(page.getByText(day)).toBeVisible()
  await page.getByRole('link', { name: `${de('btn.details')}: B`, exact: true }).click()
  // A passed exam opens the same dialog again. Clearing it there has to bring the button back to
  // its first name, which shows that the result is gone and can be set anew.
  await passed.click()
  await dialog(page)
    .getByRole('button', { name: de('btn.clear') })
    .click()
  await expect(ending(page, 'lesson_type.theory_exam', 'label.set_exam_status')).toBeVisible()
})

test("the practice exam offers this student's exams for the licence alone, and the calendar marks it", async ({
  page,
  school,
}) => {
  // The list in the dialog is counted below, so no other exam may be in the calendar.
  await school.start({ isCalendarEmpty: true })
  // Two exams belong to student 5, at 08:00 for licence 1 and at 10:00 for licence 4; the one at
  // 12:00 has the right licence but another student. Licence 1 must therefore offer 08:00 alone,
  // and licence 4 must offer 10:00 alone. A filter by student only would give two choices, and so
  // would one by licence only on the page of licence 1.
  for (const [hour, student, licenseId] of [
    ['08', 5, 1],
    ['10', 5, 4],
    ['12', 2, 1],
  ]) {
    const exam = { lessonTypeId: 6, duration: 45, studentsIds: [student], licenseId }
    await book(page.request, { ...exam, start: `2025-03-04 ${hour}:00:00` })
  }

  await beSignedIn(page, 'admin')
  // The day has to be stored before the calendar loads, or it would not open on the day of the
  // exams. Storage belongs to the site, so the page must already be on it, which is why signing in
  // comes first.
  await page.evaluate(() => localStorage.setItem('calendarActiveDate', '2025-03-04'))
  await page.goto('/calendar')
  await expect(button(page, 'btn.refresh')).toBeEnabled()
  // Set once before the loop, so both saves run under it. The dialog still has to close and the
  // exam still has to count as passed.
  await loseAnswers(page, '**/students/5/exam-results')
  for (const [id, hour] of [
    [1, '08'],
    [4, '10'],
  ]) {
    await follow(page, `/students/5/education/license/${id}`)
    // Nine drops are plenty for the dialog to give up and offer another try. `mend` has to come
    // before that click, or the new try would be dropped as well.
    await school.fail({ path: '/students/5/events', mode: 'drop', times: 9 })
    await ending(page, 'lesson_type.practice_exam', 'label.set_exam_status').click()
    await expect(button(page, 'btn.try_again')).toBeVisible()
    await school.mend()
    await button(page, 'btn.try_again').click()
    const exams = dialog(page).getByRole('radio')
    await expect(exams).toHaveCount(1)
    // The end follows from the duration of 45 minutes: a start at 08:00 reads `08:00 - 08:45`. The
    // pattern is bound to the beginning only, so more text may follow.
    await expect(exams).toHaveAccessibleName(new RegExp(`^04\\.03\\.2025 ${hour}:00 - ${hour}:45`))
    await exams.check()
    await dialog(page)
      .getByRole('button', { name: de('btn.save') })
      .click()
    // The next click opens another dialog under the same locator. Without this wait, the check
    // after it could read the one that is still closing.
    await expect(dialog(page)).toHaveCount(0)
    await ending(page, 'lesson_type.practice_exam', 'label.exam_passed').click()
    await expect(dialog(page)).toContainText(`04.03.2025 ${hour}:00 - ${hour}:45`)
    await action(page, 'close').first().click()
  }
  await follow(page, '/calendar')
  // Two marks for three booked exams: the one of student 2 got no result and stays unmarked.
  await expect(page.getByRole('img', { name: de('eventStatus.passed_exam') })).toHaveCount(2)
})

test('the finished education is signed, and signed anew', async ({ page, school }) => {
  await signIn(page, 'teacher', licence)
  await button(page, 'label.sign').click()
  const save = dialog(page).getByRole('button', { name: de('btn.save') })
  await drawSignature(dialog(page))
  const path = '/students/5/education-signature'
  // The first save is refused, the second one stored. The button being enabled in between is the
  // sign that the drawing survived, because it is disabled when there is nothing new to save, as
  // with the stored picture further down.
  await school.fail({ method: 'PUT', path, status: 422, body: { message: 'Noch nicht.' } })
  await save.click()
  await expect(page.getByText('Noch nicht.')).toBeVisible()
  await expect(save, 'the drawing is still there').toBeEnabled()
  await save.click()
  await button(page, 'label.show_signature').click()
  await expect(dialog(page).locator('img')).toBeVisible()
  await expect(save).toBeDisabled()

  // Clearing a stored signature asks first, hence the answer `btn.delete`. The picture then makes
  // room for a new drawing in the same dialog, and the button enabled by it stores that one.
  await dialog(page)
    .getByRole('button', { name: de('btn.clear') })
    .click()
  await answer(page, 'btn.delete')
  await expect(dialog(page).locator('img')).toHaveCount(0)
  await drawSignature(dialog(page))
  await save.click()
  await expect(button(page, 'label.show_signature')).toBeVisible()
})

test('a student joins the next lesson of a missing topic; a parent only reads', async ({
  page,
  school,
  join,
}) => {
  await school.start({ isCalendarEmpty: true })
  const admin = as(page.request, 'admin')
  const now = new Date()
  // The 15th exists in every month, and a month past December rolls over: in December 2025, `new
  // Date(2025, 12, 15)` is 15 January 2026. The lesson so lies exactly one click on the next month
  // away, whatever today is.
  const day = new Date(now.getFullYear(), now.getMonth() + 1, 15)
  // The Swedish format writes the local date as `2026-01-15`, the form the service is given,
  // whereas `toISOString` would go through UTC and could shift the day. A room for one is what
  // lets a single other booking fill it later.
  const lesson = await admin('POST', '/appointments/theories', {
    start: `${day.toLocaleDateString('sv-SE')} 21:00:00`,
    duration: 90,
    teacherId: 1,
    lessonTypeId: 11,
    theoryTopicId: 'topic-1',
    allowedLicenses: [1],
    roomSize: 1,
  })

  await signIn(page, 'student', own)
  const topic = `${de('label.upcoming_theories_for_topic')}: Persönliche Voraussetzungen`
  await page.getByRole('button', { name: topic }).click()
  await dialog(page).getByRole('button', { name: 'Nächster Monat' }).click()
  const date = dialog(page).getByRole('button', {
    name: day.toLocaleDateString('de-DE', { day: 'numeric', month: 'long' }),
  })
  // The day's description tells whose lesson it holds. It has to change to the student's own after
  // joining, without a reload.
  await expect(date).toHaveAccessibleDescription(de('label.other_appointments'))
  await date.click()
  const attend = dialog(page).getByRole('button', { name: de('btn.attend') })
  const abandon = dialog(page).getByRole('button', { name: de('btn.abandon') })
  await attend.click()
  await expect(date).toHaveAccessibleDescription(de('label.my_appointments'))
  await abandon.click()
  await expect(attend).toBeVisible()
  // Student 5 takes the only place behind the page's back, after the signed-in student has left
  // it. The page still offers to attend, so the refusal comes from the service, and the button
  // must stay usable afterwards.
  await admin('POST', `/appointments/theories/${lesson.id}/subscribe`, { studentsIds: [5] })
  await attend.click()
  await expect(page.getByText('Es ist kein Platz mehr frei.')).toBeVisible()
  await expect(attend).toBeEnabled()
  // The state changes at the service alone; the reload makes the page read it. The topic is still
  // listed, but its button is disabled.
  await school.change({ users: { student: { educationStatus: 'registered' } } })
  await page.reload()
  await expect(page.getByRole('button', { name: topic }), 'the education has to begin first').toBeDisabled()

  const parent = await join('parent')
  // The choice of child must be stored before the page for the licence opens, since it decides
  // whose progress is read there. The topic then appears as text without its button.
  await parent.evaluate(() => localStorage.setItem('parentSelectedStudentId', '2'))
  await parent.goto(own)
  await expect(parent.getByText('Persönliche Voraussetzungen')).toBeVisible()
  await expect(parent.getByRole('button', { name: topic })).toHaveCount(0)
})

test('a template of requirements made in the student form is chosen there, and can be switched off', async ({
  page,
  school,
}) => {
  await signIn(page, 'admin', '/students/5/education')
  // Kept for the end of the form's part: the same bar goes from 71% to 100% once the student is
  // saved with the new template.
  const theory = page.getByRole('progressbar', { name: de('label.theory') }).first()
  await expect(theory).toHaveText('71%')
  // On a phone, the button to edit sits in a menu that has to be opened first.
  if (isPhone(page)) await button(page, 'label.actions').click()
  await page.getByRole('button', { name: de('btn.edit'), exact: true }).click()
  await page.getByRole('tab', { name: de('label.education') }).click()
  // One text names both the button and the dialog it opens, so it is built once.
  const create = de('label.create_or_edit_license_requirement_template', { createOrEdit: de('label.create') })
  await page.getByRole('button', { name: create }).first().click()
  const form = page.getByRole('dialog', { name: create })
  await form.getByLabel(de('form.name'), { exact: true }).fill('Auffrischung')
  await form.getByLabel(de('form.night'), { exact: true }).fill('2')
  // The 9 is typed and then made void by unchecking the box. The request has to say `normals: 0`;
  // a form that merely hid the field would still send 9.
  const withNormal = form.getByLabel(de('label.require_normal_practices'))
  await withNormal.check()
  await form.getByLabel(de('form.normal'), { exact: true }).fill('9')
  await withNormal.uncheck()
  await form.getByRole('button', { name: de('btn.save') }).click()
  await expect(form).toHaveCount(0)
  expect((await school.request('POST /license-requirements')).body).toMatchObject({ nights: 2, normals: 0 })
  await expect(page.getByText('Auffrischung')).toBeVisible()
  // Saving the template did not save the student. This second save belongs to the form around it,
  // and the progress on the page below changes after it.
  await save(page)
  await expect(theory, 'the page below follows').toHaveText('100%')

  await page.goto('/license-requirements')
  const edit = (name: string) => page.getByRole('button', { name: `${de('label.edit')}: ${name}` })
  await expect(edit('Auffrischung')).toBeVisible()
  await page.getByRole('button', { name: de('label.default_templates') }).click()
  await expect(page.getByText('Ersterwerb', { exact: true })).toBeVisible()
  // Checked after the name is visible, because a count of zero would also pass on a list that has
  // not loaded.
  await expect(edit('Ersterwerb'), 'everybody has it').toHaveCount(0)
  const template = page.getByText('Auffrischung', { exact: true })
  await page.getByRole('checkbox', { name: `${de('label.active')}: Auffrischung` }).click()
  await expect(page.getByRole('checkbox', { name: `${de('label.active')}: Auffrischung` })).not.toBeChecked()
  // Switching a template off doesn't remove it at once: it stays until the inactive ones are
  // hidden by the click below.
  await expect(template).toBeVisible()
  await page.getByRole('checkbox', { name: de('label.show_inactive') }).click()
  await expect(template).toHaveCount(0)
})

test('who is ready stands on the exam list, and the weeks for it run once the documents are approved', async ({
  page,
  school,
}) => {
  await school.start({ isCalendarEmpty: true, users: { student5: { hasDocumentsApproved: false } } })
  await signIn(page, 'admin', licence)
  // Waits for the page to be there. The count of zero below would otherwise pass before anything
  // is drawn.
  await expect(ending(page, 'lesson_type.practice_exam', 'label.set_exam_status')).toBeVisible()
  const weeks = page.getByRole('img', { name: /^Noch .* Wochen/ })
  await expect(weeks).toHaveCount(0)
  await page.goto('/students/5/notes')
  const ready = page.getByRole('checkbox', { name: `${de('label.readyForExam')}: A`, exact: true })
  // Whichever state the student starts in, the refused click has to return to it, so the test
  // holds for both.
  const isReady = await ready.isChecked()
  await school.fail({
    method: 'PATCH',
    path: '/students/5/licenses/4/set-ready-for-exam',
    status: 422,
    body: { message: 'Es fehlen noch Fahrstunden.' },
  })
  await ready.click()
  await expect(page.getByText('Es fehlen noch Fahrstunden.')).toBeVisible()
  await expect(ready).toBeChecked({ checked: isReady })
  const score = page.getByRole('group', { name: 'A', exact: true }).getByRole('textbox')
  // Off first, then on, so the box ends checked and the score can be filled in. `setChecked`
  // clicks only when the state differs, which makes the order work from either start.
  for (const isOn of [false, true]) {
    await ready.setChecked(isOn)
    await expect(score).toBeEnabled({ enabled: isOn })
  }
  await score.fill('200')
  // Leaving the field comes right before the message is expected; no save button is clicked.
  // `first()` is needed as the changes before it may have left the same message.
  await score.blur()
  await expect(page.getByText(de('messages.successfully_updated')).first()).toBeVisible()
  await page.getByRole('checkbox', { name: de('label.has_documents_approved') }).click()
  const started = de('label.examining_period_start_license', { license: 'B' })
  await page.getByRole('button', { name: new RegExp(`^${started}`) }).click()
  await dialog(page)
    .getByRole('button', { name: de('btn.save') })
    .click()
  await expect(dialog(page)).toHaveCount(0)
  await page.goto(licence)
  await expect(weeks).toHaveCount(2)
  // Either 51 or 52 passes, so the check doesn't hang on how a part of a week is rounded.
  await expect(weeks.first()).toHaveAccessibleName(/5[12]/)

  // The list of all who are ready needs a large screen.
  if (isPhone(page)) return
  // Has to be stored before the list loads, so that the tutorial doesn't open over it.
  await page.evaluate(() => localStorage.setItem('openStudentsDirectoryTutorial', 'false'))
  await page.goto('/students')
  await expect(page.getByRole('row', { name: /^20\d Cem Schmitt A / })).toBeVisible()
})

test('an evaluation template costs a credit, which comes back; a published lesson counts in it', async ({
  page,
  school,
  join,
}) => {
  const student5 = { licensesWithInsightsTemplate: [], hasInsightsEnabled: false }
  await school.start({ isCalendarEmpty: true, users: { student5 } })
  const colleague = await join('admin')
  const credits = (page: Page, count: number) =>
    page.getByRole('button', { name: `${de('label.available_credits')}: ${count}` })
  // Fixes the starting number before anything is spent: 42, then 41 after the template is
  // assigned, and 42 again once it is revoked. The colleague's page is never reloaded, so both
  // changes have to reach it by themselves.
  await expect(credits(colleague, 42)).toBeVisible()

  await signIn(page, 'admin', '/students/5')
  // Used before the template is assigned and, on phones, again after it. The button's name changes
  // with the state, so the pattern accepts both.
  async function openLicenses() {
    if (isPhone(page)) await button(page, 'label.actions').click()
    const states = `(${de('label.enabled')}|${de('label.disabled')})`
    await page.getByRole('button', { name: new RegExp(`^${de('insights.feature_name')} ${states}`) }).click()
  }
  await openLicenses()
  await page.getByRole('button', { name: `B ${de('insights.btn.assign_template')}` }).click()
  const form = page.getByRole('dialog', { name: de('insights.templates_for_license', { license: 'B' }) })
  await form.getByRole('combobox').last().press('ArrowDown')
  await expect(page.getByRole('option')).toHaveText(['Pkw'])
  await page.getByRole('option').click()
  await form.getByRole('button', { name: de('insights.btn.assign_template') }).click()
  await expect(form).toHaveCount(0)
  const revoke = page.getByRole('button', { name: new RegExp(de('label.revocable_till', { date: '' })) })
  await expect(revoke).toBeVisible()
  await expect(credits(page, 41)).toBeVisible()
  await expect(credits(colleague, 41)).toBeVisible()

  const admin = as(page.request, 'admin')
  const { id } = await book(page.request, { start: '2026-01-13 10:00:00' })
  await admin('POST', '/user/signature', { signature: 'data:image/png;base64,' })
  // The evaluation is read first, then rated, then published. The publication comes last because
  // the progress is to count a published lesson.
  await admin('GET', `/insights/appointment/${id}/evaluation`)
  await admin('POST', `/insights/appointment/${id}/evaluation/items`, {
    itemId: 1001,
    score: 5,
    isFinal: true,
  })
  await admin('POST', `/insights/appointment/${id}/evaluation/publication`, { comment: 'Sicher' })
  await page.getByRole('button', { name: /^B 0%/ }).click()
  await expect(page).toHaveURL('/students/5/education/license/1/insights')
  // Leaves out `0%`: at least one figure from 1% up has to appear, although the button just
  // clicked still began with `B 0%`.
  await expect(page.getByRole('main').getByText(/^[1-9]\d*%$/)).not.toHaveCount(0)
  await page.getByRole('button', { name: /^13\.01\.2026/ }).click()
  await expect(dialog(page).getByText('Sicher')).toBeVisible()
  await page.keyboard.press('Escape')
  await button(page, 'insights.btn.insights_pdf').click()
  // Listening starts together with the click. Waiting after it could miss a download that begins
  // at once.
  const [paper] = await Promise.all([
    page.waitForEvent('download'),
    dialog(page)
      .getByRole('button', { name: de('btn.create') })
      .click(),
  ])
  expect(paper.suggestedFilename()).toMatch(/^Diagrammkarte Cem Schmitt \d\d\.\d\d\.\d{4}\.pdf$/)
  // Latin-1 turns each byte into one character, so a binary file can be searched like text. This
  // works as long as the PDF holds the sentence uncompressed.
  expect(await readFile(await paper.path(), 'latin1')).toContain('Unterschrieben von Karin Petersen')

  if (isPhone(page)) await openLicenses()
  await revoke.click()
  await answer(page, 'insights.btn.revoke_template')
  await expect(credits(colleague, 42)).toBeVisible()
  await expect(revoke).toHaveCount(0)
  // With the template gone, its page has nothing left to show, and the address falls back from
  // `/insights` to the licence.
  await expect(page).toHaveURL('/students/5/education/license/1')
})
