/*
 * Checks which lesson types get a card and which colours are sent for lesson types and appointment
 * types.
 */
import { expect, test } from 'vitest'
import { EventType, LessonType } from '@/entities'
import { cardsOf, eventStyles } from './eventStyles'

const lesson = (id: number, name: string, eventTypeId: string, bodyColor: string) =>
  new LessonType({ id, name, eventTypeId, bodyColor, fontColor: '#000000' })

test('each name has one card, each type is sent once, and appointment types look like their first card', () => {
  // The cast only satisfies the type of id; the three ids stay as they are.
  const eventTypes = ['OFFTIME', 'PRACTICE', 'THEORY'].map(
    (id) => new EventType({ id: id as 'OFFTIME', bodyColor: '#111111', fontColor: '#FFFFFF' }),
  )
  const lessonTypes = [
    lesson(1, 'normal', 'PRACTICE', '#AAAAAA'),
    lesson(2, 'normal', 'PRACTICE', '#BBBBBB'),
    lesson(3, 'night', 'PRACTICE', '#CCCCCC'),
  ]
  // Lesson 2 shares its name with lesson 1 and so has no card.
  expect(cardsOf(lessonTypes, 'PRACTICE').map(({ id }) => id)).toEqual([1, 3])
  const sent = eventStyles(eventTypes, lessonTypes)
  // PRACTICE takes the colours of lesson 1, its first card. The other two have no lesson types and
  // keep their own.
  expect(sent.eventTypes).toEqual([
    { id: 'OFFTIME', bodyColor: '#111111', fontColor: '#FFFFFF' },
    { id: 'PRACTICE', bodyColor: '#AAAAAA', fontColor: '#000000' },
    { id: 'THEORY', bodyColor: '#111111', fontColor: '#FFFFFF' },
  ])
  // Lesson 2 is still sent with its own colour, although it has no card.
  expect(sent.lessonTypes.map(({ bodyColor }) => bodyColor)).toEqual(['#AAAAAA', '#BBBBBB', '#CCCCCC'])
})
