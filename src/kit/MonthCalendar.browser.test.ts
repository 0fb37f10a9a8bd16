import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import MonthCalendar from './MonthCalendar.vue'

const day = (name: RegExp) => page.getByRole('gridcell').getByRole('button', { name })
const turn = (name: RegExp) => page.getByRole('button', { name }).click()

it('tells a month that the user turns to, not one that follows the chosen day', async () => {
  const month = vi.fn()
  const choose = vi.fn()
  const { rerender } = await render(MonthCalendar, {
    props: {
      modelValue: '2026-12-10',
      isAllowed: (day: string) => day !== '2026-12-25',
      dots: { '2026-12-11': [{ color: 'green', label: 'Gebucht' }] },
      onMonth: month,
      'onUpdate:modelValue': choose,
    },
  })
  await expect.element(day(/25. Dezember/)).toBeDisabled()
  await expect.element(day(/11. Dezember/)).toHaveAccessibleDescription('Gebucht')
  await day(/11. Dezember/).click()
  expect(choose).toHaveBeenLastCalledWith('2026-12-11')

  await turn(/Nächster Monat/)
  await expect.element(day(/ 1. Januar 2027/)).toBeVisible()
  expect(month.mock.calls).toEqual([['2027-01']])

  await rerender({ modelValue: '2026-02-03' })
  await expect.element(day(/ 3. Februar 2026/)).toBeVisible()
  expect(month).toHaveBeenCalledOnce()
  await turn(/Vorheriger Monat/)
  expect(month).toHaveBeenLastCalledWith('2026-01')
})

it('takes several days, and gives up one that is clicked again, in the month that is shown', async () => {
  const choose = vi.fn()
  const { rerender } = await render(MonthCalendar, {
    props: { modelValue: ['2026-12-10'], multiple: true, 'onUpdate:modelValue': choose },
  })
  await day(/14. Dezember/).click()
  expect(choose).toHaveBeenLastCalledWith(['2026-12-10', '2026-12-14'])
  await rerender({ modelValue: ['2026-12-10', '2026-12-14'] })
  await day(/10. Dezember/).click()
  expect(choose).toHaveBeenLastCalledWith(['2026-12-14'])
  await rerender({ modelValue: ['2026-10-05'] })
  await expect.element(day(/10. Dezember/)).toBeVisible()
})
