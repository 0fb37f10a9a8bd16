/*
 * Checks in the browser that a switch whose send gives false ends up showing the stored state.
 */
import { expect, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { EventBus } from '@/helpers/EventBus'
import SavingSwitch from './SavingSwitch.vue'

test('after a lost answer the switch shows what is stored', async () => {
  const shown = await render(SavingSwitch, {
    props: { isOn: false, send: async () => false as const, saved: () => {} },
  })
  // The prop isOn becomes true only here, when 'news-missed' is emitted.
  EventBus.on('news-missed', () => void shown.rerender({ isOn: true }))
  await page.getByRole('checkbox', { name: 'Disabled' }).click()
  await expect.element(page.getByRole('checkbox', { name: 'Enabled' })).toBeChecked()
})
