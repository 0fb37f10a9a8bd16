import { createPinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { createApp, effectScope } from 'vue'
import { createMemoryHistory, createRouter } from 'vue-router'
import { AppointmentEntity } from '@/entities'
import { CalendarApi } from '@/services/CalendarApi'
import { useAppointmentsStore } from '@/stores/appointments'
import { useCalendarStore } from '@/stores/calendar'
import { useAppointmentLink } from './useAppointmentLink'

test('of two links the last one is shown, whatever answer comes last', async () => {
  const appointments = [
    { id: 1, start: '2030-03-05 10:00:00' },
    { id: 2, start: '2030-05-07 10:00:00' },
  ]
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
  await router.push('/calendar?event_id=1')
  const app = createApp(component).use(createPinia()).use(router)
  const scope = effectScope()
  const { open } = app.runWithContext(() => scope.run(useAppointmentLink)!)

  const first = open()
  await router.push('/calendar?event_id=2')
  await vi.waitFor(() => answers[2]!())
  await vi.waitFor(() => expect(useAppointmentsStore().currentAppointment.id).toBe(2))
  answers[1]!()
  await first
  expect(useCalendarStore().activeDate).toBe('2030-05-07')
  expect(AppointmentEntity.find(2)).not.toBeNull()
  scope.stop()
})
