import { expect, it } from 'vitest'
import { lessonsAmount } from './workingHours'

const event = (kind: 'normal' | 'special' | 'other', duration: number | null) => ({
  duration,
  isIncludedInNormalDurationTime: kind === 'normal',
  isIncludedInSpecialDurationTime: kind === 'special',
})

it.each([
  ['a double lesson', [event('normal', 90)], { normalLessonDuration: 45 }, 2],
  ['part of a special lesson', [event('special', 30)], { specialLessonDuration: 45 }, 0.7],
  ['a school without lesson lengths', [event('normal', 45), event('special', 45)], {}, 2],
  ['a length of 0', [event('normal', 90)], { normalLessonDuration: 0 }, 2],
  ['what is no lesson', [event('other', 90), event('normal', null)], {}, 0],
])('%s counts as so many lessons', (_, events, lengths, expected) => {
  expect(lessonsAmount(events, lengths)).toBe(expected)
})
