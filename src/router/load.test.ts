/*
 * Tests `loadSession` with the service calls replaced by spies: overlapping calls share one load,
 * and a session that ends during the load raises no question.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import * as NativeDialogs from '@/helpers/NativeDialogs'
import { ServiceError } from '@/services/answers'
import { SchoolApi, type SchoolRecord } from '@/services/SchoolApi'
import { UserApi, type UserRecord } from '@/services/UserApi'
import { useAuthStore } from '@/stores/auth'
// Loaded with the session; here before the clock runs.
import '@/stores/SchoolDataLoader'
import { loadSession } from './load'

// A new Pinia for each test keeps a user or school loaded by one from counting as loaded in the
// next.
beforeEach(() => {
  setActivePinia(createPinia())
  useAuthStore().authToken = 'token'
})

it('navigations that overlap wait for one load', async () => {
  const answer = <T>(data: T) => ({ status: 200, headers: {}, data })
  const loads = [
    vi.spyOn(UserApi, 'load').mockResolvedValue(answer({ type: 'teacher' } as UserRecord)),
    vi.spyOn(SchoolApi, 'load').mockResolvedValue(answer({ id: 1 } as SchoolRecord)),
    vi.spyOn(SchoolApi, 'getSchoolData').mockResolvedValue(answer({})),
  ]
  expect(await Promise.all([loadSession(), loadSession()])).toEqual([true, true])
  // This call comes after the load has finished and must not start another, so the counts below
  // stay at one each.
  expect(await loadSession()).toBe(true)
  expect(loads.map((load) => load.mock.calls.length)).toEqual([1, 1, 1])
})

it('a session that ends while it loads asks nothing more', async () => {
  const ask = vi.spyOn(NativeDialogs, 'showConfirm').mockResolvedValue(false)
  vi.spyOn(UserApi, 'load').mockImplementation(async () => {
    // The token goes before the error is thrown, so the session is already over when `loadSession`
    // learns of the 401.
    useAuthStore().authToken = null
    throw new ServiceError(401, {})
  })
  // With true the router goes on to `redirectFor`, which answers '/login' for a page that needs a
  // session when there is no token.
  expect(await loadSession()).toBe(true)
  expect(ask).not.toHaveBeenCalled()
})
