import { expect, test } from 'vitest'
import { usedIcons } from '../scripts/slim'

test('every icon that the source names exists', () => {
  expect(usedIcons().unknown).toEqual([])
})
