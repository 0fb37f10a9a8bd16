/*
 * Runs BriefEventInfo in a real browser and checks its dialog and the history behind it.
 * AppointmentsApi.get is replaced in each test, so answers can come late, out of order or not at
 * all. The tests open the dialog by calling open on the component's instance, which renderSummary
 * hands out after mounting.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { config, render } from 'vitest-browser-vue'
import { page } from 'vitest/browser'
import { h } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { StudentHistoryEntry } from '@/entities'
import { deleteAllEntities } from '@/entities/core'
import { AppointmentsApi, type AppointmentDetails } from '@/services/AppointmentsApi'
import BriefEventInfo from './BriefEventInfo.vue'

const component = { render: () => null }
/**
 * The link in the dialog needs a route with this name; the pages themselves can stay blank.
 */
const router = createRouter({
  history: createMemoryHistory(),
  routes: [
    { path: '/', component },
    { path: '/calendar/appointment/:id', name: 'calendar.appointment', component },
  ],
})

beforeEach(() => {
  deleteAllEntities()
  config.global.plugins.push(router)
})

async function renderSummary() {
  let summary: InstanceType<typeof BriefEventInfo> | undefined
  await render({
    render: () =>
      h(BriefEventInfo, {
        movements: StudentHistoryEntry.all(),
        // Vue calls this on mounting, so the instance is there once render has been awaited.
        ref: (it) => (summary = it as typeof summary),
      }),
  })
  return summary!
}
const button = (name: string) => page.getByRole('button', { name, exact: true })
const details = { start: '2026-01-13 10:00:00', duration: 45, cost: 65, refundedAmount: '0' }

it('shows the appointment that was opened last, and leads to its page', async () => {
  // Holds the function that settles each pending request, by id, so that the test chooses the
  // order of the answers.
  const answers: Record<number, (details: AppointmentDetails) => void> = {}
  vi.spyOn(AppointmentsApi, 'get').mockImplementation(
    (id) =>
      new Promise((resolve) => {
        answers[id] = (data) => resolve({ data, status: 200 } as never)
      }),
  )
  const summary = await renderSummary()
  summary.open(1)
  summary.open(2)
  const dialog = page.getByRole('dialog')
  answers[2]!({ ...details, id: 2, type: 'OFFTIME', isTrashed: true })
  await expect.element(page.getByRole('dialog', { name: /Deleted/ })).toBeVisible()
  // The answer to the first request arrives last. Its teacher and meeting place would turn up
  // among the facts if it replaced the second appointment.
  answers[1]!({ ...details, id: 1, type: 'PRACTICE', teacherName: 'Jan Fischer', meetingPlace: 'Am Hafen' })
  // Line breaks and non-breaking spaces become plain spaces, so that the text can be compared as a
  // whole.
  const facts = () => dialog.element().querySelector('dl')!.innerText.replace(/\s+/g, ' ')
  expect(facts()).toBe('Start 13.01.2026 10:00:00 Duration 45 minutes Cost 65,00 €')

  // Opening it again starts a new request that is left unanswered, so the facts must lose the
  // values of the previous appointment and keep just their names.
  summary.open(1)
  await expect.poll(facts).toBe('Start Duration Cost')
  await page.getByRole('link', { name: 'View appointment' }).click()
  await expect.poll(() => router.currentRoute.value.params.id).toBe('1')
})

it('does not pass an appointment that was not loaded off as an empty one', async () => {
  const answer = { data: { ...details, id: 1, type: 'OFFTIME' }, status: 200 } as never
  // The first call yields false in place of an answer, and the second, made by "Try again",
  // succeeds.
  vi.spyOn(AppointmentsApi, 'get').mockResolvedValueOnce(false).mockResolvedValueOnce(answer)
  const summary = await renderSummary()
  summary.open(1)
  await button('Try again').click()
  await expect.element(page.getByRole('dialog')).toHaveTextContent('65,00 €')
})

// The amounts come as texts and as numbers. In binary floating point, -45.1 + 15.2 + 29.9 leaves a
// tiny negative rest, which must not appear as "-0,00 €".
it.each([
  ['nothing yet', [], '0,00 €'],
  ['a booking', ['-45.10'], '-45,10 €'],
  ['a booking and its refund', ['-45.10', '15.20', '29.90'], '0,00 €'],
  ['more than was paid', [-45, 50], '5,00 €'],
])('adds up %s, without what belongs to other appointments', async (_, amounts, total) => {
  // The history has to work from the entries alone, even though the appointment is not loaded.
  vi.spyOn(AppointmentsApi, 'get').mockResolvedValue(false)
  // The entry of event 8 is large enough to spoil any total it slips into.
  StudentHistoryEntry.create([
    { id: 99, eventId: 8, action: 'event_created', moneyAmount: -1000 },
    ...amounts.map((amount, id) => ({
      id,
      eventId: 7,
      action: 'event_created',
      author: { name: 'Jan Fischer', avatar: null },
      moneyAmount: amount as number,
    })),
  ])
  const summary = await renderSummary()
  summary.open(7)
  await button('View history').click()
  const history = page.getByRole('dialog', { name: 'Event history' })
  const rows = history.getByRole('listitem')
  await expect.element(rows.last()).toHaveTextContent(`Balance modification${total}`)
  // One row for each amount and one for the balance, which is there even without amounts.
  expect(rows.elements()).toHaveLength(amounts.length + 1)
})
