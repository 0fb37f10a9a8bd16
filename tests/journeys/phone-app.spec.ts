/*
 * Plays the phone app in a browser, with a test device in place of a real one. `playPhone` has to
 * come before the first page load, so that the app finds the device when it starts. `phone` then
 * runs a function on that device, to tap a message, open a link or press back, and `startBy`
 * starts the app through such an event. The device keeps a log of what the app asked of it, which
 * tests compare with the address and the page.
 */
import { randomUUID } from 'node:crypto'
import { as } from './appointmentDialog'
import { action, de, expect, fillSignIn, follow, isPhone, signIn, test } from './support'
import { phone, playPhone, startBy } from './testPhone'

test('a phone registers for messages, opens what they are about, runs a new version, and falls silent', async ({
  page,
  school,
  faults,
}) => {
  await playPhone(page)
  await signIn(page, 'admin')
  await expect.poll(() => school.requests('POST /user/device')).toHaveLength(1)
  const { body } = await school.request('POST /user/device')
  expect(body).toMatchObject({ uuid: 'phone-1', fcmToken: 'push-token', appVersion: '4.4.0', model: 'Test' })
  // The sign-in carries no token; the device is made known by a request of its own.
  expect((await school.request('POST /login')).body).not.toHaveProperty('token')
  await page.reload()
  await expect(page.getByRole('banner')).toBeVisible()

  await phone(page, (device) => device.tap({ action: 'showSupportTicket', arg: '7' }))
  await expect(page).toHaveURL('/support-center/ticket/7')
  // Scheme and host fall away, and path and query become the address within the app.
  await phone(page, (device) => device.openUrl('quorvia://localhost/calendar?event_id=5'))
  await expect(page).toHaveURL('/calendar?event_id=5')
  await action(page, 'close').first().click()
  await expect(page.getByRole('dialog')).toHaveCount(0)

  // The updater names it again at each return to the app.
  await phone(page, (device) => [device.announce('4.6.0'), device.announce('4.6.0')].length)
  // Both announcements came in one call with nothing in between, yet the update may run once only:
  // one notice, one `run`.
  await expect
    .poll(() => phone(page, (device) => device.log))
    .toEqual(['permission', 'Version 4.6.0 is available. The app will update now', 'run 4.6.0'])

  // The backend refuses to forget the device, and signing out has to reach the login page all the
  // same, with the device's own `unregister` as the last step.
  await school.fail({ path: '/user/device/phone-1', status: 422, body: {} })
  await page.getByRole('banner').getByRole('button').last().click()
  await page.getByText(de('menu.logout')).click()
  await expect(page).toHaveURL('/login')
  expect(await phone(page, (device) => device.log.at(-1))).toBe('unregister')
  // The refusal was arranged, so what it left is dropped. `splice` empties the array in place; a
  // new array would not reach whoever else holds this one.
  faults.splice(0)
})

test('a link that starts the app opens its page', async ({ page, school }) => {
  await playPhone(page)
  await signIn(page, 'admin')
  // Holds back the user for half a second, so the link arrives while the app doesn't know yet who
  // is signed in. It must be kept until then.
  await school.fail({ path: '/user', mode: 'late', delay: 500 })
  await startBy(page, 'appUrlOpen', { url: 'quorvia://localhost/calendar?event_id=5' })
  await expect(page).toHaveURL('/calendar?event_id=5')
})

