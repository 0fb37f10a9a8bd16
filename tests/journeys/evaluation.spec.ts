/*
 * Follows the evaluation of a driving lesson from the first rating to its publication, editing and
 * deletion, on the pages of the instructor and of the student. `drive` books a lesson and returns
 * its addresses, `rate` fills in ratings straight at the service, and the small helpers after them
 * find the wheels, the preview and the menu. The stories turn on who may see what at which stage,
 * and on the page telling the truth when the service refuses, answers late or has lost the
 * evaluation.
 */
import type { Page } from '@playwright/test'
import { as, book } from './appointmentDialog'
import { answer, button, de, expect, follow, loseAnswers, question, signIn, test } from './support'

type Admin = ReturnType<typeof as>

/** Student 10 rates the lessons too, student 5 doesn't. */
async function drive(page: Page, student: number, day = '2020-01-14') {
  // `lesson` is an address for the browser, `evaluation` a path at the service; the form itself is
  // at `/evaluation` below the lesson. Stories that need two lessons in order pass an earlier day
  // for the first.
  const { id } = await book(page.request, { start: `${day} 10:00:00`, studentsIds: [student] })
  return { id, lesson: `/calendar/appointment/${id}`, evaluation: `/insights/appointment/${id}/evaluation` }
}

/** Items of the category that the stories rate, by their ids at the service. */
const category = 'Landstraße'
const items = { 'Geschwindigkeit anpassen': 1024, Kurven: 1025, Überholen: 1026 }
type Item = keyof typeof items
/**
 * Keeps the order in which the items are written above. `rate` and the stories pick items by
 * position, so a new item put in front would shift them. The cast is needed because `Object.keys`
 * returns plain strings.
 */
const names = Object.keys(items) as Item[]

/**
 * The ratings go to the items in order, with a score of 4 unless a rating brings its own: `{}, {
 * comment }, { isFinal: true }` rates 1024, 1025 and 1026 with 4 each. With no ratings, it just
 * reads the evaluation. There are three items, so a fourth rating would have no id.
 */
async function rate(admin: Admin, evaluation: string, ...ratings: object[]) {
  await admin('GET', evaluation)
  for (const [index, rating] of ratings.entries())
    await admin('POST', `${evaluation}/items`, { itemId: items[names[index]!], score: 4, ...rating })
}

const item = (page: Page, name: Item) => page.getByRole('group', { name, exact: true })
const wheel = (page: Page, name: Item, score: number) =>
  item(page, name).getByRole('button', { name: de('insights.score', { score }) })
/**
 * Counts the wheels that are turned on, which equals the score: a rating of 3 gives 3, and no
 * rating gives 0.
 */
const filled = (page: Page, name: Item) => item(page, name).locator('.mdi-steering:not(.empty)')

/**
 * The number is part of the name, and `exact` tells the forms apart: without a count,
 * `preview(page)` doesn't match a button that ends in `(1)`. For an instructor it counts what is
 * rated, for a student what is still to rate.
 */
const preview = (page: Page, count?: number) =>
  page.getByRole('button', {
    name: de('insights.btn.preview') + (count ? ` (${count})` : ''),
    exact: true,
  })
const evaluate = (page: Page) => button(page, 'insights.btn.evaluate').click()
const comment = (page: Page) => page.getByRole('textbox', { name: de('insights.comment') })
const openCategory = (page: Page) => page.getByRole('link', { name: category }).click()
const content = (page: Page) => page.getByRole('main')
/**
 * The first dialog is the preview; a question may open on top of it. The result isn't awaited, as
 * some stories expect a question or a refusal here.
 */
const publish = (page: Page) =>
  page
    .getByRole('dialog')
    .first()
    .getByRole('button', { name: de('insights.btn.publish_evaluation') })
    .click()

/** Leaves the lesson's page and comes back, without a new start of the program. */
async function reopen(page: Page) {
  // On phones, the one in the closed drawer comes first.
  await page.locator('a[href="/dashboard"]').last().click()
  // Going back before the dashboard is reached could leave from the wrong entry of the history.
  await expect(page).toHaveURL('/dashboard')
  await page.goBack()
}

