/*
 * Drives the form for the school's notice in a browser, with its service calls replaced by fixed
 * answers. A notice is chosen with a note and saved, then removed and saved again. After both
 * saves the school store is checked, after the first one the exact request as well.
 */
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { createMemoryHistory, createRouter } from 'vue-router'
import { t } from '@/locales/I18n'
import { CovidStatusesApi } from '@/services/unshown/CovidStatusesApi'
import { SchoolApi } from '@/services/SchoolApi'
import { useSchoolStore } from '@/stores/school'
import Covid2019 from './Covid2019.vue'

// No page shows this yet.
test('a notice is chosen with a note, and taken back', async () => {
  const answer = <T>(data: T) => ({ data, status: 200, headers: {} })
  vi.spyOn(CovidStatusesApi, 'load').mockResolvedValue(answer([{ id: 3, name: 'Nur mit Maske' }]))
  const update = vi.spyOn(SchoolApi, 'updateCovidStatus').mockResolvedValue(answer(null))
  vi.spyOn(SchoolApi, 'clearCovidStatus').mockResolvedValue(answer(null))
  const router = createRouter({ history: createMemoryHistory(), routes: [{ path: '/', component: {} }] })
  await render(Covid2019, { global: { plugins: [router] } })
  const save = page.getByRole('button', { name: t('btn.save') })
  const notice = page.getByRole('combobox', { name: t('label.current_covid_status_label') })

  // `force` skips the checks on whether the element can be clicked.
  await notice.click({ force: true })
  await page.getByRole('option', { name: 'Nur mit Maske' }).click()
  await page.getByLabelText(t('label.extra_info_for_school_label')).fill('Im Auto')
  await save.click()
  // The store holds the choice as `id`, whereas the request names the same number `covidStatusId`.
  await expect.poll(() => useSchoolStore().covidStatus).toEqual({ id: 3, message: 'Im Auto' })
  expect(update).toHaveBeenCalledExactlyOnceWith({ covidStatusId: 3, message: 'Im Auto' })

  // Backspace in the focused field drops the choice; saving without one must leave null in the
  // store.
  notice.element().focus()
  await userEvent.keyboard('{Backspace}')
  await save.click()
  await expect.poll(() => useSchoolStore().covidStatus).toBeNull()
})
