import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page, userEvent } from 'vitest/browser'
import { h } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { VApp } from 'vuetify/components'
import type { ListQuery } from '@/composables/useListPage'
import { parseQuery, stringifyQuery } from '@/helpers/query'
import RouterTransition from '@/kit/RouterTransition.vue'
import { t } from '@/locales/I18n'
import { useMainStore } from '@/stores/main'
import ListPage from './ListPage.fixture.vue'

/** A school of 4,000 students. */
const students = Array.from({ length: 4000 }, (_, index) => ({
  id: index + 1,
  name: `Schüler ${String(index + 1).padStart(4, '0')}`,
  email: `schueler${index + 1}@fahrschule.example`,
  license: index % 2 ? 'A' : 'B',
  active: index % 10 !== 3,
}))
let isOnline = true
const asked: ListQuery[] = []

async function send(query: ListQuery) {
  asked.push(query)
  const { page: currentPage, perPage, searchText = '', license, sort_type } = query
  if (!isOnline) return false
  const found = students.filter(
    (student) =>
      student.name.includes(searchText) && [undefined, student.license].includes(license as string),
  )
  if (sort_type === 'name_desc') found.reverse()
  const from = (currentPage - 1) * perPage
  const data = found.slice(from, from + perPage)
  const lastPage = Math.max(1, Math.ceil(found.length / perPage))
  const pagination = { currentPage, lastPage, total: found.length, from: from + 1, to: from + data.length }
  return { status: 200, headers: {}, data: { data, pagination } }
}

beforeEach(() => {
  isOnline = true
  asked.length = 0
})
afterEach(() => void vi.useRealTimers())

/** The program as it comes up at the last of the addresses, with the others behind it in its history. */
async function open(...addresses: string[]) {
  const router = createRouter({
    history: createMemoryHistory(),
    parseQuery,
    stringifyQuery,
    routes: [
      { path: '/list', component: ListPage, props: { send } },
      { path: '/:other(.*)*', component: { render: () => h('h1', 'Andere Seite') } },
    ],
  })
  for (const address of addresses) await router.push(address)
  const program = () => h(VApp, { style: 'height: 100vh' }, () => h(RouterTransition))
  return { router, ...(await render(program, { global: { plugins: [router] } })) }
}

const button = (name: string | RegExp) => page.getByRole('button', { name })
const card = (name: string) => page.getByRole('link', { name })

test('a list of 4,000 is filtered, sorted and paged, and its address shows the same again', async () => {
  await page.viewport(1440, 900)
  const { router, unmount } = await open('/start', '/list?page=3')

  await button(t('label.filters')).click()
  await page.getByLabelText('Klasse').fill('A')
  await button(t('btn.ok')).click()
  await button(t('label.sort_by_name')).click()
  await expect.element(card('Schüler 4000')).toBeVisible()
  await button(/^1 - 50 .* 2000$/).click()
  await page.getByText(`${t('label.page')} 40`).click()
  await expect.element(card('Schüler 0100')).toBeVisible()
  const address = router.currentRoute.value.fullPath
  expect(address).toBe('/list?filters=license(A);&sort_type=name_desc&page=40')

  await unmount()
  const again = await open(address)
  await expect.element(card('Schüler 0100')).toBeVisible()
  await expect.element(button(/^1951 - 2000 .* 2000$/)).toBeVisible()
  // The button of the order in force turns it.
  await button(t('label.sort_by_name')).click()
  await expect.element(card('Schüler 0002')).toBeVisible()
  expect(again.router.currentRoute.value.query).toEqual({ filters: 'license(A);', sort_type: 'name_asc' })
})

test('Back leaves the list, whatever was chosen in it', async () => {
  const visit = await open('/start', '/list')
  await button(t('label.sort_by_name')).click()
  await button(/^Nächste|^Next/).click()
  await expect.element(card('Schüler 3950')).toBeVisible()
  visit.router.back()
  await expect.element(page.getByText('Andere Seite')).toBeVisible()
})

