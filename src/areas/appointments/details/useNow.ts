import { setMinutes } from 'date-fns'
import { computed } from 'vue'
import { useTimeIndicator } from '@/composables/useTimeIndicator'
import { startOf } from '@/helpers/days'

/** The present minute: much becomes possible, or no longer is, while a page is open. */
export function useNow() {
  const clock = useTimeIndicator()
  return computed(() => setMinutes(startOf(clock.today), clock.minute))
}
