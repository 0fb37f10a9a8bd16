import { expect, it } from 'vitest'
import { figure } from './texts'

it.each([
  [3.25, 1, '3,25'],
  ['3.30', 1, '3,3'],
  ['0.0', 1, '0,0'],
  [0, 2, '0'],
  ['', 1, ''],
  ['—', 1, '—'],
])('%j with at least %i decimals reads %j', (value, decimals, text) => {
  expect(figure(value, decimals)).toBe(text)
})
