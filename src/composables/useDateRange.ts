import { computed, ref, type Ref } from 'vue'
import { dayText, type Day } from '@/helpers/days'
import { t } from '@/locales/I18n'

/** "from 02.05.2026 to 10.05.2026" for the ends of a period in any order, and the day alone for one. */
export function periodText(days: readonly Day[]): string {
  const [first, last] = days.toSorted().map(dayText)
  return last ? t('label.from_to', { first, last }) : (first ?? '')
}

/** The days chosen in a date range field, and what they mean as a filter. */
export function useDateRange(date: Ref<readonly Day[]> = ref([])) {
  const sorted = computed(() => date.value.toSorted())
  return {
    date,
    formattedDates: computed(() => periodText(date.value)),
    startDate: computed(() => (sorted.value.length ? `${sorted.value[0]} 00:00:00` : null)),
    endDate: computed(() => (sorted.value.length ? `${sorted.value.at(-1)} 23:59:59` : null)),
  }
}
