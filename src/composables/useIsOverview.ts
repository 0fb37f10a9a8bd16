import { computed } from 'vue'
import { useRoute } from 'vue-router'

/** Whether a page with pages inside shows its own overview. While it is being left, it stays as it was. */
export function useIsOverview(page: string) {
  const route = useRoute()
  return computed((was?: boolean): boolean =>
    route.matched.some(({ name }) => name === page) ? route.name === page : Boolean(was),
  )
}
