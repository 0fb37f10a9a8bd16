/*
 * Checks the arithmetic of dragging in the calendar: minutes snap to units and stay within the
 * day, and pixels decide between click and drag and find the column.
 */
import { describe, expect, it } from 'vitest'
import { columnAt, drawnSpan, isDrag, movedStart, resizedSpan } from './drag'
import { minuteOf, timeText } from './wallClock'

describe('an appointment that is drawn', () => {
  // The pressed unit is always covered whole: from 10:15 up to 09:50 the end stays 10:30. An end
  // at midnight reads 00:00.
  it.each([
    ['downwards', '10:07', '10:20', 15, '10:00-10:30'],
    ['upwards', '10:20', '09:50', 15, '09:45-10:30'],
    ['upwards from a unit line', '10:15', '09:50', 15, '09:45-10:30'],
    ['by a click', '10:20', '10:20', 15, '10:15-10:30'],
    ['by a tap', '14:40', '14:40', 30, '14:30-15:00'],
    ['past the end of the day', '23:20', '25:10', 15, '23:15-00:00'],
  ])('%s covers whole units', (_, press, pointer, unit, expected) => {
    const { from, to } = drawnSpan(minuteOf(press), minuteOf(pointer), unit)
    expect(`${timeText(from)}-${timeText(to)}`).toBe(expected)
  })

  it('stays in the day above its top edge', () => {
    expect(drawnSpan(20, -40, 15)).toEqual({ from: 0, to: 30 })
  })
})

describe('an appointment that is moved', () => {
  // 607 / 15 rounds to 40 and 608 / 15 to 41. With 50 minutes the latest start is 1390, taken down
  // to the unit at 1380, 23:00.
  it.each([
    ['to the quarter before', 607, 45, '10:00'],
    ['to the quarter after', 608, 45, '10:15'],
    ['above the day', -50, 45, '00:00'],
    ['below the day', 1430, 45, '23:15'],
    ['below the day with an odd length', 1430, 50, '23:00'],
  ])('%s starts on a unit', (_, top, duration, expected) => {
    expect(timeText(movedStart(top, duration, 15))).toBe(expected)
  })
})

describe('an end that is drawn', () => {
  // An end drawn past the other stops one unit before it, so the span never turns round or becomes
  // empty.
  it.each([
    ['from', '08:20', '08:15-12:00'],
    ['from', '13:00', '11:45-12:00'],
    ['to', '11:10', '10:00-11:15'],
    ['to', '09:00', '10:00-10:15'],
    ['to', '25:00', '10:00-00:00'],
  ] as const)('%s %s leaves the other where it is', (end, pointer, expected) => {
    const { from, to } = resizedSpan({ from: 600, to: 720 }, end, minuteOf(pointer), 15)
    expect(`${timeText(from)}-${timeText(to)}`).toBe(expected)
  })
})

it('a trembling click is no drag', () => {
  // Exactly 10 pixels still count as a click; each direction is measured by itself.
  expect(isDrag({ x: 100, y: 100 }, { x: 103, y: 90 })).toBe(false)
  expect(isDrag({ x: 100, y: 100 }, { x: 100, y: 111 })).toBe(true)
})

// A left edge belongs to its own column, and left of the first one the pointer counts as in column
// 0.
it.each([
  [40, 0],
  [50, 0],
  [149, 0],
  [150, 1],
  [990, 2],
])('the pointer at %i px is over column %i', (x, column) => {
  expect(columnAt(x, [50, 150, 250])).toBe(column)
})
