import { expect, test } from 'vitest'
import { sanitizeRequest } from './recording'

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
  ['/api/terminal/connection-token', undefined],
  ['/api/terminal/payment-intent', undefined],
  ['/api/account-linking-code', undefined],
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
