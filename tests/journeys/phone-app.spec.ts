import type { Page } from '@playwright/test'
import { de, expect, fillSignIn, signIn, test } from './support'

interface Device {
  /** What the program did with the phone, such as "register" or "openStore". */
  log: string[]
  tap(data: object): void
  openUrl(url: string): void
}

/** Plays an Android phone: permission is asked once, every question is answered with yes. */
async function playPhone(page: Page) {
  await page.addInitScript(() => {
    const log = (JSON.parse(sessionStorage.getItem('phone') ?? '[]') as string[]) ?? []
    const note = (entry: string) => {
      log.push(entry)
      sessionStorage.setItem('phone', JSON.stringify(log))
    }
    const listeners: Record<string, (event: unknown) => void> = {}
    const listen = (event: string, listener: (event: never) => void) => {
      listeners[event] = listener as (event: unknown) => void
      return Promise.resolve({ remove: async () => {} })
    }
    const device = {
      platform: 'android',
      App: {
        getInfo: async () => ({ id: 'app', name: 'quorvia', version: '4.4.0', build: '44' }),
        exitApp: async () => note('exit'),
        addListener: listen,
      },
      AppStore: { open: async () => note('store') },
      Browser: { close: async () => {} },
      Device: {
        getId: async () => ({ identifier: 'phone-1' }),
        getInfo: async () => ({ model: 'Test', platform: 'android' }),
      },
      Dialog: {
        confirm: async ({ title }: { title: string }) => {
          note(`confirm ${title}`)
          return { value: true }
        },
      },
      LiveUpdate: {
        addListener: listen,
        notifyAppReady: async () => {},
        removeAllListeners: async () => {},
      },
      PushNotifications: {
        checkPermissions: async () => ({ receive: log.includes('permission') ? 'granted' : 'prompt' }),
        requestPermissions: async () => {
          note('permission')
          return { receive: 'granted' }
        },
        addListener: listen,
        register: async () => listeners.registration?.({ value: 'push-token' }),
        unregister: async () => note('unregister'),
        removeAllListeners: async () => {},
      },
      log,
      tap: (data: object) => listeners.pushNotificationActionPerformed?.({ notification: { data } }),
      openUrl: (url: string) => listeners.appUrlOpen?.({ url }),
    }
    Object.assign(globalThis, { quorviaTestDevice: device })
  })
}

const phone = (page: Page, use: (device: Device) => unknown) =>
  page.evaluate(`(${use.toString()})(globalThis.quorviaTestDevice)`)

test('a phone registers for messages, opens what they are about, and falls silent', async ({
  page,
  school,
  faults,
}) => {
  await playPhone(page)
  await page.route('**/api/apps/app/environment', (route) =>
    route.fulfill({ json: { env: 'prod', requiresUpdate: false, criticalUpdate: false } }),
  )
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
  await expect(page.getByRole('dialog')).toBeVisible()
  await page.keyboard.press('Escape')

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
  await page.route('**/api/apps/app/environment', (route) =>
    route.fulfill({ json: { env: 'prod', requiresUpdate: false, criticalUpdate: false } }),
  )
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
