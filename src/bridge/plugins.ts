import { Capacitor, registerPlugin } from '@capacitor/core'
import type { AppPlugin } from '@capacitor/app'
import type { BrowserPlugin } from '@capacitor/browser'
import type { ClipboardPlugin } from '@capacitor/clipboard'
import type { DevicePlugin } from '@capacitor/device'
import type { DialogPlugin } from '@capacitor/dialog'
import type { FilesystemPlugin } from '@capacitor/filesystem'
import type { PushNotificationsPlugin } from '@capacitor/push-notifications'

export type Platform = 'web' | 'android' | 'ios' | 'electron'

/** Opens a file of the device with the app that the user has for it. */
interface FileOpenerPlugin {
  open(options: { path: string; contentType: string }): Promise<void>
}

/** Opens the page of this app in the platform's store. */
interface AppStorePlugin {
  open(): Promise<void>
}

/** Other apps on the device, by their identifier. */
interface AppLauncherPlugin {
  canOpenUrl(options: { url: string }): Promise<{ value: boolean }>
  openUrl(options: { url: string }): Promise<{ completed: boolean }>
}

/** Shows the camera and reads one code. Only phone apps have it. */
interface CodeScannerPlugin {
  /** Fails with a `code` when the user closes the camera or refuses it. */
  scan(): Promise<{ text: string }>
}

/** A web bundle that the app has downloaded and could run instead of the present one. */
export interface Bundle {
  id: string
  version: string
  /** SHA-256 of the stored archive as the updater has measured it, as base64. */
  checksum: string
  /** Signature over the checksum by the build's key, as base64. */
  signature?: string
}

interface LiveUpdatePlugin {
  addListener(event: 'updateAvailable', listener: (event: { bundle: Bundle }) => void): Promise<unknown>
  set(bundle: { id: string }): Promise<void>
  notifyAppReady(): Promise<void>
  removeAllListeners(): Promise<void>
}

interface Plugins {
  App: AppPlugin
  Browser: BrowserPlugin
  Clipboard: ClipboardPlugin
  Device: DevicePlugin
  Dialog: DialogPlugin
  Filesystem: FilesystemPlugin
  PushNotifications: PushNotificationsPlugin
  FileOpener: FileOpenerPlugin
  AppStore: AppStorePlugin
  AppLauncher: AppLauncherPlugin
  CodeScanner: CodeScannerPlugin
  LiveUpdate: LiveUpdatePlugin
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
  Browser: () => import('@capacitor/browser'),
  Clipboard: () => import('@capacitor/clipboard'),
  Device: () => import('@capacitor/device'),
  Dialog: () => import('@capacitor/dialog'),
  Filesystem: () => import('@capacitor/filesystem'),
  PushNotifications: () => import('@capacitor/push-notifications'),
  // These are our own; the shell of the phone app brings them.
  FileOpener: async () => ({ FileOpener: registerPlugin<FileOpenerPlugin>('FileOpener') }),
  AppLauncher: async () => ({ AppLauncher: registerPlugin<AppLauncherPlugin>('AppLauncher') }),
  AppStore: async () => ({ AppStore: registerPlugin<AppStorePlugin>('AppStore') }),
  CodeScanner: async () => ({ CodeScanner: registerPlugin<CodeScannerPlugin>('CodeScanner') }),
  LiveUpdate: async () => ({ LiveUpdate: registerPlugin<LiveUpdatePlugin>('LiveUpdate') }),
}

export async function call<Name extends keyof Plugins, Result>(
  name: Name,
  use: (plugin: Plugins[Name]) => Result,
): Promise<Awaited<Result>> {
  const testDevice = globalThis.quorviaTestDevice
  const source = testDevice?.[name] ? (testDevice as unknown as Pick<Plugins, Name>) : await modules[name]()
  return await use(source[name])
}

export function platform(): Platform {
  return globalThis.quorviaTestDevice?.platform ?? (Capacitor.getPlatform() as Platform)
}