/**
 * Picks from the menu but doesn't answer the question that editing and deleting bring up; the
 * caller does. Publishing a draft this way asks nothing.
 */
async function choose(page: Page, action: 'publish' | 'edit' | 'delete') {
  await page.getByRole('button', { name: `${de('insights.feature_name')}: ${de('label.actions')}` }).click()
  await page.getByText(de(`insights.btn.${action}_evaluation`), { exact: true }).click()
}

test('an instructor evaluates a lesson, the student reads it, and it is hidden while it is edited', async ({
  page,
  join,
}) => {
  const { lesson, evaluation } = await drive(page, 5)
  const student = await join('student5', lesson)
  await expect(content(student)).toContainText(de('insights.no_evaluation_yet'))
  // This student doesn't rate lessons, so there is nothing to click, unlike for student 10 in the
  // next story.
  await expect(button(student, 'insights.btn.evaluate')).toHaveCount(0)

  await signIn(page, 'teacher')
  await follow(page, lesson)
  await evaluate(page)
  await expect(preview(page)).toBeDisabled()
  await openCategory(page)
  await wheel(page, 'Kurven', 3).click()
  await expect(filled(page, 'Kurven')).toHaveCount(3)
  await expect(page.getByRole('link', { name: category })).toContainText('1')
  await preview(page, 1).click()
  await comment(page).fill('Ruhig gefahren.')
  await page.getByRole('combobox', { name: de('label.driving_area') }).fill('Vierlande')
  // Applies to one request. Publishing has to end on the finished evaluation all the same.
  await loseAnswers(page, '**/publication', 1)
  await publish(page)
  for (const text of ['Ruhig gefahren.', 'Vierlande', 'Kurven'])
    await expect(content(page)).toContainText(text)
  // Back has to lead to the dashboard and not into the form that was just published. Going forward
  // then returns to the lesson.
  await button(page, 'btn.back').click()
  await expect(page).toHaveURL('/dashboard')
  await page.goForward()

  await reopen(student)
  for (const text of ['Ruhig gefahren.', 'Vierlande', 'Kurven'])
    await expect(content(student)).toContainText(text)

  await choose(page, 'edit')
  await expect(question(page)).toContainText(de('insights.edit_evaluation_confirm'))
  await answer(page, 'insights.btn.edit_evaluation')
  await expect(preview(page, 1)).toBeEnabled()
  // Other services may send students the draft.
  const draft = { id: 1, isPublished: false, comment: 'Ruhig gefahren.', items: [] }
  // Two addresses deliver the evaluation, one bare and one wrapped in `evaluation`, and the first
  // pattern doesn't cover `/check`. The page itself has to hide what isn't published, even when it
  // is handed the draft with its comment.
  await student.route(`**${evaluation}`, (route) => route.fulfill({ json: draft }))
  await student.route(`**${evaluation}/check`, (route) => route.fulfill({ json: { evaluation: draft } }))
  await reopen(student)
  await expect(content(student)).toContainText(de('insights.no_evaluation_yet'))
  // From here on, the student reads the real service again; otherwise the publication below would
  // stay hidden behind the draft.
  await student.unrouteAll()
  await page.getByRole('link', { name: de('btn.back') }).click()
  await expect(content(page)).toContainText(de('insights.draft_title'))
  await choose(page, 'publish')
  await expect(page.getByText(de('insights.draft_title'))).toHaveCount(0)
  await reopen(student)
  await expect(content(student)).toContainText('Vierlande')
})

