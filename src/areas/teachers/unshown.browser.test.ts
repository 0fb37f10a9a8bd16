/*
 * Runs the instructor filters in a browser, with a mocked list of offices and a router in memory.
 * An office is chosen and applied, then the filters are cleared, and the `apply` events are
 * compared after each of the two steps.
 */
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { createMemoryHistory, createRouter } from 'vue-router'
import { t } from '@/locales/I18n'
import { OfficesApi } from '@/services/OfficesApi'
import TeacherListFilters from './list/TeacherListFilters.vue'

// No page shows this yet.
test('instructors are narrowed to an office, and widened again', async () => {
  const data = [{ id: 4, name: 'Am Hafen' }]
  vi.spyOn(OfficesApi, 'load').mockResolvedValue({ data, status: 200, headers: {} })
  const router = createRouter({ history: createMemoryHistory(), routes: [{ path: '/', component: {} }] })
  const { emitted } = await render(TeacherListFilters, { global: { plugins: [router] } })
  await page.getByRole('button', { name: t('label.filters') }).click()
  const office = page.getByRole('combobox', { name: t('filters.office') })
  // The options are opened by keyboard: focus first, then the arrow key.
  office.element().focus()
  await userEvent.keyboard('{ArrowDown}')
  await page.getByRole('option', { name: 'Am Hafen' }).click()
  await page.getByRole('button', { name: t('btn.ok'), exact: true }).click()
  const none = { activityStatus: null, licenses: [], office: null }
  expect(emitted('apply')).toEqual([[{ ...none, office: 4 }]])

  // The button's name now ends in the number of filters set, so finding it also proves that the
  // office was counted.
  await page.getByRole('button', { name: `${t('label.filters')} 1` }).click()
  await page.getByRole('button', { name: t('btn.clear'), exact: true }).click()
  expect(emitted('apply')![1]).toEqual([none])
})
