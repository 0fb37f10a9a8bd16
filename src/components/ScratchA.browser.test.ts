import '@fontsource/quicksand/500.css'
import '@fontsource/quicksand/600.css'
import '@fontsource/quicksand/400.css'
import '@mdi/font/css/materialdesignicons.css'
import { test } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import Gallery from './ScratchGallery.vue'
import { I18n } from '@/locales/I18n'

for (const [w, h] of [[1440, 900], [390, 800]] as const)
  test(`shots ${w}`, async () => {
    await page.viewport(w, h)
    I18n.language = 'de'
    const wait = (ms: number) => new Promise((r) => setTimeout(r, ms))
    const shot = async (name: string) => { await wait(450); await page.screenshot({ path: `../../test-results/kit/${w}-${name}.png` }) }
    render(Gallery)
    await shot('all')
    for (const label of ['Datum', 'Geburtstag', 'Zeitraum', 'Uhrzeit', 'Arbeitsbeginn']) {
      await page.getByRole('textbox', { name: label }).or(page.getByRole('combobox', { name: label })).first().click()
      await shot(label)
      if (label === 'Arbeitsbeginn') { await userEvent.keyboard('{Escape}'); await wait(300) }
      else { await page.getByRole('button', { name: 'btn.cancel' }).or(page.getByRole('button', { name: 'Cancel' })).click(); await wait(300) }
    }
    await page.getByRole('button', { name: 'Dialog' }).click()
    await shot('dialog')
    await userEvent.keyboard('{Escape}'); await wait(300)
    await page.getByRole('button', { name: 'Stelle' }).click()
    await shot('position')
    await userEvent.keyboard('{Escape}'); await wait(300)
    await page.getByRole('button', { name: 'Blatt' }).click()
    await shot('sheet')
  }, 25000)
