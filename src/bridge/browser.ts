import { call } from './plugins'

/** Pages of others such as the checkout: in an app the browser inside it, in a browser the same window. */
export const openBrowser = (url: string) =>
  call('Browser', (browser) => browser.open({ url, windowName: '_self', presentationStyle: 'fullscreen' }))

/** The same beside the program, which stays open. */
export const openNewWindow = (url: string) =>
  call('Browser', (browser) => browser.open({ url, windowName: '_blank' }))

export const closeBrowser = () => call('Browser', (browser) => browser.close())
