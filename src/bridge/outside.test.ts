import { expect, onTestFinished, test, vi } from 'vitest'
import { settings } from '@/settings'
import { sanitizeRequest } from './recording'
import { onBundle } from './updater'

const base64 = (bytes: ArrayBuffer) => btoa(String.fromCharCode(...new Uint8Array(bytes)))

test("only a bundle signed with the makers' key reaches the program", async () => {
  const algorithm = { name: 'ECDSA', namedCurve: 'P-256' }
  const { privateKey, publicKey } = await crypto.subtle.generateKey(algorithm, true, ['sign', 'verify'])
  const archive = crypto.getRandomValues(new Uint8Array(32))
  const signature = base64(await crypto.subtle.sign({ ...algorithm, hash: 'SHA-256' }, privateKey, archive))
  const bundle = { id: '1', version: '9.0.0', checksum: base64(archive.buffer), signature }

  const addListener = vi.fn()
  globalThis.quorviaTestDevice = {
    platform: 'android',
    LiveUpdate: { addListener, notifyAppReady: async () => {} },
  }
  const told = vi.spyOn(console, 'error').mockImplementation(() => {})
  onTestFinished(() => {
    globalThis.quorviaTestDevice = undefined
    settings.bundleKey = ''
    told.mockRestore()
  })
  const received = vi.fn()
  await onBundle(received)
  const announce = addListener.mock.lastCall?.[1] as (event: object) => Promise<void>

  await announce({ bundle })
  settings.bundleKey = base64(await crypto.subtle.exportKey('spki', publicKey))
  await announce({ bundle: { ...bundle, checksum: base64(new Uint8Array(32).buffer) } })
  await announce({ bundle: { ...bundle, signature: undefined } })
  await announce({ bundle: { ...bundle, signature: 'no base64!' } })
  expect(received).not.toHaveBeenCalled()
  expect(told).toHaveBeenCalledTimes(4)

  await announce({ bundle })
  expect(received).toHaveBeenCalledExactlyOnceWith(bundle)
})

test.each([
  ['/api/login', undefined],
  ['/api/user?student=3', undefined],
  ['/api/user/settings/reset-password', undefined],
  ['/api/other-accounts', undefined],
  ['/api/students/4/documents/one-time-password', undefined],
  ['/api/redazidovurez/student-credentials', undefined],
  ['/api/school', undefined],
  ['/api/school/settings', undefined],
  ['/api/school/settings/click-and-learn', undefined],
  ['/api/students', '{"name":"Ada"}'],
])('a recording of %s keeps the body %s', (url, kept) => {
  const request = { url, method: 'POST', headers: {}, body: '{"name":"Ada"}' }
  expect(sanitizeRequest(request).body).toBe(kept)
})

test('a recording holds no token', () => {
  const { url, headers } = sanitizeRequest({
    url: '/login-as?accessToken=abc&user=4&password=secret',
    method: 'GET',
    headers: { authorization: 'Bearer abc', 'X-Socket-Id': '1.2', Accept: 'text/html' },
  })
  expect(url).toBe('/login-as?accessToken=&user=4&password=')
  expect(headers).toEqual({
    authorization: 'Bearer ***SANITIZED***',
    'X-Socket-Id': undefined,
    Accept: 'text/html',
  })
})
