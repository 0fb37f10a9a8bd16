import { de, expect, fillSignIn, signIn, test } from './support'
import { phone, playPhone } from './testPhone'

test('a phone registers for messages, opens what they are about, and falls silent', async ({
  page,
  school,
  faults,
}) => {
  await playPhone(page)
  await signIn(page, 'admin')
  await expect.poll(() => school.requests('POST /user/device')).toHaveLength(1)
  const { body } = await school.request('POST /user/device')
  expect(body).toMatchObject({ uuid: 'phone-1', fcmToken: 'push-token', appVersion: '4.4.0', model: 'Test' })
  expect((await school.request('POST /login')).body).not.toHaveProperty('token')
  await page.reload()
  await expect(page.getByRole('banner')).toBeVisible()

  await phone(page, (device) => device.tap({ action: 'showSupportTicket', arg: '7' }))
  await expect(page).toHaveURL('/support-center/ticket/7')
  await phone(page, (device) => device.openUrl('quorvia://localhost/calendar?event_id=5'))
  await expect(page).toHaveURL('/calendar?event_id=5')
  await page
    .getByRole('dialog')
    .getByRole('button', { name: de('close') })
    .first()
    .click()
  await expect(page.getByRole('dialog')).toHaveCount(0)

  await school.fail({ path: '/user/device/phone-1', status: 422, body: {} })
  await page.getByRole('banner').getByRole('button').last().click()
  await page.getByText(de('menu.logout')).click()
  await expect(page).toHaveURL('/login')
  expect(await phone(page, (device) => device.log)).toEqual(['permission', 'unregister'])
  faults.splice(0)
})

test('a link that starts the app opens its page', async ({ page, school }) => {
  await playPhone(page)
  await page.addInitScript(() => {
    const { App } = (globalThis as unknown as { quorviaTestDevice: { App: object } }).quorviaTestDevice
    // The phone has kept the event for the first who asks.
    const addListener = async (_: string, opened: (event: { url: string }) => void) =>
      opened({ url: 'quorvia://localhost/calendar?event_id=5' })
    Object.assign(App, { addListener })
  })
  await signIn(page, 'admin')
  await school.fail({ path: '/user', mode: 'late', delay: 500 })
  await page.goto('/dashboard')
  await expect(page).toHaveURL('/calendar?event_id=5')
})

test('an app that is too old leads to its store', async ({ page, faults }) => {
  await playPhone(page)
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
  await page.route('**/api/apps/app/environment', (route) => route.abort())
  await page.getByRole('button', { name: 'ZURÜCK' }).click()
  await expect(page).toHaveURL('/')
  await fillSignIn(page, 'student')
  await expect(page).toHaveURL('/dashboard')
  // The update server was out of reach the second time, which is told on the console alone.
  faults.splice(0)
})
