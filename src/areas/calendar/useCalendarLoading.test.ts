import { createPinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { AppointmentEntity, Snackbar } from '@/entities'
import { deleteAllEntities } from '@/entities/core'
import { ServiceError } from '@/services/answers'
import { CalendarApi } from '@/services/CalendarApi'
import type { UserRecord, UserType } from '@/services/UserApi'
import { useAuthStore } from '@/stores/auth'
import { useCalendarStore } from '@/stores/calendar'
import { resettable } from '@/stores/reset'
import { useCalendarLoading } from './useCalendarLoading'

let requests: { range: string; answer: (ids: number[]) => void; refuse: () => void }[]

beforeEach(() => {
  deleteAllEntities()
  createApp({}).use(createPinia().use(resettable))
  requests = []
  vi.spyOn(CalendarApi, 'load').mockImplementation(
    ({ from, to }) =>
      new Promise((resolve, reject) =>
        requests.push({
          range: `${from} ${to}`,
          answer: (ids) =>
            resolve({ status: 200, headers: {}, data: ids.map((id) => ({ id, start: `${from} 10:00:00` })) }),
          refuse: () => reject(new ServiceError(500, { message: 'Kaputt' })),
        }),
      ),
  )
})

function openAs(type: UserType, day: string) {
  useAuthStore().authUser = { id: 1, type } as UserRecord
  const calendar = useCalendarStore()
  const { loadAppointments } = useCalendarLoading()
  const go = (activeDate: string) => {
    calendar.setCalendarDate({ activeDate, month: activeDate.slice(0, 7) })
    return loadAppointments()
  }
  calendar.setCalendarDate({ activeDate: day, month: day.slice(0, 7) })
  return { calendar, go, loadAppointments }
}

const rows = () => AppointmentEntity.all().map(({ id }) => id)

test('of several weeks that were asked for, the last one stands, in whatever order the answers come', async () => {
  const { calendar, go } = openAs('school-administrator', '2026-05-05')
  const loads = [go('2026-05-05'), go('2026-05-07'), go('2026-05-12'), go('2026-05-19')]
  expect(requests.map(({ range }) => range)).toEqual([
    '2026-05-04 2026-05-10',
    '2026-05-11 2026-05-17',
    '2026-05-18 2026-05-24',
  ])
  requests[2]!.answer([3])
  await loads[3]
  expect([rows(), calendar.loader]).toEqual([[3], true])
  requests[0]!.refuse()
  requests[1]!.answer([2])
  await Promise.all(loads)
  expect([rows(), calendar.loader, Snackbar.all()]).toEqual([[3], false, []])
})

test('a week that could not be loaded keeps the rows, says so, and is asked for again by the next step', async () => {
  const { go } = openAs('school-administrator', '2026-05-05')
  AppointmentEntity.insert({ id: 1 })
  const load = go('2026-05-05')
  requests[0]!.refuse()
  await load
  expect([rows(), Snackbar.all().map(({ message }) => message)]).toEqual([[1], ['Kaputt']])
  void go('2026-05-06')
  expect(requests).toHaveLength(2)
})

test('everybody but administrators loads a month with its whole weeks, once, and keeps the others', async () => {
  const { go } = openAs('student', '2024-09-29')
  for (const [index, day] of ['2024-09-29', '2024-09-30', '2024-10-01', '2024-06-03'].entries()) {
    const load = go(day)
    requests.at(-1)!.answer([index])
    await load
  }
  expect(requests.map(({ range }) => range)).toEqual([
    '2024-08-26 2024-10-06',
    '2024-09-30 2024-11-03',
    '2024-05-27 2024-07-07',
  ])
  expect(rows()).toEqual([0, 2, 3])
})

test('a lesson that was deleted meanwhile leaves the loaded month, and no other one', async () => {
  const { loadAppointments } = openAs('teacher', '2024-09-29')
  AppointmentEntity.insert([
    { id: 1, start: '2024-09-10 08:00:00' },
    { id: 2, start: '2024-09-10 10:00:00' },
    { id: 3, start: '2024-12-10 08:00:00' },
  ])
  const load = loadAppointments(true)
  requests[0]!.answer([1])
  await load
  expect(rows()).toEqual([1, 3])
})

test('an answer that may be older than what was saved in the meantime is asked for again', async () => {
  const { go } = openAs('school-administrator', '2026-05-05')
  const load = go('2026-05-05')
  AppointmentEntity.insert({ id: 2 })
  requests[0]!.answer([1])
  await vi.waitFor(() => expect(requests).toHaveLength(2))
  expect(rows()).toEqual([2])
  requests[1]!.answer([1, 2])
  await load
  expect(rows()).toEqual([1, 2])
})
