import { createPinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createApp, effectScope } from 'vue'
import { TeacherEntity } from '@/entities'
import { minuteOf } from '@/helpers/wallClock'
import type { UserRecord, UserType } from '@/services/UserApi'
import { useAppointmentsStore } from '@/stores/appointments'
import { useAuthStore } from '@/stores/auth'
import { useAppointmentCreation } from './useAppointmentCreation'

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2030, 2, 5, 10, 20) })
  // The clock looks again when the device wakes up.
  Object.assign(globalThis, { document: new EventTarget() })
})
afterEach(() => {
  vi.useRealTimers()
  Reflect.deleteProperty(globalThis, 'document')
})

it.each<[UserType, string, string, boolean]>([
  ['student', '2030-03-04', '12:00', false],
  ['student', '2030-03-05', '10:00', false],
  ['student', '2030-03-05', '10:30', true],
  ['student', '2030-03-06', '08:00', true],
  ['teacher', '2030-03-04', '12:00', true],
])('a %s who taps %s at %s begins an appointment: %s', (type, date, time, isBegun) => {
  createApp({}).use(createPinia())
  TeacherEntity.create({ id: 2, active: true })
  useAuthStore().authUser = { id: 1, type, teachersIds: [2] } as UserRecord
  const scope = effectScope()
  const from = minuteOf(time)
  scope.run(useAppointmentCreation)!.createTapped({ date, from, to: from + 30, teacherId: undefined })
  expect(useAppointmentsStore().showModal).toBe(isBegun)
  scope.stop()
})
