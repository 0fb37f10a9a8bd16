/*
 * Renders a row with markup in its title and checks what of it reaches the page.
 */
import { expect, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { h } from 'vue'
import { VSwitch } from 'vuetify/components'
import SettingsResponsiveRow from './SettingsResponsiveRow.vue'

test('a title shows its markup without what could run, and names the control', async () => {
  const title = 'Warten<sup>1</sup><img src="x" onerror="document.title = \'run\'">'
  // The slot hands its label object to the switch as props, which is how the title names the
  // checkbox.
  await render(SettingsResponsiveRow, {
    props: { title },
    slots: { default: ({ label }: { label: object }) => h(VSwitch, label) },
  })
  await expect.element(page.getByRole('checkbox', { name: 'Warten1' })).toBeInTheDocument()
  expect(document.querySelector('sup')).not.toBeNull()
  // A missing image would give undefined, which toBeNull refuses, so the image must stay and lose
  // only its handler.
  expect(document.querySelector('img')?.getAttribute('onerror')).toBeNull()
})
