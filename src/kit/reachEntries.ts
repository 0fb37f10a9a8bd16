import type { ComponentPublicInstance } from 'vue'
import { VListItem } from 'vuetify/components/VList'

/** Tab reaches each link and button of a list. The kit leaves all but the first to the arrow keys, as in a menu. */
export function reachEntries() {
  function reach(this: ComponentPublicInstance) {
    const entry = this.$el as HTMLElement
    if (entry.tabIndex === -2 && ['link', 'button'].includes(entry.role ?? '')) entry.tabIndex = 0
  }
  Object.assign(VListItem, { mounted: reach, updated: reach })
}
