/*
 * Sends requests through both API clients with the adapter of axios replaced, so that headers,
 * query, body, parsing and refusals run as they do in the app and just the network is left out. A
 * test sets `answer` to what comes back, sends a request, then looks at its result, at `sent`, the
 * config that last reached the adapter, or at the auth store and the snackbars. Both variables are
 * shared by the whole module, so the set-up before each test restores an answer of status 200,
 * along with new stores and no snackbars.
 */
import axios, { AxiosError, type InternalAxiosRequestConfig } from 'axios'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, it } from 'vitest'
import { Snackbar } from '@/entities'
import type { UserRecord } from '@/services/UserApi'
import { useAuthStore } from '@/stores/auth'
import { provideSession } from '@/stores/session'
import { ServiceError } from './answers'
import { ApiClient, ApiClientV2 } from './http'

let sent: InternalAxiosRequestConfig
/** What the service answers; nothing at all without it. */
let answer: { status: number; data: unknown } | undefined

// Axios leaves the judging of a status to its adapter, so this one must throw for 400 and above
// itself. An error with a response becomes a `ServiceError` in `exchange`; one without stays an
// `AxiosError`, which version 1 turns into `false`.
axios.defaults.adapter = async (config) => {
  sent = config
  if (!answer) throw new AxiosError('Network Error', 'ERR_NETWORK', config)
  const response = { ...answer, headers: {}, statusText: '', config }
  if (answer.status >= 400) throw new AxiosError('refused', undefined, config, null, response)
  return response
}

beforeEach(() => {
  setActivePinia(createPinia())
  provideSession()
  Snackbar.deleteAll()
  answer = { status: 200, data: {} }
})

/**
 * Hands back the error as a value. An answered request, even one with `false`, becomes undefined
 * here and fails the expectation.
 */
const refusal = async (request: Promise<unknown>) => {
  const error: unknown = await request.then(
    () => undefined,
    (reason: unknown) => reason,
  )
  expect(error).toBeInstanceOf(ServiceError)
  return error as ServiceError
}

it('an answer belongs to whom it was asked for: it is none for another child, or after signing out', async () => {
  const auth = useAuthStore()
  auth.$patch({ authToken: 'token', authUser: { type: 'elter' } as UserRecord, parentSelectedStudentId: 7 })
  // The empty change is the control, after which the read keeps its answer. The changes add up:
  // the last round asks for child 8 and then loses its token.
  for (const change of [{}, { parentSelectedStudentId: 8 }, { authToken: null }]) {
    // Both requests take their headers during the call, before the patch, so their answers meet a
    // changed session. A write keeps its answer even then, as it has been done.
    const [read, saved] = [ApiClient.get('/x'), ApiClient.put('/x')]
    auth.$patch(change)
    expect([Boolean(await read), Boolean(await saved)]).toEqual([!Object.keys(change).length, true])
  }
})

describe('a request', () => {
  it('writes lists, records, switches and nothing for null into its query', async () => {
    await ApiClient.get('/x', {
      params: { ids: [1, 2], filters: { isPaid: false, from: null }, name: 'Ä&B' },
    })
    // The captured config still holds the serializer, so this is the query as it would be sent.
    // `from` is null and does not appear.
    expect(decodeURIComponent(axios.getUri(sent).replace(/.*\?/, ''))).toBe(
      'ids[]=1&ids[]=2&filters[isPaid]=false&name=Ä&B',
    )
  })

  it('carries a body also when it deletes, and a form as it is', async () => {
    await ApiClient.delete('/x', { id: 5 })
    // The adapter sees the body after axios has turned it into JSON; a form passes through as the
    // same object.
    expect(sent.data).toBe('{"id":5}')
    const form = new FormData()
    await ApiClient.post('/x', form)
    expect(sent.data).toBe(form)
  })

  it.each([
    ['nobody', null, undefined, []],
    ['a student', 'student', 7, ['Authorization']],
    ['a parent', 'elter', null, ['Authorization']],
    ['a parent acting for a child', 'elter', 7, ['Authorization', 'X-Student-Id']],
  ])('speaks for %s', async (_, type, child, expected) => {
    const auth = useAuthStore()
    if (type) Object.assign(auth, { authToken: 'token', authUser: { type }, parentSelectedStudentId: child })
    await ApiClient.get('/x')
    // No row expects X-Socket-Id; it is in the list so that its presence would be noticed.
    const names = ['Authorization', 'X-Socket-Id', 'X-Student-Id'].filter((name) => sent.headers.has(name))
    expect(names).toEqual(expected)
    expect(sent.headers.get('Accept-Language')).toBe('de')
  })
})

