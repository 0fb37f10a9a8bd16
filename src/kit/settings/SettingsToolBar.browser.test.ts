/*
 * Drives the settings tool bar at two window widths and through a save, checking when the back
 * link is there and when the save button can be pressed.
 */
import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { createMemoryHistory, createRouter } from 'vue-router'
import { t } from '@/locales/I18n'
import SettingsToolBar from './SettingsToolBar.vue'

test('narrow screens lead back to the menu, and a running save cannot be started again', async () => {
  const router = createRouter({ history: createMemoryHistory(), routes: [{ path: '/', component: {} }] })
  const onSave = vi.fn()
  const props = { title: 'Profil', backTo: '/', busy: false, onSave }
  await page.viewport(1280, 800)
  const { rerender } = await render(SettingsToolBar, { props, global: { plugins: [router] } })
  const back = page.getByRole('link', { name: t('btn.back') })
  // query() answers at once with null for a missing element, where expect.element would wait for
  // it.
  expect(back.query()).toBeNull()
  await page.viewport(390, 800)
  await expect.element(back).toBeVisible()

  const save = page.getByRole('button', { name: t('btn.save') })
  await save.click()
  expect(onSave).toHaveBeenCalledOnce()
  // The owner, not the click, says that a save is running: busy comes in as a prop.
  await rerender({ busy: true })
  await expect.element(save).toBeDisabled()
})
