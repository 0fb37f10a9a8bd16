import { call, platform } from './plugins'

/** Pages of others such as the checkout: in an app the browser inside it, in a browser the same window. */
export const openBrowser = (url: string) =>
  call('Browser', (browser) => browser.open({ url, windowName: '_self', presentationStyle: 'fullscreen' }))

/** The same beside the program, which stays open. Safari opens no window once the click has waited for a script. */
export async function openNewWindow(url: string) {
  if (platform() === 'web') window.open(url, '_blank')
  else await call('Browser', (browser) => browser.open({ url }))
}

export const closeBrowser = () => call('Browser', (browser) => browser.close())
