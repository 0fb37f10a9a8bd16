/*
 * Mounts the page of deleted records for students, events and vehicles in turn and checks the
 * query that each one sends. A run spies on the list call of its kind, opens the page by an
 * address with `page=3`, then filters, turns to page 2 and filters again. Filtering must lead back
 * to page 1, and turning the page must keep the filters.
 */
import { expect, it, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { h } from 'vue'
import { createMemoryHistory, createRouter, RouterView } from 'vue-router'
import { VApp } from 'vuetify/components'
import { t } from '@/locales/I18n'
import { AppointmentsApi } from '@/services/AppointmentsApi'
import { SchoolApi } from '@/services/SchoolApi'
import { StudentsApi } from '@/services/StudentsApi'
import { VehiclesApi } from '@/services/VehiclesApi'
import Recyclable from './Recyclable.vue'

const answer = (data: unknown) => ({ data, status: 200, headers: {} }) as never
/**
 * Renders nothing; it only gives the route named `recycle-bin` a component.
 */
const none = { render: () => null }

it.each([
  [
    'students',
    vi.spyOn(StudentsApi, 'destroyedList'),
    t('label.filter_by_name'),
    { filters: { name: '7', email: '', office: null, dates: [] } },
  ],
  ['events', vi.spyOn(AppointmentsApi, 'get_deleted_list'), 'ID', { id: '7' }],
  ['vehicles', vi.spyOn(VehiclesApi, 'getDeletedList'), 'ID', { id: '7' }],
])('the filters of deleted %s hold on every page', async (recyclable, send, field, filters) => {
  await page.viewport(1440, 900)
  vi.spyOn(SchoolApi, 'getSchoolData').mockResolvedValue(answer({}))
  vi.spyOn(SchoolApi, 'getUsers').mockResolvedValue(answer([]))
  // The answer repeats the page that was asked for and claims 150 records on 3 pages, so there is
  // a page 2 to turn to although no row is sent.
  send.mockImplementation(async (query) =>
    answer({
      data: [],
      pagination: { currentPage: query.page, lastPage: 3, total: 150, from: 1, to: 50 },
    }),
  )
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [
      { path: '/recycle-bin/:recyclable', component: Recyclable },
      { path: '/recycle-bin', name: 'recycle-bin', component: none },
    ],
  })
  await router.push(`/recycle-bin/${recyclable}?page=3`)
  await render(() => h(VApp, () => h(RouterView)), { global: { plugins: [router] } })

  // Polls, since the request follows the click with a delay. The latest call alone is compared,
  // and just in the keys given here.
  const asked = (query: object) =>
    expect.poll(() => send.mock.lastCall?.[0]).toMatchObject({ perPage: 50, ...query })
  const filter = page.getByRole('button', { name: t('btn.filter_results'), exact: true })
  await asked({ page: 3 })
  await page.getByLabelText(field, { exact: true }).fill('7')
  await filter.click()
  await asked({ page: 1, ...filters })
  await page.getByRole('button', { name: /^1 - 50/ }).click()
  await page.getByText(`${t('label.page')} 2`).click()
  await asked({ page: 2, ...filters })
  // Nothing new was typed, yet filtering from page 2 has to start at page 1 again.
  await filter.click()
  await asked({ page: 1, ...filters })
})
