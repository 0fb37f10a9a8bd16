import { computed } from 'vue'
import { useDisplay } from 'vuetify'

/** The wide layouts need a medium window that is wider than high. */
export function useBreakpoint() {
  const { mdAndUp, width, height } = useDisplay()
  const mdLandscapeAndUp = computed(() => mdAndUp.value && width.value > height.value)
  return {
    mdLandscapeAndUp,
    /** Pixels of the calendars. */
    oneMinuteSize: computed(() => (mdLandscapeAndUp.value ? 2 : 1)),
  }
}
