import { expect, it } from 'vitest'
import type { UserType } from '@/entities/viewer'
import { appearance, daysOf, pageAfter } from './conversation'

const person = (userId: number, type: UserType, firstName: string) => ({
  userId,
  type,
  firstName,
  lastName: 'Petersen',
  avatar: `${firstName}.png`,
})
const karin = person(1, 'school-administrator', 'Karin')
const tom = person(5, 'school-administrator', 'Tom')
const jens = person(2, 'teacher', 'Jens')
const mia = person(3, 'student', 'Mia')
const school = { name: 'Nordlicht', avatar: 'school.png' }
const reader = ({ userId, type }: typeof mia) => ({
  userId,
  isAdministrator: type === 'school-administrator',
  school,
})

it.each([
  ['an administrator', karin, karin, { isOwn: true, party: 1, name: 'Karin Petersen' }],
  ['an administrator and a colleague', karin, tom, { isOwn: true, party: 5, name: 'Tom Petersen' }],
  ['an administrator and a student', karin, mia, { isOwn: false, party: 3, avatar: 'Mia.png' }],
  ['a student', mia, mia, { isOwn: true, party: 3, name: 'Mia Petersen' }],
  ['a student and an instructor', mia, jens, { isOwn: false, party: 2, name: 'Jens Petersen' }],
  [
    'a student and an administrator',
    mia,
    karin,
    { isOwn: false, party: 'school', name: 'Nordlicht', avatar: 'school.png' },
  ],
  ['an instructor and an administrator', jens, tom, { isOwn: false, party: 'school', name: 'Nordlicht' }],
])('side, run and name before %s', (_, viewer, sender, expected) => {
  expect(appearance(reader(viewer), sender)).toMatchObject(expected)
})

it('orders by time, whole days apart, and joins what the school says', () => {
  const people = [karin, tom, mia]
  const message = (id: string, userId: number, ...time: [number, number, number, number]) => ({
    id,
    userId,
    time: new Date(...time).getTime(),
  })
  const messages = [
    message('c', 1, 2026, 11, 31, 23),
    message('a', 3, 2025, 11, 31, 9),
    message('e', 5, 2027, 0, 1, 0),
    message('d', 5, 2026, 11, 31, 23),
    message('b', 3, 2026, 11, 31, 9),
  ]
  const days = daysOf(messages, (userId) =>
    appearance(
      reader(mia),
      people.find((one) => one.userId === userId)!,
    ),
  )
  expect(
    days.map(({ day, runs }) => [day, runs.map((run) => run.messages.map(({ id }) => id).join(''))]),
  ).toEqual([
    ['2025-12-31', ['a']],
    ['2026-12-31', ['b', 'cd']],
    ['2027-01-01', ['e']],
  ])
})

it.each([
  ['nothing moved', [5, 4, 3, 2], 2, 3],
  ['two rows left, as read ones do', [3, 2], 2, 2],
  ['one came', [6, 5, 4, 3, 2], 2, 3],
  ['an older one was opened by its address', [5, 4, 3, 2, 1, 0], 2, 3],
])('the next page when %s', (_, times, oldest, page) => {
  expect(pageAfter(times, oldest, 2)).toBe(page)
})