test('a student rates the lesson too before both see what the other thinks', async ({
  page,
  school,
  join,
}) => {
  const admin = as(page.request, 'admin')
  const { lesson, evaluation } = await drive(page, 10)
  await rate(admin, evaluation, {}, { comment: 'Zu spät gebremst' }, { isFinal: true })
  await signIn(page, 'teacher', `${lesson}/evaluation`)
  await preview(page, 3).click()
  // Published twice: the first time the question is cancelled, which must leave the preview open
  // for the second.
  await publish(page)
  await expect(question(page)).toContainText(de('insights.publish_evaluation_for_self_evaluation_confirm'))
  await answer(page, 'btn.cancel')
  await publish(page)
  await answer(page, 'insights.btn.publish_evaluation')
  await expect(page).toHaveURL(lesson)

  const student = await join('student10', '/student-education-progress/license/1/insights')
  await expect(content(student)).toContainText(de('insights.awaiting_your_evaluation'))
  // A document from the office leaves the reader where it finds them.
  const document = { id: 'a', type: 'StudentDocumentUploaded', data: { studentId: 10, docTitle: 'Sehtest' } }
  // Sent again until it reports 1, because the student's page may not be listening yet at the
  // first try.
  await expect.poll(() => school.broadcast('user.100010', 'notification', document)).toBe(1)
  await expect(student.getByText('Sehtest')).toBeVisible()
  await student.getByRole('link', { name: /^14\.01\.2020/ }).click()
  await expect(student).toHaveURL(lesson)
  await expect(content(student)).toContainText(de('insights.awaiting_your_evaluation'))
  await expect(content(student)).not.toContainText('Zu spät gebremst')
  await evaluate(student)
  await openCategory(student)
  // The button counts down while items are open: 3, 2 and 1, disabled each time. After the last
  // rating it has no number and can be clicked.
  for (const [index, name] of names.entries()) {
    await expect(preview(student, 3 - index)).toBeDisabled()
    await wheel(student, name, 2).click()
    await expect(filled(student, name)).toHaveCount(2)
  }
  await preview(student).click()
  await expect(student.getByRole('dialog')).toContainText('Kurven')
  // The other side's comment stays hidden up to the student's own publication, even in the
  // preview.
  await expect(student.getByRole('dialog')).not.toContainText('Zu spät gebremst')
  await publish(student)

  await reopen(page)
  for (const one of [page, student]) {
    await expect(content(one)).toContainText('Zu spät gebremst')
    // The instructor gave three ratings of 4, but the third is marked as final and shows no 4,
    // hence two pictures. The student rated each of the three items with 2.
    await expect(one.getByRole('img', { name: `${de('user_type.teacher')}: 4` })).toHaveCount(2)
    await expect(one.getByRole('img', { name: `${de('user_type.student')}: 2` })).toHaveCount(3)
  }
  await page.getByRole('button', { name: `${de('insights.feature_name')}: ${de('label.actions')}` }).click()
  // A list of texts must match in number too, so this also proves that editing and publishing are
  // no longer offered.
  await expect(page.getByRole('menu').or(page.locator('.v-menu .v-list')).locator('.v-list-item')).toHaveText(
    [de('insights.btn.delete_evaluation')],
  )
})

test('a rating stays as it was when its comment is kept, or when the service refuses', async ({
  page,
  school,
}) => {
  const admin = as(page.request, 'admin')
  const { lesson, evaluation } = await drive(page, 5)
  await rate(admin, evaluation, { comment: 'Zu schnell' })
  await signIn(page, 'teacher', `${lesson}/evaluation`)
  await openCategory(page)
  const [first, second] = names as [Item, Item]
  // A click on the score that is already set takes the rating away. Its comment would go with it,
  // so the page asks first, and cancelling keeps all four wheels.
  await wheel(page, first, 4).click()
  await expect(question(page)).toContainText(de('messages.delete_evaluation_comment'))
  await answer(page, 'btn.cancel')
  await expect(filled(page, first)).toHaveCount(4)
  // Refuses one change. Going from 4 to 2 asks nothing, but the wheels have to return to 4 after
  // the refusal.
  await school.fail({ path: `${evaluation}/items/*`, status: 422, body: { message: 'Gesperrt' } })
  await wheel(page, first, 2).click()
  await expect(page.getByText('Gesperrt')).toBeVisible()
  await expect(filled(page, first)).toHaveCount(4)
  await wheel(page, first, 4).click()
  await answer(page, 'btn.delete')
  await expect(filled(page, first)).toHaveCount(0)
  await wheel(page, second, 2).click()
  await expect(filled(page, second)).toHaveCount(2)
  // The connection comes back, and the page reads itself anew, one question after another.
  await school.fail({ path: '/insights/progress/*', mode: 'late', delay: 2000 })
  // Both waits are set up before the connections are cut, or a quick answer could be missed.
  const [read, known] = [/\/evaluation$/, /\/insights\/templates\//].map((address) =>
    page.waitForResponse((one) => one.request().method() === 'GET' && address.test(one.url())),
  )
  await school.cutConnections(0)
  await read
  // The evaluation was just read with a score of 2, and the templates are still to come. Setting 5
  // now checks that the rest of the reading doesn't put the old score back.
  await wheel(page, second, 5).click()
  await known
  // Five wheels are there at once, so the check would pass too early. The pause gives a late
  // answer time to do its harm.
  await page.waitForTimeout(300)
  await expect(filled(page, second)).toHaveCount(5)

  await page.goto(lesson)
  await school.fail({ method: 'DELETE', path: evaluation, status: 422, body: { message: 'Abgelehnt' } })
  await choose(page, 'delete')
  await answer(page, 'insights.btn.delete_evaluation')
  await expect(page.getByText('Abgelehnt')).toBeVisible()
  // The refused deletion must leave the evaluation on the page. The second item is the one to look
  // for, since the rating of the first was removed above.
  await expect(content(page)).toContainText(second)
  await choose(page, 'delete')
  await answer(page, 'insights.btn.delete_evaluation')
  await expect(content(page)).toContainText(de('insights.no_evaluation_yet'))
})

