import { computed } from 'vue'
import type { RouteLocationRaw } from 'vue-router'
import { useBreakpoint } from '@/composables/useBreakpoint'
import { useMainStore } from '@/stores/main'

/** What cards and rows read of the record that they show. */
export interface Item {
  id?: string | number | null
  /** False tints the item red. */
  active?: boolean | null
  checked?: boolean
  color?: string | null
}

export interface ItemProps {
  item?: Item
  /** The page that a click opens; without one the click is told to the owner. */
  to?: RouteLocationRaw | null
  hasBackground?: boolean
  onClick?: () => unknown
}

/** A page holds its items as list and as grid, and always exactly one of them is on screen. */
export function useItemsView() {
  const main = useMainStore()
  const { mdLandscapeAndUp } = useBreakpoint()
  return { isListShown: computed(() => main.itemsView === 'list' && mdLandscapeAndUp.value) }
}
