import type { ComponentPublicInstance } from 'vue'
import { VListItem } from 'vuetify/components/VList'

/** Entries that the arrow keys reach, as in every program. */
const inMenus = ['option', 'menuitem', 'radio']

/** Tab reaches each other entry that can be pressed. The kit leaves all but the first to the arrow keys. */
export function reachEntries() {
  function reach(this: ComponentPublicInstance) {
    const entry = this.$el as HTMLElement
    if (entry.tabIndex === -2 && !inMenus.includes(entry.role ?? '')) entry.tabIndex = 0
  }
  Object.assign(VListItem, { mounted: reach, updated: reach })
}
