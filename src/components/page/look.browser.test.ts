import { test } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { h, ref } from 'vue'
import { createMemoryHistory, createRouter, RouterView } from 'vue-router'
import { VApp, VCard, VCardText, VSwitch, VTextField } from 'vuetify/components'
import { useMainStore } from '@/stores/main'
import ListPage from './ListPage.fixture.vue'
import SettingsResponsiveRow from '../SettingsResponsiveRow.vue'
import SettingsToolBar from '../SettingsToolBar.vue'
import ErrorTabs from '../ErrorTabs.vue'
const shot = (n: string) => page.screenshot({ path: `/work/main/node_modules/.kit/${n}.png` })
const wait = (ms = 600) => new Promise((r) => setTimeout(r, ms))
const Settings = {
  setup: () => () =>
    h(VCard, { class: 'ma-4' }, () => [
      h(SettingsToolBar, { title: 'Buchungsregeln', backTo: '/x', onSave: () => {} }),
      h(ErrorTabs, { tabs: [{ value: 'a', title: 'Persönliches' }, { value: 'b', title: 'Schule', errors: 2 }, { value: 'c', title: 'Zahlung' }], modelValue: 'b' }),
      h(VCardText, {}, () => [
        h(SettingsResponsiveRow, { title: 'Prüfungszeitraum<sup style="color:red">1</sup>', description: 'Schüler dürfen ihre Fahrstunden selbst absagen, solange die Frist nicht verstrichen ist.' }, { default: ({ label }: any) => h(VSwitch, { ...label }) }),
        h(SettingsResponsiveRow, { title: 'Stunden je Woche', dividerAfter: false }, { default: ({ label }: any) => h(VTextField, { ...label, modelValue: '3' }) }),
      ]),
    ]),
}
test('look', async () => {
  const router = createRouter({ history: createMemoryHistory(), routes: [{ path: '/list', component: ListPage }, { path: '/settings', component: Settings }, { path: '/:x(.*)*', component: () => h('i') }] })
  await router.push('/list?page=40&filters=license(A);&sort_type=name_desc')
  await render(() => h(VApp, { style: 'height: 100vh' }, () => h(RouterView)), { global: { plugins: [router] } })
  for (const [w, hh] of [[1440, 900], [390, 800]] as const) {
    await page.viewport(w, hh)
    useMainStore().itemsView = 'grid'
    await wait()
    await page.getByRole('button', { name: 'label.filters' }).click()
    await wait(); await shot(`filters-${w}`)
    await userEvent.keyboard('{Escape}'); await wait()
    await page.getByRole('button', { name: /label.of/ }).click()
    await wait(); await shot(`pages-${w}`)
    await userEvent.keyboard('{Escape}'); await wait()
    await page.getByRole('button', { name: 'label.actions' }).nth(1).click()
    await wait(); await shot(`menu-${w}`)
    await userEvent.keyboard('{Escape}'); await wait()
    useMainStore().itemsView = 'list'
    await page.getByRole('checkbox').click()
    await wait(200)
    document.querySelector('.content')!.scrollTop = 300
    await wait(); await shot(`list-${w}`)
    await page.getByRole('checkbox').click()
  }
  await router.push('/settings')
  for (const [w, hh] of [[1440, 900], [390, 800]] as const) {
    await page.viewport(w, hh); await wait(); await shot(`settings-${w}`)
  }
})
