import { onErrorCaptured } from 'vue'
import type { Router } from 'vue-router'
import { snackbar } from '@/composables/snackbar'
import { holdsChanges } from '@/composables/work'
import { showConfirm } from '@/helpers/NativeDialogs'
import { t } from '@/locales/I18n'

/** After a release the scripts of the old program are gone, and the new one comes with the page. */
const losses = new Set<unknown>()
export const isLost = (error: unknown) => losses.has(error)

/** Without a connection the new program is out of reach, and what is open stays. */
async function isInReach(address: string) {
  const answer = await fetch(address, { method: 'HEAD', cache: 'no-store' }).catch(() => false)
  if (!answer) snackbar.error(t('messages.no_internet_connection'), 6000)
  return Boolean(answer)
}

/** Opens the pages whose scripts can't be loaded. */
export function openLostPages(router: Router) {
  window.addEventListener('vite:preloadError', ({ payload }) => losses.add(payload))
  router.onError(async (error, to, from) => {
    // A program that has just come has no newer one to wait for.
    if (isLost(error) && from.name && (await isInReach(to.fullPath))) location.assign(to.fullPath)
  })
}

let offer: Promise<void> | undefined

/** What opens within a page, such as a dialog, waits until the user has saved what is typed there. */
export function useLostScripts() {
  onErrorCaptured((error) => {
    if (!isLost(error)) return true
    offer ??= offerReload().finally(() => (offer = undefined))
    return false
  })
}

async function offerReload() {
  if (!(await isInReach(location.href))) return
  const isWanted = await showConfirm({
    title: t('label.update_is_ready'),
    text: t('messages.reload_to_open'),
    action: t('btn.reload_now'),
    cancel: t('btn.postpone'),
    isDestructive: holdsChanges(),
  })
  if (isWanted) location.reload()
}
