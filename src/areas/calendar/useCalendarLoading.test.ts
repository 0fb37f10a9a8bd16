import { createPinia } from 'pinia'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { createApp, effectScope } from 'vue'
import { AppointmentEntity, Snackbar } from '@/entities'
import { deleteAllEntities } from '@/entities/core'
import { EventBus } from '@/helpers/EventBus'
import { question } from '@/helpers/questions'
import { ServiceError } from '@/services/answers'
import type { AppointmentRecord } from '@/services/AppointmentsApi'
import { CalendarApi } from '@/services/CalendarApi'
import type { UserRecord, UserType } from '@/services/UserApi'
import { useAppointmentsStore } from '@/stores/appointments'
import { useAuthStore } from '@/stores/auth'
import { useCalendarStore } from '@/stores/calendar'
import { resettable } from '@/stores/reset'
import { useCalendarLoading } from './useCalendarLoading'

let requests: { range: string; answer: (ids: number[]) => void; refuse: () => void }[]

beforeEach(() => {
  deleteAllEntities()
  createApp({}).use(createPinia().use(resettable))
  requests = []
  vi.spyOn(CalendarApi, 'load').mockImplementation(({ from, to }) =>
    question(
      new Promise((resolve, reject) =>
        requests.push({
          range: `${from} ${to}`,
          answer: (ids) =>
            resolve({ status: 200, headers: {}, data: ids.map((id) => ({ id, start: `${from} 10:00:00` })) }),
          refuse: () => reject(new ServiceError(500, { message: 'Kaputt' })),
        }),
      ),
    ),
  )
})

function openAs(type: UserType, day: string) {
  useAuthStore().authUser = { id: 1, type } as UserRecord
  const calendar = useCalendarStore()
  calendar.setCalendarDate({ activeDate: day, month: day.slice(0, 7) })
  const scope = effectScope()
  onTestFinished(() => scope.stop())
  const { loadShown } = scope.run(useCalendarLoading)!
  /** Shows a day, and gives the loading that it starts time to begin. */
  async function go(activeDate: string, month = activeDate.slice(0, 7)) {
    calendar.setCalendarDate({ activeDate, month })
    await settled()
  }
  return { calendar, go, opened: loadShown() }
}

const settled = () => new Promise((resolve) => setTimeout(resolve))

async function answer(request: number, ids: number[]) {
  requests[request]!.answer(ids)
  await settled()
}

const rows = () => AppointmentEntity.all().map(({ id }) => id)

test('of several weeks that were asked for, the last one stands, in whatever order the answers come', async () => {
  const { calendar, go } = openAs('school-administrator', '2026-05-05')
  for (const day of ['2026-05-07', '2026-05-12', '2026-05-19']) await go(day)
  expect(requests.map(({ range }) => range)).toEqual([
    '2026-05-04 2026-05-10',
    '2026-05-11 2026-05-17',
    '2026-05-18 2026-05-24',
  ])
  await answer(2, [3])
  requests[0]!.refuse()
  await answer(1, [2])
  expect([rows(), calendar.loader, calendar.failed, Snackbar.all()]).toEqual([[3], false, false, []])
})

test('a week that could not be read is not free: it says so, and the next step asks again', async () => {
  const { calendar, go } = openAs('school-administrator', '2026-05-05')
  AppointmentEntity.insert({ id: 1 })
  requests[0]!.refuse()
  await settled()
  expect([rows(), calendar.failed, calendar.isKnown('2026-05-05')]).toEqual([[1], true, false])
  await go('2026-05-06')
  await answer(1, [2])
  expect([rows(), calendar.failed, calendar.isKnown('2026-05-05')]).toEqual([[2], false, true])
})

test('everybody but administrators reads a month with its whole weeks, once, and keeps the others', async () => {
  const { go } = openAs('student', '2024-09-29')
  await answer(0, [0])
  for (const [index, day] of ['2024-09-30', '2024-10-01', '2024-06-03', '2024-10-02'].entries()) {
    await go(day)
    requests.at(-1)!.answer([index])
    await settled()
  }
  expect(requests.map(({ range }) => range)).toEqual([
    '2024-08-26 2024-10-06',
    '2024-09-30 2024-11-03',
    '2024-05-27 2024-07-07',
  ])
  expect(rows()).toEqual([0, 1, 2])
})

test('after a cut the shown month is read anew, and every other one when it is shown again', async () => {
  const { calendar, go } = openAs('teacher', '2024-09-29')
  await answer(0, [1])
  await go('2024-09-29', '2024-12')
  await answer(1, [2])
  AppointmentEntity.insert({ id: 3, start: '2024-09-10 08:00:00' })
  EventBus.emit('news-missed')
  expect([requests.at(-1)!.range, calendar.loader]).toEqual(['2024-08-26 2024-10-06', false])
  await answer(2, [1])
  expect([rows(), calendar.isKnown('2024-12-05')]).toEqual([[1, 2], false])
  expect(requests[3]!.range).toBe('2024-11-25 2025-01-05')
})

test('opening ends when the days are known, also when they had to be asked for again', async () => {
  const { opened } = openAs('teacher', '2024-09-29')
  EventBus.emit('news-missed')
  await answer(0, [])
  requests[1]!.answer([1])
  await opened
  expect(rows()).toEqual([1])
  await settled()
})

test('what is open in the dialog stays when other days are read, and is asked for where a colleague has moved it', async () => {
  const { calendar, go } = openAs('school-administrator', '2026-05-10')
  await answer(0, [1, 2])
  useAppointmentsStore().showAppointmentModal(AppointmentEntity.find(1)!)
  await go('2026-05-11')
  await answer(1, [3])
  expect(rows()).toEqual([1, 3])

  await go('2026-05-10')
  await answer(2, [1, 2])
  const moved = { id: 1, start: '2026-05-20 10:00:00' } as AppointmentRecord
  vi.spyOn(CalendarApi, 'get').mockResolvedValue({ status: 200, headers: {}, data: moved })
  calendar.refresh()
  await settled()
  await answer(3, [2])
  expect([rows(), AppointmentEntity.find(1)?.startDate]).toEqual([[1, 2], '2026-05-20'])

  useAppointmentsStore().closeAppointmentModal()
  calendar.refresh()
  await settled()
  await answer(4, [2])
  expect(rows()).toEqual([2])
})

test('what is saved and heard while an answer is under way stays', async () => {
  openAs('school-administrator', '2026-05-05')
  AppointmentEntity.insert({ id: 2, start: '2026-05-05 08:00:00' })
  AppointmentEntity.delete(3)
  await answer(0, [1, 3])
  expect(rows()).toEqual([1, 2])
})
