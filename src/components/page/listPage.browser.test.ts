import { expect, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { h } from 'vue'
import { createMemoryHistory, createRouter, RouterView } from 'vue-router'
import { VApp } from 'vuetify/components'
import { parseQuery, stringifyQuery } from '@/helpers/query'
import { t } from '@/locales/I18n'
import { useMainStore } from '@/stores/main'
import ListPage from './ListPage.fixture.vue'

/** The program with this page, as it comes up at an address. */
async function open(...addresses: string[]) {
  const router = createRouter({
    history: createMemoryHistory(),
    parseQuery,
    stringifyQuery,
    routes: [
      { path: '/list', component: ListPage },
      { path: '/:other(.*)*', component: () => h('h1', 'Andere Seite') },
    ],
  })
  for (const address of addresses) await router.push(address)
  const app = await render(() => h(VApp, { style: 'height: 100vh' }, () => h(RouterView)), {
    global: { plugins: [router] },
  })
  return { router, app }
}

test('look', async () => {
  for (const view of ['grid', 'list'] as const)
    for (const [w, hh] of [[1440, 900], [390, 800], [1024, 768]]) {
      await page.viewport(w, hh)
      const { app } = await open('/list?page=40')
      useMainStore().itemsView = view
      await new Promise((r) => setTimeout(r, 500))
      await page.screenshot({ path: `/work/main/node_modules/.kit/${view}-${w}.png` })
      await app.unmount()
    }
})