test('a tapped message opens what it is about, also when it starts the app', async ({ page, school }) => {
  test.skip(!isPhone(page), 'only phones get messages')
  // The id is made here, so the address of the room is known before the message is tapped.
  const room = randomUUID()
  const student = as(page.request, 'student')
  await student('POST', '/messenger/rooms/dialog', { id: room })
  await playPhone(page)
  await signIn(page, 'admin')
  await expect.poll(() => school.requests('POST /user/device')).toHaveLength(1)
  // The action for tickets is written with a capital here and a small letter in the first test;
  // both have to lead to the ticket.
  const targets = [
    [{ action: 'openChat', arg: room }, `/messenger?r=${room}`, 'Mila Meyer'],
    [{ action: 'ShowSupportTicket', arg: '1' }, '/support-center/ticket/1', 'Kalender druckt leere Seiten'],
    [{ action: 'OpenStudentPayments', arg: '5' }, '/students/5/finances', 'Cem Schmitt'],
  ] as const
  const seen = async (address: string, text: string) => {
    await expect(page).toHaveURL(address)
    // The text may also sit in hidden parts of the page, so only visible hits count.
    await expect(page.getByText(text).filter({ visible: true }).first()).toBeVisible()
  }
  for (const [data, address, text] of targets) {
    await phone(page, (device, data) => device.tap(data), data)
    await seen(address, text)
  }
  // The same message again, but now it starts the app while the user is late.
  const [data, address, text] = targets[0]
  await school.fail({ path: '/user', mode: 'late', delay: 300 })
  await startBy(page, 'pushNotificationActionPerformed', { notification: { data } })
  await seen(address, text)
})

test('a tapped message leads students to no ticket, and an unknown one nowhere', async ({ page, school }) => {
  test.skip(!isPhone(page), 'only phones get messages')
  await playPhone(page)
  await signIn(page, 'student')
  await expect.poll(() => school.requests('POST /user/device')).toHaveLength(1)
  await phone(page, (device) => device.tap({ action: 'goTo', arg: 'messenger' }))
  await expect(page).toHaveURL('/messenger')
  // An unknown action and a message with no action at all both leave the page where it is. A known
  // one that students may not follow ends at the dashboard.
  await phone(page, (device) => device.tap({ action: 'openTicket', arg: '1' }))
  await phone(page, (device) => device.tap({ arg: '1' }))
  await expect(page).toHaveURL('/messenger')
  await phone(page, (device) => device.tap({ action: 'showSupportTicket', arg: '1' }))
  await expect(page).toHaveURL('/dashboard')
})

test("Android's back button closes what is open, goes back, and leaves the app on its first page", async ({
  page,
}) => {
  test.skip(!isPhone(page), 'only phones have it')
  await playPhone(page)
  await signIn(page, 'student')
  // One press does one thing: an open dialog closes first, otherwise the app goes a page back, and
  // only with neither left is it minimized.
  const pressBack = () => phone(page, (device) => device.pressBack())
  await follow(page, '/messenger')
  await pressBack()
  await expect(page).toHaveURL('/dashboard')
  await page.getByRole('banner').getByRole('button').last().click()
  await expect(page.getByRole('dialog')).toBeVisible()
  await pressBack()
  await expect(page.getByRole('dialog')).toHaveCount(0)
  expect(await phone(page, (device) => device.log)).not.toContain('minimize')
  await pressBack()
  await expect.poll(() => phone(page, (device) => device.log)).toContain('minimize')
})

test('an app that is too old leads to its store', async ({ page, faults }) => {
  await playPhone(page)
  // Runs before the app's own scripts, so the app takes the device for an iOS one from its start.
  await page.addInitScript(() =>
    Object.assign((globalThis as unknown as { quorviaTestDevice: object }).quorviaTestDevice, {
      platform: 'ios',
    }),
  )
  await page.route('**/api/apps/app/environment', (route) =>
    route.fulfill({ json: { env: 'prod', requiresUpdate: true, criticalUpdate: true } }),
  )
  await page.goto('/')
  await expect(page).toHaveURL('/update-required.html')
  expect(await phone(page, (device) => device.log)).toEqual(['confirm Update erforderlich', 'store'])
  // The route added last wins, and this one never answers. The app has to start and let the
  // student sign in without that reply.
  await page.route('**/api/apps/app/environment', () => {})
  await page.getByRole('button', { name: 'ZURÜCK' }).click()
  await expect(page).toHaveURL('/')
  await fillSignIn(page, 'student')
  await expect(page).toHaveURL('/dashboard')
  // The update server kept silent the second time, which is told on the console alone.
  faults.splice(0)
})
