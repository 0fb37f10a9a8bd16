import { computed, ref } from 'vue'
import { periodText, type Day } from '@/helpers/days'

/** The days chosen in a date range field, and what they mean as a filter. */
export function useDateRange() {
  const date = ref<Day[]>([])
  const sorted = computed(() => date.value.toSorted())
  return {
    date,
    formattedDates: computed(() => periodText(date.value)),
    startDate: computed(() => (sorted.value.length ? `${sorted.value[0]} 00:00:00` : null)),
    endDate: computed(() => (sorted.value.length ? `${sorted.value.at(-1)} 23:59:59` : null)),
  }
}
