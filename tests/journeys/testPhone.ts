import type { Page } from '@playwright/test'
import type { TestDevice } from '../../src/bridge/plugins'
import { expect } from './support'

interface Device extends TestDevice {
  /** What the program did with the phone, such as "register" or "openStore". */
  log: string[]
  /** The codes that its camera will see, one at each scan. */
  codes: string[]
  /** A new version of the program has been downloaded. */
  announce(version: string): void
  tap(data: object): void
  pressBack(): void
  openUrl(url: string): void
}

/** Plays an Android phone with a recent app: permission is asked once, every question is answered with yes. */
export async function playPhone(page: Page) {
  await page.route('**/api/apps/app/environment', (route) =>
    route.fulfill({ json: { env: 'prod', requiresUpdate: false, criticalUpdate: false } }),
  )
  await page.addInitScript(() => {
    const log = (JSON.parse(sessionStorage.getItem('phone') ?? '[]') as string[]) ?? []
    const codes: string[] = []
    const note = (entry: string) => {
      log.push(entry)
      sessionStorage.setItem('phone', JSON.stringify(log))
    }
    const listeners: Record<string, (event: unknown) => void> = {}
    const listen = (name: string, listener: (event: never) => void) => {
      listeners[name] = listener as (event: unknown) => void
      const kept = sessionStorage.getItem(name)
      sessionStorage.removeItem(name)
      if (kept) listeners[name](JSON.parse(kept))
      return Promise.resolve({ remove: async () => {} })
    }
    const bundle = (version: string) =>
      ({ id: version, version, downloaded: '', checksum: '', status: 'success' }) as const
    const device: Device = {
      platform: 'android',
      App: {
        getInfo: async () => ({ id: 'app', name: 'quorvia', version: '4.4.0', build: '44' }),
        exitApp: async () => note('exit'),
        minimizeApp: async () => note('minimize'),
        addListener: listen,
      },
      AppLauncher: {
        canOpenUrl: async () => ({ value: true }),
        openUrl: async ({ url }) => {
          note(`launch ${url}`)
          return { completed: true }
        },
      },
      AppUpdate: { openAppStore: async () => note('store') },
      Browser: {
        open: async ({ url }) => note(`browser ${url}`),
        close: async () => {},
      },
      CapacitorBarcodeScanner: {
        scanBarcode: async ({ hint }) => ({ ScanResult: codes.shift()!, format: hint }),
      },
      CapacitorUpdater: {
        addListener: listen,
        notifyAppReady: async () => ({ bundle: bundle('4.4.0') }),
        triggerUpdateCheck: async () => ({ status: 'queued', queued: true }),
        set: async ({ id }) => note(`run ${id}`),
        removeAllListeners: async () => {},
      },
      Device: {
        getId: async () => ({ identifier: 'phone-1' }),
        getInfo: async () => ({
          model: 'Test',
          platform: 'android',
          operatingSystem: 'android',
          osVersion: '16',
          manufacturer: 'quorvia',
          isVirtual: true,
          webViewVersion: '140',
        }),
      },
      Dialog: {
        alert: async ({ message }) => note(message),
        confirm: async ({ title }) => {
          note(`confirm ${title}`)
          return { value: true }
        },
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
      codes,
      announce: (version) => listeners.updateAvailable?.({ bundle: bundle(version) }),
      tap: (data: object) => listeners.pushNotificationActionPerformed?.({ notification: { data } }),
      pressBack: () => listeners.backButton?.({ canGoBack: true }),
      openUrl: (url: string) => listeners.appUrlOpen?.({ url }),
    }
    Object.assign(globalThis, { quorviaTestDevice: device })
  })
}

/** Does something with the phone, inside the page: the given function sees nothing else of the test. */
export const phone = <Value = undefined>(
  page: Page,
  use: (device: Device, value: Value) => unknown,
  value?: Value,
) => page.evaluate(`(${use.toString()})(globalThis.quorviaTestDevice, ${JSON.stringify(value)})`)

/** Starts the program by something that has happened on the phone, which keeps it for the first who asks. */
export async function startBy(
  page: Page,
  name: 'appUrlOpen' | 'pushNotificationActionPerformed',
  event: object,
) {
  // The page before may still be about to ask.
  await page.goto('/favicon.svg')
  await page.evaluate(([name, event]) => sessionStorage.setItem(name, event), [
    name,
    JSON.stringify(event),
  ] as const)
  await page.goto('/dashboard')
  await expect(page.getByRole('banner')).toBeVisible()
}
