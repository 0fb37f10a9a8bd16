import { createPinia } from 'pinia'
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { createApp } from 'vue'
import { startRecording } from '@/bridge/recording'
import * as entities from '@/entities/all'
import { EventBus } from '@/helpers/EventBus'
import type { StudentRecord } from '@/services/StudentsApi'
import { UserApi, type UserRecord } from '@/services/UserApi'
import { RealtimeClient } from '@/realtime/RealtimeClient'
import { useAuthStore } from './auth'
import { resettable } from './reset'
import { useSchoolStore } from './school'

vi.mock('@/realtime/RealtimeClient', () => ({ RealtimeClient: { connect: vi.fn(), disconnect: vi.fn() } }))
vi.mock('@/bridge/recording', () => ({ startRecording: vi.fn(async () => {}) }))

beforeEach(() => void createApp({}).use(createPinia().use(resettable)))

type Store = { $state: Record<string, unknown> }
type EntityType = { insert(row: object): unknown; all(): unknown[] }
const modules = import.meta.glob<Record<string, unknown>>(
  ['/src/stores/*.ts', '/src/**/use*Store.ts', '!/src/**/*.test.ts'],
  { eager: true },
)

it('signing out leaves nothing behind, in no store, entity type or storage', () => {
  const stores = Object.values(modules)
    .flatMap((module) => Object.entries(module))
    .filter(([name]) => /^use\w+Store$/.test(name))
    .map(([, use]) => (use as () => Store)())
  expect(stores.length).toBeGreaterThan(5)

  for (const { $state } of stores)
    for (const name of [...Object.keys($state), 'sentLater']) $state[name] = 'of the last user'
  const types = Object.values(entities) as unknown as EntityType[]
  for (const type of types) type.insert({ id: 1 })
  entities.Notification.state.totalUnreadCount = 7
  localStorage.setItem('anything', 'of the last user')

  useAuthStore().removeSessionData()
  expect(JSON.stringify(stores.map(({ $state }) => $state))).not.toContain('of the last user')
  expect(types.filter((type) => type.all().length)).toEqual([])
  expect(entities.Notification.state.totalUnreadCount).toBe(0)
  expect(localStorage.length).toBe(0)
  expect(RealtimeClient.disconnect).toHaveBeenCalledOnce()
  expect(RealtimeClient.connect).not.toHaveBeenCalled()
})

it('the balance of a child stays out of the parent’s own record', () => {
  const auth = useAuthStore()
  auth.authUser = { id: 4, type: 'elter', language: 'de' } as UserRecord
  auth.parentSelectedStudent = { id: 1, balance: 10 } as StudentRecord
  auth.userUpdate({ balance: 25, language: 'en' })
  expect(auth.authUser).toEqual({ id: 4, type: 'elter', language: 'en' })
  expect(auth.currentUser).toMatchObject({ balance: 25, language: 'en' })
})

it('a parent’s account begins without the child that another parent had chosen', () => {
  const auth = useAuthStore()
  auth.setParentSelectedStudentId(7)
  auth.switchAccount({ accessToken: 'other', type: 'elter' })
  expect(localStorage.getItem('parentSelectedStudentId')).toBeNull()
})

it('a session that begins over another takes nothing of it along', () => {
  const auth = useAuthStore()
  const school = useSchoolStore()
  auth.setAccessToken('old')
  auth.setParentSelectedStudentId(7)
  auth.sessionExpired = true
  school.set({ name: 'Fahrschule Eins' })

  auth.beginSession('new')
  expect(auth).toMatchObject({ authToken: 'new', parentSelectedStudentId: null, sessionExpired: false })
  expect(school.name).toBe('')
  expect([localStorage.length, localStorage.getItem('accessToken')]).toEqual([1, 'new'])
})

it('a window ends only its own session, and goes on with the one that another has begun', () => {
  const auth = useAuthStore()
  auth.beginSession('old')
  localStorage.setItem('accessToken', 'of another window')
  auth.removeSessionData()
  expect([auth.authToken, localStorage.getItem('accessToken')]).toEqual(Array(2).fill('of another window'))
})

it('a stream of news has the record read once, when it ends', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const asked = vi.fn()
  EventBus.on('reload-user', asked)
  onTestFinished(() => EventBus.off('reload-user', asked))
  const auth = useAuthStore()
  auth.authToken = 'mine'
  let answer = (_: Awaited<ReturnType<typeof UserApi.load>>) => {}
  vi.spyOn(UserApi, 'load').mockReturnValue(new Promise((resolve) => (answer = resolve)))
  const read = auth.loadAuthUser()
  vi.advanceTimersByTime(10_000)
  auth.checkCounts()
  answer(false)
  await read
  for (let news = 0; news < 60; news++) {
    vi.advanceTimersByTime(1000)
    auth.checkCounts()
  }
  expect(asked).not.toHaveBeenCalled()
  vi.advanceTimersByTime(10_000)
  expect(asked).toHaveBeenCalledOnce()

  // By now the record was read long ago: each is a further one.
  auth.checkCounts()
  vi.advanceTimersByTime(10_000)
  expect(asked).toHaveBeenCalledOnce()
})

it('records each session that asks for it, from its sign-in on', async () => {
  const data = { userId: 5, isLoggingEnabled: true } as UserRecord
  vi.spyOn(UserApi, 'load').mockResolvedValue({ status: 200, headers: {}, data })
  const auth = useAuthStore()
  for (const token of ['first', 'second']) {
    auth.beginSession(token)
    await auth.getAuthUser()
    await auth.getAuthUser()
  }
  await vi.waitFor(() => expect(startRecording).toHaveBeenCalledTimes(2))
})
