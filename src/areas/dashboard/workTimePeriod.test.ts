import { expect, test } from 'vitest'
import { workTimePeriod } from './workTimePeriod'

test.each([
  ['week', '2024-12-15', '09 - 15 Dezember'],
  ['week', '2024-12-30', '30 Dezember - 05 Januar'],
  ['week', '2024-05-05', '29 April - 05 Mai'],
  ['month', '2024-12-30', 'Dezember 2024'],
] as const)('the %s of %s is %s', (range, day, text) => {
  expect(workTimePeriod(range, day)).toBe(text)
})
