import { isRef, proxyRefs, shallowReactive, toRefs, watch } from 'vue'
import type { DisplayInstance } from 'vuetify'
import { whenSaved } from '@/composables/work'

/**
 * Screens choose their layout by the size of the window, and one that goes takes along what was typed in it. So a new size, as
 * of a tablet that is turned, counts only when nothing is left to save.
 */
export function keepLayout(display: DisplayInstance) {
  const now = proxyRefs(Object.fromEntries(Object.entries(display).filter(([, value]) => isRef(value))))
  const shown = shallowReactive({ ...now })
  watch(
    () => ({ ...now }),
    async () => {
      await whenSaved('page')
      Object.assign(shown, now)
    },
  )
  Object.assign(display, toRefs(shown))
}