describe('a refusal', () => {
  const data = { message: 'Nein.', errors: { name: ['Fehlt.'] }, overlap: [1] }

  it.each([
    [422, false, data, 0],
    [404, false, data, 0],
    [500, false, {}, 1],
    [400, false, {}, 1],
    [500, true, data, 0],
  ])('with status %i is told once (by the caller: %s)', async (status, isToldByCaller, left, messages) => {
    answer = { status, data: { ...data, code: null } }
    // `code` is null and thus dropped in each row. Statuses 422 and 404 leave their reasons to the
    // caller without a snackbar, 500 and 400 are told in one and leave `data` empty, and
    // `isToldByCaller` keeps everything even for a 500.
    expect((await refusal(ApiClient.get('/x', { isToldByCaller }))).data).toEqual(left)
    expect(Snackbar.all()).toHaveLength(messages)
  })

  it('that is no JSON still counts as one', async () => {
    // `parse` throws on a page, which `refusalOf` turns into an empty refusal: the status alone
    // makes it a `ServiceError`.
    answer = { status: 502, data: '<html>Bad gateway</html>' }
    expect(await refusal(ApiClient.get('/x'))).toMatchObject({ status: 502, data: {} })
  })

  it('of a file is read like any other', async () => {
    answer = { status: 422, data: new Blob([JSON.stringify(data)]) }
    expect((await refusal(ApiClient.get('/x', { responseType: 'blob' }))).data).toEqual(data)
  })

  it('ends the session or the parent’s view of a child, and later ones do not take that back', async () => {
    const auth = useAuthStore()
    // Nobody is signed in for this first 401, so there is no session to end.
    answer = { status: 401, data: {} }
    await refusal(ApiClient.get('/x'))
    expect(auth.sessionExpired).toBe(false)
    Object.assign(auth, { authToken: 'token', authUser: { type: 'elter' }, parentSelectedStudentId: 7 })
    await refusal(ApiClient.get('/x'))
    answer = { status: 412, data: {} }
    await refusal(ApiClient.get('/x'))
    answer = { status: 404, data: {} }
    await refusal(ApiClient.get('/x'))
    expect([auth.sessionExpired, auth.restrictedAccess]).toEqual([true, true])
  })

  it.each([401, 412])('with status %i of an earlier session and child ends no later one', async (status) => {
    const auth = useAuthStore()
    Object.assign(auth, { authToken: 'old', authUser: { type: 'elter' }, parentSelectedStudentId: 7 })
    answer = { status, data: {} }
    // The headers are taken here, with the old token and child 7; the refusal is handled after the
    // store has changed.
    const late = refusal(ApiClient.get('/x'))
    Object.assign(auth, { authToken: 'new', parentSelectedStudentId: 8 })
    await late
    expect([auth.sessionExpired, auth.restrictedAccess]).toEqual([false, false])
  })
})

it.each([
  ['nothing', undefined],
  ['the page of a network that wants a sign-in', { status: 200, data: '<html>Willkommen im Hotel</html>' }],
  [
    'such a page in place of a file',
    { status: 200, data: new Blob(['<html></html>'], { type: 'text/html; charset=utf-8' }) },
  ],
  ['a record in place of a file', { status: 200, data: new Blob(['{}'], { type: 'application/json' }) }],
  ['an empty file', { status: 200, data: new Blob([], { type: 'application/pdf' }) }],
])('counts %s as no answer: false, and an error in version 2', async (_, given) => {
  // Undefined makes the adapter throw. The others arrive with status 200 and fail in `parse`: the
  // page by its leading bracket, the files by being empty or by their type.
  answer = given
  expect(await ApiClient.get('/x')).toBe(false)
  await expect(ApiClientV2.get('/x')).rejects.toThrow(AxiosError)
})

it.each([
  ['nothing', '', null],
  ['a word', 'OK', 'OK'],
  ['a picture', 'data:image/png;base64,AAAA', 'data:image/png;base64,AAAA'],
  ['a text in quotes', '"key"', 'key'],
])('takes %s for no answer where a record was asked for, unless there may be none', async (_, sent, data) => {
  // `sent` is the raw body here and hides the variable of the module. An empty body becomes null
  // and the quoted text loses its quotes, yet all four end as null or a string, which a read
  // refuses by default and a write accepts.
  answer = { status: 200, data: sent }
  expect(await ApiClient.get('/x')).toBe(false)
  expect(await ApiClient.get('/x', { isOptional: true })).toMatchObject({ data })
  expect(await ApiClient.delete('/x')).toMatchObject({ data })
  expect(await ApiClient.call('/x', {}, { isOptional: false })).toBe(false)
})

it('waits for an answer, longer for files, but not for ever', async () => {
  await ApiClient.get('/x')
  // Kept now, because the next request overwrites `sent`. The limit is 60,000 ms here and 600,000
  // for the form.
  const limit = sent.timeout
  expect(limit).toBeGreaterThan(0)
  await ApiClient.post('/x', new FormData())
  expect(sent.timeout).toBeGreaterThan(limit!)
})
