import { expect, test } from 'vitest'
import { unknownHelpers, usedIcons } from '../scripts/slim'

test('every icon and class that the source names exists', () => {
  expect([...usedIcons().unknown, ...unknownHelpers()]).toEqual([])
})
