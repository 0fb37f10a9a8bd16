import { createPinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { createApp } from 'vue'
import { resettable } from '@/stores/reset'
import { useSchoolStore } from '@/stores/school'
import { furtherRequests, useStudentBalance } from './useStudentBalance'

beforeEach(() => void createApp({}).use(createPinia().use(resettable)))

it.each([
  [200.01, 'success'],
  ['200.00', 'warning'],
  [50.01, 'warning'],
  ['50', 'error'],
  ['', 'error'],
  [null, 'error'],
])('a balance of %j is shown in %s', (balance, color) => {
  expect(useStudentBalance(() => ({ balance })).color.value).toBe(color)
})

it.each<
  [
    limit: number | null,
    balance: number | string,
    available: number | string,
    icon: string,
    isLow: boolean,
    explains: boolean,
  ]
>([
  [null, 10, 5, 'mdi-cash', false, false],
  [30, '50.00', 50, 'mdi-cash-check', false, false],
  [30, 20, '20.0', 'mdi-cash-check', true, true],
  [30, 155, 95, 'mdi-cash-lock', false, true],
  [30, 90, 30, 'mdi-cash-lock', false, true],
  [30, 90, 29.99, 'mdi-cash-lock', true, true],
])(
  'with a limit of %j, %j of which %j are free shows %s',
  (limit, balance, availableBalance, icon, isLow, explains) => {
    useSchoolStore().set({ isBalanceLimitEnabled: limit !== null, balanceLimitAmount: limit ?? 0 })
    const state = useStudentBalance(() => ({ balance, availableBalance }))
    expect([
      state.iconValue.value,
      state.hasInsufficientFunds.value,
      state.hasBlockedOrInsufficientFunds.value,
    ]).toEqual([icon, isLow, explains])
  },
)

it.each([
  [95, 30, 3],
  [29.99, 30, 0],
  [0.3, 0.1, 3],
  [-10, 30, 0],
  [95, 0, undefined],
])('%d € allow with %d € each %j more requests', (available, required, count) => {
  expect(furtherRequests(available, required)).toBe(count)
})
