import { useRouter, type RouteLocationRaw } from 'vue-router'

/** Leads to the page before. Whoever came by a link from outside has none, and gets to the given one. */
export function useWayBack(otherwise: RouteLocationRaw) {
  const router = useRouter()
  // A page that was opened from this one and led here again has left it twice in a row.
  if (history.state?.back && history.state.back === history.state.current) router.back()
  return () => (history.state?.back ? router.back() : router.push(otherwise))
}
