import type { RouteLocationRaw, Router } from 'vue-router'
import { isSame } from '@/helpers/copy'

/** From one appointment or ticket the bell leads to the next in its place: Back skips the first. */
const replaced = ['calendar.appointment', 'support.ticket.view']

/** Opens what somebody is told about. A page that there isn't, or that misses its id, opens nothing. */
export function openPage(router: Router, target: RouteLocationRaw, { isFromBell = false } = {}) {
  try {
    const { name, params } = router.resolve(target)
    const shown = router.currentRoute.value
    if (!isFromBell || name !== shown.name || !replaced.includes(String(name))) void router.push(target)
    else if (!isSame(params, shown.params)) void router.replace(target)
  } catch (error) {
    console.log(String(error))
  }
}
