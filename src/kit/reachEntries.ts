import type { ComponentPublicInstance } from 'vue'
import { VListItem } from 'vuetify/components/VList'

/** Entries that the arrow keys reach, as in every program. */
const inMenus = ['option', 'menuitem', 'radio']

/** Tab reaches each other entry that can be pressed, not only the arrow keys do, and a locked one says that it is. */
export function reachEntries() {
  function reach(this: ComponentPublicInstance) {
    const entry = this.$el as HTMLElement
    if (entry.tabIndex === -2 && !inMenus.includes(entry.role ?? '')) entry.tabIndex = 0
    entry.ariaDisabled = entry.classList.contains('v-list-item--disabled') ? 'true' : null
  }
  Object.assign(VListItem, { mounted: reach, updated: reach })
}
