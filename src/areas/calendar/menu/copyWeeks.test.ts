/*
 * Checks when a week counts as copied, given the records of that week and the next.
 */
import { expect, it } from 'vitest'
import { isWeekCopied } from './copyWeeks'

const slot = (start: string, isRequested = false) => ({ id: 1, type: 'OFFTIME' as const, start, isRequested })
const monday = slot('2026-12-14 08:00:00')
const friday = slot('2026-12-18 08:00:00')

// With 25 December excepted, Friday the 18th needs no copy, so Monday's on the 21st is enough.
it.each([
  ['nothing follows', [monday], false],
  ['one of two follows', [monday, friday, slot('2026-12-21 08:00:00')], false],
  ['all follow but on the holiday', [monday, friday, slot('2026-12-21 08:00:00')], true, ['2026-12-25']],
  ['what was asked for is not copied', [slot('2026-12-15 08:00:00', true)], false],
])('a week counts as copied: %s', (_, records, expected, exceptedDays: string[] = []) => {
  expect(isWeekCopied(records, '2026-12-14', exceptedDays)).toBe(expected)
})
