/*
 * Checks how overlapping appointments share the width of a day, with input such as "A 09:00-10:30"
 * and results as name, left edge and width in rounded percent.
 */
import { describe, expect, it } from 'vitest'
import { overlappedEvents } from './overlapLayout'

/** "A 09:00-10:30" */
function event(text: string) {
  const [name = '', from = '', to = ''] = text.split(/[ -]/)
  // "10:30" gives 630 and "09:00" gives 540, so that appointment lasts 90 minutes.
  const minutes = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3))
  return { name, start: `2026-03-02 ${from}:00`, duration: minutes(to) - minutes(from) }
}

// In the second row C starts when A ends, so it reuses the first column, and two columns of 50 are
// enough for three appointments.
describe('the width that overlapping appointments share', () => {
  it.each([
    ['one after the other', ['A 09:00-10:00', 'B 10:00-11:00'], ['A 0 95', 'B 0 95']],
    [
      'a column taken again as soon as it is free',
      ['A 09:00-10:00', 'B 09:30-10:30', 'C 10:00-11:00'],
      ['A 0 50', 'B 50 50', 'C 0 50'],
    ],
    [
      'a long one beside several',
      ['A 09:00-12:00', 'B 09:00-10:00', 'C 10:00-11:00', 'D 11:00-13:00'],
      ['A 0 50', 'B 50 50', 'C 50 50', 'D 50 50'],
    ],
    [
      'three at once, then one alone',
      ['A 09:00-10:00', 'B 09:00-10:00', 'C 09:30-10:00', 'D 10:00-11:00'],
      ['A 0 33', 'B 33 33', 'C 67 33', 'D 0 95'],
    ],
    ['an empty day', [], []],
  ])('%s', (_, events, expected) => {
    // Thirds are rounded for the comparison: the third column starts at 66.67, which reads 67.
    const placed = overlappedEvents(events.map(event))
    expect(
      placed.map(({ event, left, width }) => `${event.name} ${Math.round(left)} ${Math.round(width)}`),
    ).toEqual(expected)
  })
})
