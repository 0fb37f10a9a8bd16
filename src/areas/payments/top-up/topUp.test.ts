/*
 * Checks which amounts can be paid, which debt is filled in and how the app's session reaches the
 * web program. For the last, the script of the real login page runs in a context of its own, with
 * a fake location and localStorage, so both ends of the address are tested together.
 */
import { readFileSync } from 'node:fs'
import { runInNewContext } from 'node:vm'
import { expect, it } from 'vitest'
import { debtOf, isPayable } from './amounts'
import { handOffAddress } from './handOff'

it.each([
  [null, false],
  [0, false],
  [0.99, false],
  [1, true],
  [1234.5, true],
  [10000.01, false],
])('an amount of %j can be paid: %j', (amount, payable) => {
  expect(isPayable(amount)).toBe(payable)
})

it('a reminder brings the debt along, and nothing else does', () => {
  expect([debtOf('-45.50', 'true'), debtOf(-45.5, undefined), debtOf(20, 'true')]).toEqual([
    45.5,
    undefined,
    undefined,
  ])
})

/** What the page that takes over the app's session does with an address. */
function handOver(address: string, stored: Record<string, string> = { accessToken: 'old' }) {
  // The path is relative to the directory the tests run from. The page needs a script tag without
  // attributes, or exec finds nothing and this throws.
  const script = /<script>([\s\S]*)<\/script>/.exec(readFileSync('public/payment-login.html', 'utf8'))![1]!
  const { search, hash } = new URL(address)
  let next = ''
  const localStorage = {
    setItem: (key: string, value: string) => (stored[key] = value),
    removeItem: (key: string) => delete stored[key],
  }
  // Notes the target instead of going there.
  const location = { search, hash, replace: (to: string) => (next = to) }
  runInNewContext(script, { location, localStorage, URLSearchParams })
  return { next, stored }
}
const origin = 'https://app.example.com'

it('the session of the app pays on, for the child, and what came in an address adds nothing to it', () => {
  // The '&' and '#' must stay part of the reason: neither may the child become 5, nor the fragment
  // begin early.
  const query = { prefill: 'true', reason: 'x&studentId=5#a' }
  const address = handOffAddress({ origin, platform: 'ios', token: 'a+b/c=', studentId: 2, query })
  // 'a%2Bb' is how the token begins once it is encoded.
  expect(new URL(address).search).not.toContain('a%2Bb')
  const { next, stored } = handOver(address)
  expect(stored).toEqual({ accessToken: 'a+b/c=', parentSelectedStudentId: '2' })
  // The next address may be a bare path, which URL can parse only with a base.
  expect(Object.fromEntries(new URL(next, origin).searchParams)).toEqual({ platform: 'ios', ...query })
})

// In the second case accessToken also appears as the value of another parameter, which must not
// pass for a token.
it.each<[what: string, path: string, next: string, stored: object]>([
  ['no token', '?platform=ios', '/login', { accessToken: 'old' }],
  ['an empty token', '?accessToken=&reason=accessToken', '/login', { accessToken: 'old' }],
  [
    'the token of an older app',
    '?accessToken=new&studentId=3',
    '/pay',
    { accessToken: 'new', parentSelectedStudentId: '3' },
  ],
])('with %s it goes on to the right page', (_, path, next, stored) => {
  // The default session is created anew for each call, so no case sees what another has stored.
  expect(handOver(`${origin}/payment-login.html${path}`)).toEqual({ next, stored })
})
