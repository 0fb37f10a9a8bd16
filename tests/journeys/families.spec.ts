/*
 * Plays the linking of a parent with a student through the browser: the parent's dialog shows a
 * code, the student types it on a second device, and both screens follow from then on. The school
 * service behind the pages is steered by the tests, which make it fail, change its data, broadcast
 * news and read back the requests it got. Failures and data are set before the step that meets
 * them, and old requests are forgotten where only later ones count.
 */
import type { Page } from '@playwright/test'
import { as } from './appointmentDialog'
import { answer, button, de, expect, follow, openDrawer, signIn, test } from './support'

/**
 * The code is drawn as an image whose accessible name spaces the digits out, so "0 0 4 7 1 1"
 * becomes "004711". It stays a string because a number would lose leading zeros.
 */
const digits = async (page: Page) => {
  const code = page.getByRole('img', { name: /^(\d ){5}\d$/ })
  return (await code.getAttribute('aria-label'))!.replaceAll(' ', '')
}
/**
 * Matching "04:5" accepts 04:50 to 04:59, so the code must be fresh. Callers can then read it with
 * digits.
 */
const openCode = async (page: Page) => {
  await button(page, 'label.add_child').click()
  await expect(page.getByRole('timer')).toContainText('04:5')
}

test('parent and student link their accounts on two devices, and part again', async ({
  page,
  school,
  join,
}) => {
  await school.start({ users: { student: { is18yo: true } } })

  await signIn(page, 'parent')
  await openCode(page)
  const code = await digits(page)

  const child = await join('student', '/personal-settings/parents')
  await button(child, 'label.link_parent').first().click()
  const typed = child.getByRole('textbox', { name: de('label.code') })
  // The field opens only with the checkbox below; fill would wait in vain on a disabled one.
  await expect(typed).toBeDisabled()
  await child.getByLabel(de('validation.fields.confirm_observation')).check()
  // After a code that is refused, the next one can be typed at once.
  await typed.fill(code === '111111' ? '222222' : '111111')
  // The wrong guess can never be the real code, since 222222 is taken when that is 111111.
  await expect(child.getByRole('alert')).toBeVisible()
  // The keys go to whatever has the focus, so this works only if the refused code left the field
  // focused and ready for six new digits.
  await child.keyboard.type(code)
  await expect(child.getByText('Sabine Fischer')).toBeVisible()
  await expect(page.getByRole('status').filter({ hasText: de('messages.successfully_linked') })).toBeVisible()

  // Expects the drawer to end up open, as the balance must be visible in two places at once.
  // Hidden copies of the text are not counted.
  const seesChild = async (balance: string) => {
    await expect(page).toHaveURL('/dashboard')
    await openDrawer(page)
    await expect(page.getByRole('link', { name: de('route.studentEducationProgress') })).toBeVisible()
    await expect(page.getByText(balance).locator('visible=true')).toHaveCount(2)
  }
  const anna = page.getByRole('listitem').filter({ hasText: 'Anna Schäfer' })
  // Anna's amount is read from the list instead of being written down here, and is compared again
  // after each return to her.
  const balance = /[\d,.]+\s€/.exec(await anna.innerText())![0]
  await anna.click()
  await seesChild(balance)

  // Escape comes first because seesChild leaves the drawer open.
  const switchTo = async (name: string) => {
    await page.keyboard.press('Escape')
    await page.getByRole('button', { name: 'Sabine Fischer' }).click()
    const children = page.getByLabel(de('label.children_accounts'))
    await children.getByText(name).click()
    await children.getByText(de('label.switch_to')).locator('visible=true').click()
  }
  await switchTo('Mila Meyer')
  await seesChild('245,50 €')
  // The page of one child asks for nothing in the name of the other, nor for what only the first one has.
  await page.keyboard.press('Escape')
  await page.locator('a[href^="/calendar/appointment/"]').first().click()
  await expect(page).toHaveURL(/appointment/)
  await switchTo('Anna Schäfer')
  // An appointment belongs to one child, so the switch leads to the calendar and not to the same
  // address.
  await expect(page).toHaveURL('/calendar')
  await switchTo('Mila Meyer')
  await follow(page, '/balance')
  await expect(page.getByText('+100,00 €').first()).toBeVisible()
  await switchTo('Anna Schäfer')
  await expect(page.getByTestId('balance-card')).toContainText(balance)
  // A request for one child's data in the name of the other would show up here as 403 or 404.
  expect((await school.requests()).filter(({ status }) => [403, 404].includes(status))).toEqual([])
  await follow(page, '/dashboard')

  // The service no longer lets the parent see her; the other child can be chosen without a reload.
  // The page before may still be about to ask for her.
  await school.fail({ path: '/students/2', status: 412, times: 9 })
  await page.reload()
  await expect(page.getByRole('dialog', { name: de('label.restricted_access') })).toBeVisible()
  await school.mend()
  await expect(page).toHaveURL('/children-accounts')
  await page.getByText('Mila Meyer').click()
  await seesChild('245,50 €')

  const balanceNews = { balance: 99, availableBalance: 99 }
  // The service changes before the news goes out, so a page that reads the balance anew finds the
  // same 99.
  await school.change({ users: { student: balanceNews } })
  // The broadcast tells how many listeners it reached: here the parent's page and the student's.
  // It is repeated until both listen, which does no harm as it carries the same figures each time.
  await expect.poll(() => school.broadcast('user.3', 'StudentBalanceUpdated', balanceNews)).toBe(2)
  await expect(page.getByText('99,00 €').locator('visible=true')).toHaveCount(2)

  await page
    .getByRole('link', { name: de('route.studentDocuments') })
    .first()
    .click()
  await expect(page.getByText(de('label.school_general_documents'))).toBeVisible()
  // From here on only requests made after the parting count; the documents page must not ask again
  // for a child it has lost.
  await school.forgetRequests()
  await button(child, 'btn.unlink').click()
  await answer(child, 'btn.unlink')
  await expect(page).toHaveURL('/children-accounts')
  expect((await school.requests()).filter(({ path }) => path.endsWith('/documents'))).toEqual([])
  await expect(page.getByText('Mila Meyer')).toHaveCount(0)
  await expect(page.getByText('Anna Schäfer')).toBeVisible()
  // Only the student's own device still hears of the student.
  const news = { balance: 1, availableBalance: 1 }
  await expect.poll(() => school.broadcast('user.3', 'StudentBalanceUpdated', news)).toBe(1)
})

