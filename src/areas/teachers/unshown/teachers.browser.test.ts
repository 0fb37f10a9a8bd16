/*
 * Checks two components in a browser against mocked services. The filters have to emit the chosen
 * office and later its absence; the statistics have to colour the days of a year from answers that
 * arrive month by month.
 */
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { createMemoryHistory, createRouter } from 'vue-router'
import { t } from '@/locales/I18n'
import { OfficesApi } from '@/services/OfficesApi'
import { TeachersApi } from '@/services/TeachersApi'
import TeacherListFilters from './TeacherListFilters.vue'
import WorkStatisticsTab from './WorkStatisticsTab.vue'

// No page shows these yet.
test('instructors are narrowed to an office, and widened again', async () => {
  const data = [{ id: 4, name: 'Am Hafen' }]
  vi.spyOn(OfficesApi, 'load').mockResolvedValue({ data, status: 200, headers: {} })
  const router = createRouter({ history: createMemoryHistory(), routes: [{ path: '/', component: {} }] })
  const { emitted } = await render(TeacherListFilters, { global: { plugins: [router] } })
  await page.getByRole('button', { name: t('label.filters') }).click()
  const office = page.getByRole('combobox', { name: t('filters.office') })
  office.element().focus()
  await userEvent.keyboard('{ArrowDown}')
  await page.getByRole('option', { name: 'Am Hafen' }).click()
  await page.getByRole('button', { name: t('btn.ok'), exact: true }).click()
  const none = { activityStatus: null, licenses: [], office: null }
  // Filters that were not touched are emitted too, with their empty values.
  expect(emitted('apply')).toEqual([[{ ...none, office: 4 }]])

  await page.getByRole('button', { name: `${t('label.filters')} 1` }).click()
  await page.getByRole('button', { name: t('btn.clear'), exact: true }).click()
  expect(emitted('apply')![1]).toEqual([none])
})

test('a year of work is put together from its months, with days that were too long in red', async () => {
  // Each month answers with one counted day, its third, and sixty minutes per number of the month:
  // January has 60, October 600, November 660.
  vi.spyOn(TeachersApi, 'workedTime').mockImplementation(async (_id, { year, month }) => {
    const day = `${year}-${String(month).padStart(2, '0')}-03`
    const data = { [day]: { drivingWorkedMinutes: 0, totalWorkedMinutes: month * 60 } }
    return { data, status: 200, headers: {} }
  })
  const { container } = await render(WorkStatisticsTab, { props: { teacherId: 4 } })
  const lastYear = new Date().getFullYear() - 1
  await page.getByRole('button', { name: String(lastYear) }).click()
  const colorOf = (day: string) =>
    container.querySelector(`[data-date="${lastYear}-${day}"]`)?.getAttribute('fill')
  // The months arrive asynchronously, hence the polling. October's 600 minutes equal the daily
  // limit in `WorkTimeLimits` and so are still green.
  await expect.poll(() => colorOf('10-03')).toBe('#196127')
  // January's 60 minutes get a light green, the fourth of January has no data and stays grey, and
  // November's 660 exceed 600 and turn red.
  expect([colorOf('01-03'), colorOf('01-04'), colorOf('11-03')]).toEqual(['#c6e48b', '#eee', '#b3261e'])
})
