/*
 * Renders the box, the card and the list of next appointments in a browser and clicks them as a
 * user would. The router keeps its history in memory, so opened pages can be read from its current
 * route.
 */
import { expect, it, test } from 'vitest'
import { render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { createMemoryHistory, createRouter } from 'vue-router'
import { LegacyEvent, StudentEntity } from '@/entities'
import { t } from '@/locales/I18n'
import NextAppointments from '../next/NextAppointments.vue'
import { useOlderEventsStore } from '../useOlderEventsStore'
import Event from './Event.vue'
import EventMobile from './EventMobile.vue'

const router = () =>
  createRouter({
    history: createMemoryHistory(),
    routes: [
      { path: '/', component: {} },
      { path: '/appointments/:id', name: 'calendar.appointment', component: {} },
    ],
  })
/**
 * Ends at 10:45, the text by which the second test finds its cards.
 */
const slot = { eventType: 'PLACEHOLDER', start: '2030-03-05 10:00:00', duration: 45 }

it.each([
  ['box', Event, { scale: 2, width: 95 }],
  ['card', EventMobile, {}],
])('a double click on the %s opens the page, a single one the dialog', async (_, component, place) => {
  StudentEntity.create([{ id: 5, fullName: 'Mila Meyer' }])
  const [event] = LegacyEvent.create([{ id: 9, ...slot, typeEntity: { requests: [{ studentId: 5 }] } }])
  const plugin = router()
  await render(component as typeof Event, {
    props: { event: event!, ...place } as { event: LegacyEvent; scale: number; width: number },
    global: { plugins: [plugin] },
  })
  const shown = page.getByText(`${t('label.requests')}: 1`)
  // Both clicks of a double click may start the timer in useEventCard, and openPage clears it, so
  // the dialog must stay closed.
  await shown.dblClick({ force: true })
  // Route params are strings, hence '9' for the id 9.
  await expect.poll(() => plugin.currentRoute.value.params.id).toBe('9')
  const store = useOlderEventsStore()
  expect(store.createEventModal).toBe(false)
  await shown.click({ force: true })
  // Polled because a single click opens the dialog only after 250 milliseconds.
  await expect.poll(() => store.createEventModal).toBe(true)
})

test('the first of the next appointments show until the others unfold', async () => {
  const data = Array.from({ length: 6 }, (_, index) => ({ id: index + 1, ...slot }))
  const { emitted } = await render(NextAppointments, {
    props: { send: () => Promise.resolve({ data, status: 200, headers: {} }) },
    global: { plugins: [router()] },
  })
  const cards = page.getByText(/10:45/)
  await expect.poll(() => cards.elements()).toHaveLength(5)
  await page.getByRole('button', { name: t('label.more') }).click()
  await expect.poll(() => cards.elements().length).toBe(6)
  await cards.last().click()
  // One emission with one argument: the id of the last card, which is visible only since the list
  // unfolded.
  expect(emitted('open')).toEqual([[6]])
})
