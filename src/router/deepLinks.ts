import type { Router } from 'vue-router'
import { onOpenUrl } from '@/bridge/app'
import { closeBrowser } from '@/bridge/browser'
import { storage } from '@/helpers/storage'
import { settings } from '@/settings'

/** The part of an opened address that is a page of this program. */
function pathOf(url: string, host: string): string {
  const [separator, end] = url.includes(host) ? [host, host.length] : ['://', 3]
  const start = url.lastIndexOf(separator)
  return start < 0 ? '' : url.slice(start + end)
}

/** Links to the web app open in the phone app, on the page that they name. */
export function openDeepLinks(router: Router) {
  const open = async (url: string) => {
    const isDevelopment = storage.get('appenv') === 'dev'
    const path = pathOf(url, isDevelopment ? settings.developmentWebAppHost : settings.webAppHost)
    if (!path) return
    // A link that starts the app arrives before its first page, which would take its place.
    await router.isReady().catch(console.error)
    // The checkout was shown in it and has ended.
    await closeBrowser().catch(console.error)
    await router.push(path.replace(/^\/?/, '/')).catch(console.error)
  }
  return onOpenUrl((url) => void open(url))
}
