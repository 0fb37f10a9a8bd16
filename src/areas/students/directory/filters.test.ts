/*
 * Checks the texts that `filterChips` makes of applied filters, with a few English labels
 * installed for the purpose.
 */
import { beforeEach, expect, test } from 'vitest'
import { I18n } from '@/locales/I18n'
import type { DirectoryFilters } from '@/stores/studentsDirectory'
import { filterChips } from './filterChips'

beforeEach(() => {
  I18n.language = 'en'
  I18n.install('en', {
    label: { days: 'Days' },
    studentsDirectory: {
      filters: { withoutAppointments: 'Without appointments', noBalance: 'Without balance' },
    },
  })
})

/**
 * Listed out of step with the ids, so a title can only be found by its value.
 */
const licenses = [
  { value: '1', title: 'B' },
  { value: '4', title: 'A' },
]

// The licences mix texts and numbers: '4' and 1 find their titles, while 9 is in no list and
// becomes 'Unknown'.
test.each<[Partial<DirectoryFilters>, string[]]>([
  [{ search: 'Mila', noAppointmentsRange: 7 }, ['Mila']],
  [{ noAppointmentsRange: '30', withoutAppointments: true }, ['Without appointments: (30 Days)']],
  [{ createdAtDates: ['2026-03-20', '2026-03-03'] }, ['03.03.2026 - 20.03.2026']],
  [{ licenses: ['4', 1, 9] }, ['A', 'B', 'Unknown']],
  [{ noBalance: true }, ['Without balance']],
])('%j is shown as %j', (filters, expected) => {
  expect(filterChips(filters, { licenses }).map(({ text }) => text)).toEqual(expected)
})
