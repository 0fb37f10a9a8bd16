import { useRouter, type RouteLocationRaw } from 'vue-router'

/** Leads to the page before. Whoever came by a link from outside has none, and gets to the given one. */
export function useWayBack(otherwise: RouteLocationRaw) {
  const router = useRouter()
  return () => (history.state?.back ? router.back() : router.push(otherwise))
}
