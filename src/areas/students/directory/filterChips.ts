/*
 * Turns the applied filters of the student directory into chips with a text and a colour. Each
 * filter yields no chip, one, or one for each chosen value, which `flatMap` joins into a single
 * list. Titles come from the options passed in, other labels from the translations.
 */
import { dayText } from '@/helpers/days'
import { t } from '@/locales/I18n'
import type { DirectoryFilters, FilterName } from '@/stores/studentsDirectory'

type Options = Partial<Record<FilterName, { value: string; title: string }[]>>

export interface FilterChip {
  name: FilterName
  text: string
  /** Which of several chosen values the chip stands for. */
  value?: string
}

/** What a choice is called that no list names. */
export const nameless = 'Unknown'

const colors: Partial<Record<FilterName, string>> = {
  search: 'orange',
  office: 'yellow',
  licenses: 'light-green',
  teachers: 'lime',
  priceCategory: 'yellow',
  createdAtDates: 'orange',
  activityStatus: 'amber',
  educationStatus: 'amber',
}

/**
 * The value matters for `gender` alone: D gives `grey-lighten-4`. Names missing from `colors` fall
 * back to green, as `noBalance` does.
 */
export function colorOf({ name, value }: FilterChip) {
  const gender = value === 'M' ? 'blue' : value === 'W' ? 'pink' : 'grey'
  return `${name === 'gender' ? gender : (colors[name] ?? 'green')}-lighten-4`
}

/** "03.03.2026 - 20.03.2026" */
export const daysText = (days: readonly string[]) => days.toSorted().map(dayText).join(' - ')

/** A chip for each filter that is applied; for each choice, where several are possible. */
export function filterChips(filters: Partial<DirectoryFilters>, options: Options): FilterChip[] {
  return Object.entries(filters).flatMap(([key, value]): FilterChip[] => {
    const name = key as FilterName
    switch (name) {
      // The number of days appears in the chip of `withoutAppointments` and gets none of its own.
      case 'noAppointmentsRange':
        return []
      case 'search':
        return [{ name, text: String(value) }]
      case 'createdAtDates':
        return [{ name, text: daysText([value].flat().map(String)) }]
      case 'withoutAppointments':
        return [
          {
            name,
            text: `${t(`studentsDirectory.filters.${name}`)}: (${filters.noAppointmentsRange} ${t('label.days')})`,
          },
        ]
    }
    const choices = options[name]
    // A filter without a list of choices is a switch, so its label says it all.
    if (!choices) return [{ name, text: t(`studentsDirectory.filters.${name}`) }]
    // A single value is treated like a list of one. Comparing as text lets the number 1 find the
    // option '1'.
    return [value].flat().map((chosen) => ({
      name,
      value: String(chosen),
      text: choices.find((choice) => choice.value === String(chosen))?.title ?? nameless,
    }))
  })
}
