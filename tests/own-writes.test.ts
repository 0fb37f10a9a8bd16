import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { createPinia } from 'pinia'
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { createApp, effectScope, type EffectScope } from 'vue'
import { answer } from '../local-service/server'
import { AppointmentEntity, StudentEntity } from '@/entities'
import { useAppListeners } from '@/frame/useAppListeners'
import { AppointmentsApi } from '@/services/AppointmentsApi'
import { StudentsApi } from '@/services/StudentsApi'
import { TerminalApi } from '@/services/TerminalApi'
import { useAuthStore } from '@/stores/auth'
import { resettable } from '@/stores/reset'
import { SchoolDataLoader } from '@/stores/SchoolDataLoader'
import { useSchoolStore } from '@/stores/school'
import { provideSession } from '@/stores/session'

/** A window without a connection for news: it knows only what it finds out by itself. */
let origin = ''
vi.mock('@/services/hosts', () => ({ apiHost: () => origin, productionApiHost: () => origin }))
vi.mock('vue-router', () => ({ useRouter: () => ({}), useRoute: () => ({}) }))

vi.stubGlobal('document', new EventTarget())

const app = createApp({}).use(createPinia().use(resettable))
let server: Server
let losesAnswers = false
const asked: string[] = []
let frame: EffectScope

beforeAll(async () => {
  server = createServer((request, response) => {
    if (losesAnswers && request.method !== 'GET') response.end = () => response.destroy()
    asked.push(`${request.method} ${request.url}`)
    void answer(request, response, () => response.end())
  })
  await new Promise<void>((resolve) => server.listen(0, resolve))
  origin = `http://localhost:${(server.address() as AddressInfo).port}`
  const users = { teacher: { bookingLimitMax: 0 } }
  await post('/local/school', { isCalendarEmpty: true, users })
  provideSession()
})
afterAll(() => server.closeAllConnections())

const post = (path: string, body: object) =>
  fetch(origin + path, {
    method: 'POST',
    headers: { 'content-type': 'application/json', authorization: `Bearer ${useAuthStore().authToken}` },
    body: JSON.stringify(body),
  })

async function openAs(username: string) {
  const auth = useAuthStore()
  frame?.stop()
  auth.removeSessionData()
  await auth.login({ username, password: 'fahrschule', platform: 'web' })
  await auth.getAuthUser()
  await useSchoolStore().load()
  frame = effectScope()
  app.runWithContext(() => frame.run(useAppListeners))
}

const id = 5
const drive = { duration: 45, teacherId: 1, licenseId: 4, lessonTypeId: 1, studentsIds: [id] }
const book = (type: 'manual_funded' | 'manual_withdrawn', amount: number) =>
  StudentsApi.manualUpdateBalance(id, { type, amount, note: '' })

