import { computed } from 'vue'
import { snackbar } from '@/composables/snackbar'
import { t } from '@/locales/I18n'
import { useStudentsDirectoryStore, type FilterName } from '@/stores/studentsDirectory'

const icons: Record<FilterName, string> = {
  search: 'mdi-account-search',
  office: 'mdi-office-building',
  licenses: 'mdi-alphabetical-variant',
  teachers: 'mdi-account-tie-voice',
  priceCategory: 'mdi-account-cash',
  createdAtDates: 'mdi-calendar',
  activityStatus: 'mdi-list-status',
  educationStatus: 'mdi-account-badge',
  gender: 'mdi-gender-male-female',
  noAppointmentsRange: 'mdi-calendar-remove',
  withoutAppointments: 'mdi-calendar-remove',
  noBalance: 'mdi-cash-remove',
  automaticInvoicingDisabled: 'mdi-autorenew-off',
  hasRedazIdoVurez: '$redazIdoVurez',
}

/** The filters of the directory as the dialog and the chips show them. */
export function useDirectoryFilters() {
  const directory = useStudentsDirectoryStore()

  const named = (prefix: string, ...values: string[]) =>
    values.map((value) => ({ value, title: t(`${prefix}.${value}`) }))
  // Ids may come from an address, so all are compared as texts.
  const listed = (name: keyof typeof directory.filtersData) =>
    directory.filtersData[name].map(({ text, value }) => ({ value: String(value), title: text }))

  /** What the filters with a choice offer. */
  const options = computed(() => ({
    activityStatus: named('label', 'active', 'inactive'),
    educationStatus: named('education_statuses', 'registered', 'learning', 'finished'),
    licenses: listed('licenses'),
    teachers: listed('teachers'),
    priceCategory: listed('priceLists'),
    office: listed('offices'),
    gender: named('gender', 'M', 'W', 'D'),
  }))

  return {
    icons,
    options,
    /** The lists are read anew each time. */
    async openFiltersDialog() {
      if (await directory.loadFiltersData()) directory.filtersDialogState = true
      else snackbar.error(t('studentsDirectory.filters_not_loaded'), 6000)
    },
  }
}
