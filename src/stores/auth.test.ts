import { createPinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { createApp } from 'vue'
import { startRecording } from '@/bridge/recording'
import { UserApi, type UserRecord } from '@/services/UserApi'
import { useAuthStore } from './auth'
import { resettable } from './reset'
import { useSchoolStore } from './school'

vi.mock('@/realtime/RealtimeClient', () => ({ RealtimeClient: { connect() {}, disconnect() {} } }))
vi.mock('@/bridge/recording', () => ({ startRecording: vi.fn(async () => {}) }))

beforeEach(() => void createApp({}).use(createPinia().use(resettable)))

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
