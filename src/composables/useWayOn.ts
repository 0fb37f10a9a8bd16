import { useRouter, type RouteLocationRaw } from 'vue-router'
import { useScreenSignal } from './useScreenSignal'
import { isLeaving } from './work'

/** Leads on to the next page when something is done. Whoever has gone elsewhere meanwhile, or is about to, stays there. */
export function useWayOn() {
  const router = useRouter()
  const left = useScreenSignal()
  return async (page: RouteLocationRaw) => {
    if (!left.aborted && !isLeaving()) await router.push(page)
  }
}
