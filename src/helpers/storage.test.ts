import { afterEach, expect, it, vi } from 'vitest'
import { storage } from './storage'

const device = localStorage
afterEach(() => void vi.stubGlobal('localStorage', device))

const isNumber = (entry: unknown) => typeof entry === 'number'
const read = () => [
  storage.get('key'),
  storage.flag('key', true),
  storage.oneOf('key', ['DAY', 'WEEK'], 'WEEK'),
  storage.list('key', isNumber),
]

it.each([
  ['undefined', ['undefined', true, 'WEEK', []]],
  ['{"0":1}', ['{"0":1}', true, 'WEEK', []]],
  ['[1,null,"2",3]', ['[1,null,"2",3]', true, 'WEEK', [1, 3]]],
  ['false', ['false', false, 'WEEK', []]],
  ['DAY', ['DAY', true, 'DAY', []]],
])('of %s only what can be read counts', (stored, expected) => {
  storage.set('key', stored)
  expect(read()).toEqual(expected)
})

it('a device that refuses its storage is like a new one', () => {
  vi.stubGlobal('localStorage', undefined)
  storage.set('key', true)
  storage.remove('key')
  storage.clear()
  expect(read()).toEqual([null, true, 'WEEK', []])
})