test('a search begins at page 1, waits for a pause, and outlasts a sorting', async () => {
  const { router } = await open('/list?page=7')
  const field = page.getByLabelText(t('search'), { exact: true })
  // However long a busy machine takes for three keys, no pause is between them.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  await field.click()
  await userEvent.keyboard('399')
  vi.runOnlyPendingTimers()
  vi.useRealTimers()
  await expect.element(card('Schüler 3990')).toBeVisible()
  expect(asked.map(({ page, searchText }) => [page, searchText])).toEqual([
    [7, undefined],
    [1, '399'],
  ])
  await button(t('label.sort_by_name')).click()
  await expect.element(page.getByRole('link').first()).toHaveAccessibleName(/Schüler 3999/)
  await userEvent.clear(field)
  await expect.element(card('Schüler 4000')).toBeVisible()

  // The page that is left asks for nothing, though its address is gone.
  const requests = asked.length
  await router.push('/start')
  await expect.element(page.getByText('Andere Seite')).toBeVisible()
  expect(asked).toHaveLength(requests)
})

test('what could not be loaded is never told as nothing there, nor as what was asked for', async () => {
  isOnline = false
  const { router } = await open('/list?filters=license(C);')
  await expect.element(page.getByText(t('messages.loading_failed'))).toBeVisible()
  isOnline = true
  await button(t('btn.try_again')).click()
  await expect.element(page.getByText(t('noItems'))).toBeVisible()

  // A page that is there no longer gives way to the last one.
  await router.push('/list?page=99')
  await expect.element(card('Schüler 4000')).toBeVisible()
  expect(router.currentRoute.value.fullPath).toBe('/list?page=80')

  isOnline = false
  await router.push('/list?page=2')
  await expect.element(page.getByText(t('messages.loading_failed'))).toBeVisible()
  await expect.element(card('Schüler 4000')).toBeVisible()
  isOnline = true
  await router.push('/list?page=5')
  await expect.element(card('Schüler 0201')).toBeVisible()
  isOnline = false
  await button('Nächste Seite').click()
  await expect.element(page.getByText(t('messages.loading_failed'))).toBeVisible()
  isOnline = true
  await button('Nächste Seite').click()
  await expect.element(card('Schüler 0251')).toBeVisible()
})

test.each([
  ['desktop', 1440, 900, 'list'],
  ['tablet', 1024, 768, 'list'],
  ['upright monitor', 1440, 2560, 'grid'],
  ['phone', 390, 800, 'grid'],
])('on a %s exactly one view is shown when the list is chosen', async (_, width, height, shown) => {
  await page.viewport(width, height)
  await open('/list')
  const [list, first] = [page.getByRole('table'), card('Schüler 0001')]
  await expect.element(first).toBeVisible()
  expect(list.query()).toBeNull()

  useMainStore().toggleItemsView()
  await expect.poll(() => Boolean(list.query())).toBe(shown === 'list')
  expect(first.elements()).toHaveLength(1)
})

test('an item opens by a click on its text and by key, but not by the controls that it holds', async () => {
  await page.viewport(1440, 900)
  const { router } = await open('/list')
  const path = () => router.currentRoute.value.path
  await button(t('label.actions')).first().click()
  await page.getByText('Ansehen').click()
  expect(path()).toBe('/list')
  await page.getByText('schueler2@').click()
  await expect.poll(path).toBe('/students/2')

  router.back()
  useMainStore().toggleItemsView()
  await expect.element(page.getByRole('columnheader', { name: 'E-Mail' })).toBeVisible()
  card('Schüler 0003').element().focus()
  await userEvent.keyboard('{Enter}')
  await expect.poll(path).toBe('/students/3')
})

test('the box above the items follows what the page has selected', async () => {
  await open('/list')
  const box = page.getByRole('checkbox', { name: t('label.all') })
  await box.click()
  await expect.element(box).toBeChecked()
  await expect.element(button(t('btn.delete'))).toBeVisible()
  await box.click()
  await expect.element(box).not.toBeChecked()
  await box.click()
  await expect.element(box).toBeChecked()
})