it('what moves a balance shows in the window that has caused it', async () => {
  await openAs('admin')
  await SchoolDataLoader.load({ only: ['s'] })
  let lesson = 0
  let service: number | string = 0
  const writes: [what: string, write: () => Promise<unknown>][] = [
    [
      'a deposit that is answered after the next one of a colleague',
      async () => {
        await post('/local/slow', { what: 'answers' })
        const own = book('manual_funded', 40)
        await post(`/api/v1/students/${id}/update-manual-balance`, {
          _method: 'PUT',
          type: 'manual_funded',
          amount: 5,
        })
        await own
        await post('/local/slow', {})
      },
    ],
    ['a deposit', () => book('manual_funded', 400)],
    ['a refund', () => book('manual_withdrawn', 20)],
    [
      'a deposit whose answer is lost',
      async () => {
        losesAnswers = true
        expect(await book('manual_funded', 30)).toBeNull()
        losesAnswers = false
      },
    ],
    [
      'a lesson booked',
      async () => {
        const answer = await AppointmentsApi.store({ ...drive, start: '2020-03-05 10:00:00' }, 'PRACTICE')
        const { items } = answer && 'items' in answer.data ? answer.data : { items: [] }
        lesson = AppointmentEntity.insert(items)[0]!.id
      },
    ],
    [
      'shortened',
      () =>
        AppointmentsApi.update(
          { ...drive, id: lesson, start: '2020-03-05 10:00:00', duration: 30 } as object,
          'PRACTICE',
        ),
    ],
    ['archived', () => AppointmentsApi.delete(lesson, 'PRACTICE')],
    ['restored', () => AppointmentsApi.restore(lesson, 'PRACTICE')],
    [
      'refunded',
      async () => {
        await AppointmentsApi.set_missed_status(lesson)
        await AppointmentsApi.refund_practice(lesson, { amount: 10 })
      },
    ],
    [
      'a service',
      async () => {
        const answer = await StudentsApi.createService(id, {
          description: 'Lehrbuch',
          date: '2020-03-05',
          price: 12,
          taxRate: 7,
        })
        service = answer ? answer.data.id : 0
      },
    ],
    ['a service deleted', () => StudentsApi.deleteService(id, service)],
    [
      'a theory exam, which others sit too',
      async () => {
        const exam = { licenseId: 4, lessonTypeId: 12, duration: 90, studentsIds: [id, 6, 7] }
        const answer = await AppointmentsApi.store({ ...exam, start: '2020-03-06 10:00:00' }, 'THEORY')
        const { items } = answer && 'items' in answer.data ? answer.data : { items: [] }
        lesson = AppointmentEntity.insert(items)[0]!.id
      },
    ],
    ['the exam deleted', () => AppointmentsApi.deleteMultiple({ appointmentsIds: [lesson] })],
    [
      'a card payment',
      async () => {
        const intent = await TerminalApi.createPaymentIntent({ amount: 30, student: id, clientName: null })
        const [payment = ''] = intent ? intent.data.client_secret.split('_secret_') : []
        await TerminalApi.capturePaymentIntent(payment, id)
      },
    ],
  ]
  for (const [what, write] of writes) {
    const before = StudentEntity.find(id)!.balance
    await write()
    const answer = await StudentsApi.practiceRequests(id)
    const balance = answer && answer.data.totalBalance
    expect(balance, what).not.toBe(before)
    await vi.waitFor(() => expect(StudentEntity.find(id)!.balance, what).toBe(balance))
  }
})

it('lessons of many students that are deleted together are asked about once', async () => {
  await openAs('admin')
  await SchoolDataLoader.load({ only: ['s'] })
  const students = StudentEntity.all()
    .filter(({ quorvia, priceCategoryId }) => quorvia && priceCategoryId)
    .slice(0, 30)
  const ids: number[] = []
  for (const [index, student] of students.entries()) {
    const start = `2020-04-${String(index + 1).padStart(2, '0')} 10:00:00`
    const answer = await AppointmentsApi.store({ ...drive, start, studentsIds: [student.id] }, 'PRACTICE')
    if (answer && 'items' in answer.data) ids.push(AppointmentEntity.insert(answer.data.items)[0]!.id)
  }
  const last = students.at(-1)!
  await vi.waitFor(() => expect(StudentEntity.find(last.id)!.balance).toBeLessThan(last.balance!))
  asked.splice(0)
  await AppointmentsApi.deleteMultiple({ appointmentsIds: ids })
  await vi.waitFor(() =>
    expect(students.map(({ id }) => StudentEntity.find(id)?.balance)).toEqual(
      students.map(({ balance }) => balance),
    ),
  )
  expect(asked.filter((one) => one.includes('/students'))).toHaveLength(1)
})

it('a learner who asks for a lesson sees the money that it holds', async () => {
  await openAs('student5')
  const before = useAuthStore().currentUser!.availableBalance
  await AppointmentsApi.store({ ...drive, start: '2058-03-05 10:00:00' }, 'PRACTICE')
  await vi.waitFor(() => expect(useAuthStore().currentUser!.availableBalance).toBeLessThan(before!))
})
