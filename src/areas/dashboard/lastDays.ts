import { computed } from 'vue'
import { plusDays, today } from '@/helpers/days'
import { t } from '@/locales/I18n'

/** The last days that a widget can look back on. */
export const lastDays = {
  options: computed(() => [7, 14, 30].map((value) => ({ value, text: t(`label.last_${value}_days`) }))),
  /** Back to the same day of the week: eight dates for 7 days. */
  datesRange: (days: number) => ({ from: plusDays(today(), -days), to: today() }),
}