test('a code that has run out is replaced, and closing deletes the last one', async ({
  page,
  school,
  faults,
}) => {
  // The clock has to be replaced before the page sets its timers.
  await page.clock.install()
  await signIn(page, 'parent')
  await openCode(page)
  const first = await digits(page)
  // These 100 seconds run with each timer firing on the way. The jump of 201 seconds below makes
  // 301, just past the 300 a code lasts, and fires due timers at most once, as after sleep.
  await page.clock.runFor(100_000)
  // The device sleeps for the rest, and the service has forgotten the code by then.
  await school.fail({ method: 'DELETE', path: '/account-linking-code*', status: 404 })
  await page.clock.fastForward(201_000)
  await expect(page.getByRole('timer')).toContainText(/0[45]:/)
  expect(await digits(page)).not.toBe(first)
  await button(page, 'btn.cancel').click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  // The id is cut out because it differs from run to run. The order matters: the old code is
  // deleted before a new one is fetched.
  const paths = (await school.requests()).map(({ method, path }) => `${method} ${path.replace(/\d+/, '')}`)
  expect(paths.filter((path) => path.includes('account-linking-code'))).toEqual([
    'GET /account-linking-code',
    'DELETE /account-linking-code/',
    'GET /account-linking-code',
    'DELETE /account-linking-code/',
  ])
  // Taking the entries out with splice also leaves the list of faults empty.
  expect(faults.splice(0)).toEqual([expect.stringContaining('There was an error deleting the code')])
})

