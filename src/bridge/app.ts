import { call } from './plugins'

/** The installed app: its version in the store, its build number and its id. */
export const appInfo = () => call('App', (app) => app.getInfo())

export const exitApp = () => call('App', (app) => app.exitApp())

export const openAppStore = () => call('AppStore', (store) => store.open())

/** Links that were opened on the device and belong to this app. */
export const onOpenUrl = (listener: (url: string) => void) =>
  call('App', (app) => app.addListener('appUrlOpen', ({ url }) => listener(url)))
