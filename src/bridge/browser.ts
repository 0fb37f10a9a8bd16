import { call } from './plugins'

/** The browser inside the app, for pages of others such as the checkout. */
export const openBrowser = (url: string) => call('Browser', (browser) => browser.open({ url }))

export const closeBrowser = () => call('Browser', (browser) => browser.close())
