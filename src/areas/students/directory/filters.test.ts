import { beforeEach, expect, test } from 'vitest'
import { I18n } from '@/locales/I18n'
import type { DirectoryFilters } from '@/stores/studentsDirectory'
import { addressFilters } from './addressFilters'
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

test.each([
  ['', []],
  [
    'activityStatus(active);noBalance;',
    [
      ['activityStatus', 'active'],
      ['noBalance', true],
    ],
  ],
  [
    'licenses(3);teachers(4,9);',
    [
      ['licenses', ['3']],
      ['teachers', ['4', '9']],
    ],
  ],
  [
    'office();noAppointmentsRange(30)',
    [
      ['office', true],
      ['noAppointmentsRange', '30'],
    ],
  ],
  [
    'createdAtDates;teachers()',
    [
      ['createdAtDates', []],
      ['teachers', []],
    ],
  ],
])('the link %s asks for %j', (query, expected) => {
  expect(addressFilters(query)).toEqual(expected)
})

const licenses = [
  { value: '1', title: 'B' },
  { value: '4', title: 'A' },
]

test.each<[Partial<DirectoryFilters>, string[]]>([
  [{ search: 'Mila', noAppointmentsRange: 7 }, ['Mila']],
  [{ noAppointmentsRange: '30', withoutAppointments: true }, ['Without appointments: (30 Days)']],
  [{ createdAtDates: ['2026-03-20', '2026-03-03'] }, ['03.03.2026 - 20.03.2026']],
  [{ licenses: ['4', 1, 9] }, ['A', 'B', 'Unknown']],
  [{ noBalance: true }, ['Without balance']],
])('%j is shown as %j', (filters, expected) => {
  expect(filterChips(filters, { licenses }).map(({ text }) => text)).toEqual(expected)
})
