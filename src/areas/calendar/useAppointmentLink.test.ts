/*
 * Checks that a link to an appointment opens the right day even when answers arrive late or out of
 * order. `follow` starts at a link to the first appointment and holds back each answer until the
 * test releases it, so tests choose the order.
 */
import { createPinia } from 'pinia'
import { expect, onTestFinished, test, vi } from 'vitest'
import { createApp, effectScope } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { AppointmentEntity } from '@/entities'
import { CalendarApi } from '@/services/CalendarApi'
import { useAppointmentsStore } from '@/stores/appointments'
import { useCalendarStore } from '@/stores/calendar'
import { useAppointmentLink } from './useAppointmentLink'
import { useCalendarLoading } from './useCalendarLoading'

/** The calendar at a link to the first of two appointments; `answers` tell the start of each. */
async function follow() {
  const appointments = [
    { id: 1, start: '2030-03-05 10:00:00' },
    { id: 2, start: '2030-05-07 10:00:00' },
  ]
  // Indexed by appointment id, so the first place stays empty.
  const answers: (() => void)[] = []
  vi.spyOn(CalendarApi, 'get').mockImplementation(
    (id) =>
      new Promise((resolve) => {
        answers[id] = () => resolve({ status: 200, headers: {}, data: appointments[id - 1]! })
      }),
  )
  vi.spyOn(CalendarApi, 'load').mockResolvedValue({ status: 200, headers: {}, data: appointments })
  const component = {}
  const routes = [{ path: '/calendar', component }]
  const router = createRouter({ history: createMemoryHistory(), routes })
  // The route has to carry the id before the link is opened below.
  await router.push('/calendar?event_id=1')
  const app = createApp(component).use(createPinia()).use(router)
  const scope = effectScope()
  onTestFinished(() => scope.stop())
  // Gives the composables the router and stores of the app, which they would otherwise get from a
  // component.
  const { open } = app.runWithContext(() =>
    scope.run(() => useAppointmentLink(useCalendarLoading().loadShown))!,
  )
  return { router, answers, first: open() }
}

test('of two links the last one is shown, whatever answer comes last', async () => {
  const { router, answers, first } = await follow()
  await router.push('/calendar?event_id=2')
  // Retried until the second request has gone out; before that there is no function to call and
  // the attempt throws.
  await vi.waitFor(() => answers[2]!())
  await vi.waitFor(() => expect(useAppointmentsStore().currentAppointment.id).toBe(2))
  // The older answer comes last and must not take the calendar back to March.
  answers[1]!()
  await first
  expect(useCalendarStore().activeDate).toBe('2030-05-07')
  expect(AppointmentEntity.find(2)).not.toBeNull()
})

test('a link that is still opening fetches nobody back who has gone on to another day', async () => {
  const { router, answers, first } = await follow()
  // The user moves on while the answer is still pending.
  useCalendarStore().setCalendarDate({ activeDate: '2030-04-02' })
  answers[1]!()
  await first
  expect([useCalendarStore().activeDate, useAppointmentsStore().showModal]).toEqual(['2030-04-02', false])
  // The link is also taken out of the address, so that it does not linger there.
  await vi.waitFor(() => expect(router.currentRoute.value.fullPath).toBe('/calendar'))
})
