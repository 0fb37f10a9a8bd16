import { expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { createMemoryHistory, createRouter } from 'vue-router'
import { SchoolApi } from '@/services/SchoolApi'
import { WidgetsApi } from '@/services/WidgetsApi'
import SalesStats from './SalesStats.vue'
import TeacherStudentsRequests from './TeacherStudentsRequests.vue'

// No start page shows these yet.
const answer = <T>(data: T) => ({ data, status: 200, headers: {} })

test('what has brought most stands first, and of equals what was sold most', async () => {
  vi.spyOn(SchoolApi, 'saleStats').mockResolvedValue(
    answer([
      { name: 'Nacht', amount: 1, totalCost: 60 },
      { name: 'Stadt', amount: 2, totalCost: 60 },
      { name: 'Prüfung', amount: 1, totalCost: 150 },
    ]),
  )
  await render(SalesStats)
  const items = page.getByRole('listitem')
  await expect.poll(() => items.elements().length).toBe(3)
  expect(items.elements().map((item) => item.textContent)).toEqual([
    expect.stringMatching(/^Prüfung1 · 150,00/),
    expect.stringMatching(/^Stadt2 · 60,00/),
    expect.stringMatching(/^Nacht1 · 60,00/),
  ])
})

test('the next request stands first, and leads to its page', async () => {
  const request = { type: 'PRACTICE', status: 'REQUESTED', duration: 45 } as const
  vi.spyOn(WidgetsApi, 'appointmentsRequests').mockResolvedValue(
    answer({
      items: [
        { id: 1, ...request, start: '2030-03-06 10:00:00' },
        { id: 2, ...request, start: '2030-03-05 10:00:00' },
      ],
    }),
  )
  const router = createRouter({
    history: createMemoryHistory(),
    routes: [{ path: '/:id?', name: 'calendar.appointment', component: {} }],
  })
  await render(TeacherStudentsRequests, { global: { plugins: [router] } })
  await page.getByRole('link').first().click()
  await expect.poll(() => router.currentRoute.value.params.id).toBe('2')
})
