import type { Router } from 'vue-router'
import { snackbar } from '@/composables/snackbar'
import { t } from '@/locales/I18n'

/**
 * Opens the pages whose scripts can't be loaded. After a release those of the old program are gone, and the new one comes
 * with the page. Without a connection the page that is open stays.
 */
export function openLostPages(router: Router) {
  let lost: unknown
  window.addEventListener('vite:preloadError', ({ payload }) => (lost = payload))
  router.onError(async (error, to, from) => {
    // A program that has just come has no newer one to wait for.
    if (error !== lost || !from.name) return
    const isReached = await fetch(to.fullPath, { method: 'HEAD', cache: 'no-store' }).catch(() => false)
    if (isReached) location.assign(to.fullPath)
    else snackbar.error(t('messages.no_internet_connection'), 6000)
  })
}