test('a code that comes after its dialog has closed is deleted, and no digit gets lost', async ({
  page,
  school,
}) => {
  await signIn(page, 'parent')
  await school.fail({ path: '/account-linking-code', mode: 'late', delay: 1000 })
  await button(page, 'label.add_child').click()
  await button(page, 'btn.cancel').click()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  const deleted = async () => (await school.requests()).filter(({ method }) => method === 'DELETE').length
  // The answer arrives a second after the dialog has closed, so the deletion has to be waited for.
  await expect.poll(deleted).toBe(1)

  await school.fail({ path: '/account-linking-code', mode: 'drop', times: 9 })
  await button(page, 'label.add_child').click()
  await expect(button(page, 'btn.try_again')).toBeVisible()
  await school.mend()
  // As a number the code has only four digits; the dialog must pad 4711 to 004711.
  const code = { id: 1, code: 4711, expiresIn: 300 }
  await school.fail({ path: '/account-linking-code', status: 200, body: code })
  await button(page, 'btn.try_again').click()
  expect(await digits(page)).toBe('004711')
})

test('a grown-up child has to agree before a parent can do more than unlink the accounts', async ({
  page,
  school,
}) => {
  await school.start({ users: { student2: { is18yo: true } } })
  await signIn(page, 'parent')
  const anna = page.getByRole('listitem').filter({ hasText: 'Anna Schäfer' })
  await expect(anna).toContainText(de('label.permission_denied'))
  await anna.click()
  await expect(page).toHaveURL('/children-accounts')
  // The child agrees on another device, and the parent comes back to the program.
  const child = as(page.request, 'student2')
  await child('PATCH', '/eltern/1', { grantedPermission: true })
  // Stands in for the parent's return: the event makes the page read the children anew, without a
  // reload.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await expect(anna).not.toContainText(de('label.permission_denied'))
  await button(page, 'btn.unlink').click()
  await answer(page, 'btn.unlink')
  await expect(page.getByText(de('messages.you_do_not_have_any_child_accounts'))).toBeVisible()
})

test('a window keeps its child while another one acts for a sibling', async ({ page, school }) => {
  await signIn(page, 'parent')
  await page.getByText('Anna Schäfer').click()
  await expect(page).toHaveURL('/dashboard')
  // Local storage is shared by the windows of a browser, so this is what a second window would
  // leave behind. The reload must still ask for student 2.
  await page.evaluate(() => localStorage.setItem('parentSelectedStudentId', '3'))
  await school.forgetRequests()
  await page.reload()
  await expect.poll(() => school.requests('GET /students/2')).not.toHaveLength(0)
})

test('a child that is gone when it is chosen leaves the parent on the page', async ({ page, school }) => {
  await signIn(page, 'parent')
  await school.fail({ path: '/students/2', status: 404 })
  await page.getByText('Anna Schäfer').click()
  await expect.poll(() => school.requests('GET /students/2')).toHaveLength(1)
  // Opening the code needs the button of the children's page, which proves that the parent is
  // still there and can go on.
  await openCode(page)
})

test('children that could not be loaded are asked for again', async ({ page, school }) => {
  await page.goto('/login')
  await school.fail({ path: '/children', mode: 'drop', times: 9 })
  await signIn(page, 'parent')
  await expect(page.getByText(de('messages.loading_failed'))).toBeVisible()
  await school.mend()
  // It may be read anew by itself just then.
  const again = page.locator('#app-content').getByRole('button', { name: de('btn.try_again') })
  // The button may vanish between the look and the click, so both are tried again together, with
  // short timeouts to leave room for another round.
  await expect(async () => {
    if (await again.isVisible()) await again.click({ timeout: 1000 })
    await expect(page.getByText('Anna Schäfer')).toBeVisible({ timeout: 2000 })
  }).toPass()
})
