import { settings } from '@/settings'
import { call } from './plugins'

/** The installed app: its version in the store, its build number and its id. */
export const appInfo = () => call('App', (app) => app.getInfo())

export const exitApp = () => call('App', (app) => app.exitApp())

export const openAppStore = () =>
  call('AppUpdate', (update) => update.openAppStore({ appId: settings.appStoreId }))

/** Opens another app of the device, or says that it isn't there. */
export const launchApp = (url: string) =>
  call('AppLauncher', async (launcher) => {
    const { value: isThere } = await launcher.canOpenUrl({ url })
    return isThere && (await launcher.openUrl({ url })).completed
  })

/** Android's back button, and whether there is a page to go back to. Once somebody listens, it does nothing by itself. */
export const onBackButton = (listener: (event: { canGoBack: boolean }) => unknown) =>
  call('App', (app) => app.addListener('backButton', listener))

export const leaveApp = () => call('App', (app) => app.minimizeApp())

/** Links that were opened on the device and belong to this app. */
export const onOpenUrl = (listener: (url: string) => void) =>
  call('App', (app) => app.addListener('appUrlOpen', ({ url }) => listener(url)))
