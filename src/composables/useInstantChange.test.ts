import { beforeEach, expect, test, vi } from 'vitest'
import { License } from '@/entities'
import { EventBus } from '@/helpers/EventBus'
import { question } from '@/helpers/questions'
import { ServiceError } from '@/services/answers'
import { useInstantChange } from './useInstantChange'

beforeEach(() => void License.create({ id: 1, name: 'stored', icon: 'car' }))

const answer = { status: 200, headers: {}, data: null }
const outcomes = {
  accepted: () => Promise.resolve(answer),
  refused: () => Promise.reject(new ServiceError(422, {})),
  lost: () => Promise.resolve(false as const),
}
type Outcome = keyof typeof outcomes

test.each<[Outcome, Outcome, string]>([
  ['accepted', 'accepted', 'third'],
  ['accepted', 'refused', 'first'],
  ['refused', 'accepted', 'third'],
  ['refused', 'refused', 'stored'],
  ['lost', 'accepted', 'third'],
  ['lost', 'refused', 'read anew'],
])('of three wishes the last follows the first: %s and %s leave the %s one', async (first, last, shown) => {
  const sent: unknown[] = []
  const { change, isBusyWith } = useInstantChange(License, {
    send({ icon }: License, { name }) {
      sent.push([name, icon])
      return outcomes[sent.length === 1 ? first : last]()
    },
  })
  const readAnew = vi.fn(() => void License.update(1, { name: 'read anew' }))
  EventBus.on('news-missed', readAnew)
  const ending = ['first', 'second', 'third'].map((name) => {
    const ended = change(1, { name })
    expect([License.find(1)?.name, isBusyWith(1), isBusyWith(2)]).toEqual([name, true, false])
    return ended
  })
  // What others change meanwhile stays.
  License.update(1, { icon: 'bus' })
  expect(await Promise.all(ending)).toEqual(Array(3).fill(last === 'accepted'))
  EventBus.off('news-missed', readAnew)
  expect(sent).toEqual([
    ['first', 'car'],
    ['third', 'bus'],
  ])
  expect(License.find(1)).toMatchObject({ name: shown, icon: 'bus' })
})

test('what is read while a wish is being saved leaves it on screen', async () => {
  let save = (_: typeof answer) => {}
  const { change } = useInstantChange(License, {
    send: () => new Promise<typeof answer>((resolve) => (save = resolve)),
  })
  const ended = change(1, { name: 'wished' })
  License.insert(await question(Promise.resolve({ id: 1, name: 'stored', icon: 'bus' })))
  expect(License.find(1)).toMatchObject({ name: 'wished', icon: 'bus' })
  save(answer)
  expect(await ended).toBe(true)
})
