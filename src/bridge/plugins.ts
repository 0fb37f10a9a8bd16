import type { FileOpenerPlugin } from '@capacitor-community/file-opener'
import type { AppPlugin } from '@capacitor/app'
import type { AppLauncherPlugin } from '@capacitor/app-launcher'
import type { CapacitorBarcodeScannerPlugin } from '@capacitor/barcode-scanner'
import type { BrowserPlugin } from '@capacitor/browser'
import type { ClipboardPlugin } from '@capacitor/clipboard'
import { Capacitor } from '@capacitor/core'
import type { DevicePlugin } from '@capacitor/device'
import type { DialogPlugin } from '@capacitor/dialog'
import type { FilesystemPlugin } from '@capacitor/filesystem'
import type { PushNotificationsPlugin } from '@capacitor/push-notifications'
import type { AppUpdatePlugin } from '@capawesome/capacitor-app-update'
import type { CapacitorUpdaterPlugin } from '@capgo/capacitor-updater'

export type Platform = 'web' | 'android' | 'ios' | 'electron'

interface Plugins {
  App: AppPlugin
  AppLauncher: AppLauncherPlugin
  /** The app's page in the platform's store. */
  AppUpdate: AppUpdatePlugin
  Browser: BrowserPlugin
  CapacitorBarcodeScanner: CapacitorBarcodeScannerPlugin
  /** New web bundles for the app as it is installed. */
  CapacitorUpdater: CapacitorUpdaterPlugin
  Clipboard: ClipboardPlugin
  Device: DevicePlugin
  Dialog: DialogPlugin
  FileOpener: FileOpenerPlugin
  Filesystem: FilesystemPlugin
  PushNotifications: PushNotificationsPlugin
}

/** A device that a test plays: its platform, and the plugins that answer for it. Set before the page loads. */
export type TestDevice = { platform: Platform } & { [Name in keyof Plugins]?: Partial<Plugins[Name]> }

declare global {
  var quorviaTestDevice: TestDevice | undefined
}

/**
 * Each ability is loaded when it is first needed. The modules are handed on, never a plugin by itself: it answers to every
 * name, also to `then`, so an async function would take it for a promise.
 */
const modules: { [Name in keyof Plugins]: () => Promise<Pick<Plugins, Name>> } = {
  App: () => import('@capacitor/app'),
  AppLauncher: () => import('@capacitor/app-launcher'),
  AppUpdate: () => import('@capawesome/capacitor-app-update'),
  Browser: () => import('@capacitor/browser'),
  CapacitorBarcodeScanner: () => import('@capacitor/barcode-scanner'),
  CapacitorUpdater: () => import('@capgo/capacitor-updater'),
  Clipboard: () => import('@capacitor/clipboard'),
  Device: () => import('@capacitor/device'),
  Dialog: () => import('@capacitor/dialog'),
  FileOpener: () => import('@capacitor-community/file-opener'),
  Filesystem: () => import('@capacitor/filesystem'),
  PushNotifications: () => import('@capacitor/push-notifications'),
}

// A build for a real service has none.
const testDevice = () => (import.meta.env.MODE === 'service' ? undefined : globalThis.quorviaTestDevice)

export async function call<Name extends keyof Plugins, Result>(
  name: Name,
  use: (plugin: Plugins[Name]) => Result,
): Promise<Awaited<Result>> {
  const device = testDevice()
  const source = device?.[name] ? (device as unknown as Pick<Plugins, Name>) : await modules[name]()
  return await use(source[name])
}

export function platform(): Platform {
  return testDevice()?.platform ?? (Capacitor.getPlatform() as Platform)
}
