/*
 * Mounts the tabs under an owner that may ignore a choice, and checks that the selected tab
 * follows the owner's value and not the click.
 */
import { expect, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { h, ref } from 'vue'
import ErrorTabs from './ErrorTabs.vue'

test('a tab that its owner refuses is not shown as chosen', async () => {
  const chosen = ref('person')
  const isRefused = ref(true)
  const tabs = [
    { value: 'person', title: 'Person' },
    { value: 'school', title: 'Schule', errors: 2 },
  ]
  await render(() =>
    h(ErrorTabs, {
      tabs,
      modelValue: chosen.value,
      'onUpdate:modelValue': (value) => {
        if (!isRefused.value) chosen.value = value
      },
    }),
  )
  const school = page.getByRole('tab', { name: 'Schule 2' })
  await school.click()
  await expect.element(page.getByRole('tab', { name: 'Person' })).toHaveAttribute('aria-selected', 'true')
  await expect.element(school).toHaveAttribute('aria-selected', 'false')
  // The same click now passes the owner's check, which shows that the tab stayed unselected
  // because of the refusal and not because it was dead.
  isRefused.value = false
  await school.click()
  await expect.element(school).toHaveAttribute('aria-selected', 'true')
})
