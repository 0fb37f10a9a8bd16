import { expect, test } from 'vitest'
import { sanitizeRequest } from './recording'
import { isSigned } from './updater'

const base64 = (bytes: ArrayBuffer) => btoa(String.fromCharCode(...new Uint8Array(bytes)))

test("only a bundle signed with the makers' key runs", async () => {
  const algorithm = { name: 'ECDSA', namedCurve: 'P-256' }
  const { privateKey, publicKey } = await crypto.subtle.generateKey(algorithm, true, ['sign', 'verify'])
  const key = base64(await crypto.subtle.exportKey('spki', publicKey))
  const archive = crypto.getRandomValues(new Uint8Array(32))
  const signature = base64(await crypto.subtle.sign({ ...algorithm, hash: 'SHA-256' }, privateKey, archive))
  const bundle = { id: '1', version: '9.0.0', checksum: base64(archive.buffer), signature }

  expect(await isSigned(bundle, key)).toBe(true)
  expect(await isSigned({ ...bundle, checksum: base64(new Uint8Array(32).buffer) }, key)).toBe(false)
  expect(await isSigned({ ...bundle, signature: undefined }, key)).toBe(false)
  expect(await isSigned({ ...bundle, signature: 'no base64!' }, key)).toBe(false)
  expect(await isSigned(bundle, '')).toBe(false)
})

test.each([
  ['/api/login', undefined],
  ['/api/user?student=3', undefined],
  ['/api/user/settings/reset-password', undefined],
  ['/api/other-accounts', undefined],
  ['/api/students', '{"name":"Ada"}'],
])('a recording of %s keeps the body %s', (url, kept) => {
  const request = { url, method: 'POST', headers: {}, body: '{"name":"Ada"}' }
  expect(sanitizeRequest(request).body).toBe(kept)
})

test('a recording holds no token', () => {
  const { url, headers } = sanitizeRequest({
    url: '/login-as?accessToken=abc&user=4&password=secret',
    method: 'GET',
    headers: { Authorization: 'Bearer abc', 'X-Socket-Id': '1.2', Accept: 'text/html' },
  })
  expect(url).toBe('/login-as?accessToken=&user=4&password=')
  expect(headers).toEqual({
    Authorization: 'Bearer ***SANITIZED***',
    'X-Socket-Id': undefined,
    Accept: 'text/html',
  })
})