test('nothing looks saved when a colleague has deleted the evaluation @slow-answers', async ({ page }) => {
  const admin = as(page.request, 'admin')
  const { lesson, evaluation } = await drive(page, 5)
  await rate(admin, evaluation, {})
  // An old link to a category that is gone leads to all.
  await signIn(page, 'teacher', `${lesson}/evaluation/999`)
  await openCategory(page)
  await expect(filled(page, names[0]!)).toHaveCount(4)
  // Happens behind the page's back: it still shows the rating of 4 and learns of the loss from its
  // next request.
  await admin('DELETE', evaluation)

  const refusal = page.getByText('Der Eintrag wurde nicht gefunden.')
  await wheel(page, names[1]!, 5).click()
  await expect(refusal).toBeVisible()
  await expect(filled(page, names[1]!)).toHaveCount(0)
  // Closed so that the same message further down can only come from the publication.
  await page.getByRole('alert').filter({ has: refusal }).getByRole('button').click()
  await expect(refusal).toBeHidden()
  await preview(page, 1).click()
  await comment(page).fill('Ruhig gefahren.')
  await publish(page)
  await expect(refusal).toBeVisible()
  // The text has to stay in the field, because the service hasn't stored it.
  await expect(comment(page)).toHaveValue('Ruhig gefahren.')
})

test('what a student masters stays out of the way, also after the preview', async ({ page }) => {
  const admin = as(page.request, 'admin')
  // The lesson lies a day before the other one. Its final rating, once published, is what makes
  // the first item count as mastered there.
  const before = await drive(page, 5, '2020-01-13')
  await rate(admin, before.evaluation, { isFinal: true })
  await admin('POST', `${before.evaluation}/publication`, { comment: null })
  const { lesson, evaluation } = await drive(page, 5)
  // Passes no ratings, so the new evaluation is read but still empty.
  await rate(admin, evaluation)
  await signIn(page, 'teacher', `${lesson}/evaluation`)
  await openCategory(page)
  const [mastered, other, last] = names as [Item, Item, Item]
  await wheel(page, other, 3).click()
  await preview(page, 1).click()
  await expect(page.getByRole('dialog')).toContainText(other)
  await page
    .getByRole('dialog')
    .getByRole('button', { name: de('btn.close') })
    .last()
    .click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  // Opening and closing the preview must not bring the mastered item back. It appears after the
  // box below is checked.
  await expect(page.getByText(mastered)).toHaveCount(0)
  await page.getByLabel(de('insights.btn.show_finished')).check()
  await expect(page.getByText(mastered)).toBeVisible()
  // It takes no click.
  await wheel(page, mastered, 1).click({ force: true })
  await wheel(page, last, 1).click()
  // Two, not three: the items rated 3 and 1 count, and the forced click on the mastered one
  // changed nothing.
  await expect(preview(page, 2)).toBeVisible()
})
