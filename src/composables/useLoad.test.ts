import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { EventBus } from '@/helpers/EventBus'
import { ServiceError, type Answer } from '@/services/answers'
import { outdated } from './outdated'
import { useLoad } from './useLoad'

const rows = (data: string): Answer<string> => ({ status: 200, headers: {}, data })

it.each<
  [what: string, answers: [turn: number, answer: Answer<string> | false][], shown: string, failed: boolean]
>([
  [
    'an earlier answer that comes late',
    [
      [1, rows('new')],
      [0, rows('old')],
    ],
    'new',
    false,
  ],
  [
    'an earlier answer that comes first',
    [
      [0, rows('old')],
      [1, rows('new')],
    ],
    'new',
    false,
  ],
  [
    'an earlier failure that comes late',
    [
      [1, rows('new')],
      [0, false],
    ],
    'new',
    false,
  ],
  [
    'no answer to the latest',
    [
      [1, false],
      [0, rows('old')],
    ],
    'first',
    true,
  ],
])('%s never takes the place of what was asked for last', async (_, answers, shown, failed) => {
  const waiting: ((answer: Answer<string> | false) => void)[] = []
  let stored = 'first'
  const list = effectScope().run(() =>
    useLoad(
      () => new Promise<Answer<string> | false>((resolve) => waiting.push(resolve)),
      (data) => (stored = data),
    ),
  )!
  const loads = [list.load(), list.load()]
  let isLatestHere = false
  for (const [turn, answer] of answers) {
    waiting[turn]!(answer)
    await loads[turn]
    isLatestHere ||= turn === 1
    expect(list.loading.value).toBe(!isLatestHere)
  }
  expect([stored, list.failed.value]).toEqual([shown, failed])
})

it('what arrives after the screen is gone is dropped', async () => {
  const scope = effectScope()
  let stored = 'first'
  const { load } = scope.run(() =>
    useLoad(
      async () => rows('late'),
      (data) => (stored = data),
    ),
  )!
  const loaded = load()
  scope.stop()
  expect([await loaded, stored]).toEqual([false, 'first'])
})

it('what may be old is asked for again until it has come, and the screen says so meanwhile', async () => {
  vi.useFakeTimers()
  const answers = [rows('first'), false, false, rows('new')] as const
  const isTold: boolean[] = []
  const send = vi.fn(async () => {
    isTold.push(outdated.some.value)
    return answers[isTold.length - 1]!
  })
  let stored = ''
  const scope = effectScope()
  const { load, failed } = scope.run(() => useLoad(send, (data) => (stored = data)))!
  await load()
  EventBus.emit('news-missed')
  await vi.advanceTimersByTimeAsync(0)
  expect([stored, outdated.some.value, failed.value]).toEqual(['first', true, false])
  await vi.advanceTimersByTimeAsync(5_000)
  expect(send).toHaveBeenCalledTimes(3)
  await vi.advanceTimersByTimeAsync(10_000)
  expect([stored, outdated.some.value]).toEqual(['new', false])
  // Also while another answer is on its way.
  expect(isTold).toEqual([false, false, true, true])
  scope.stop()
  vi.useRealTimers()
})

it('what is on screen is asked for again after a load that failed, but not what never came', async () => {
  vi.useFakeTimers()
  const answers = [false, rows('first'), false, rows('new')] as const
  const send = vi.fn(async () => answers[send.mock.calls.length - 1]!)
  let stored = ''
  const scope = effectScope()
  const { load, failed } = scope.run(() => useLoad(send, (data) => (stored = data)))!
  await load()
  await vi.advanceTimersByTimeAsync(100_000)
  expect([send.mock.calls.length, outdated.some.value, failed.value]).toEqual([1, false, true])
  await load()
  await load()
  expect([stored, outdated.some.value, failed.value]).toEqual(['first', false, true])
  await vi.advanceTimersByTimeAsync(5_000)
  expect([stored, outdated.some.value, failed.value]).toEqual(['new', false, false])
  scope.stop()
  vi.useRealTimers()
})

it('what the service no longer gives is not asked for again', async () => {
  const send = vi.fn(async () => rows('first'))
  const scope = effectScope()
  const { load, failed } = scope.run(() => useLoad(send, () => {}))!
  await load()
  send.mockRejectedValue(new ServiceError(404, {}))
  EventBus.emit('news-missed')
  await vi.waitFor(() => expect(failed.value).toBe(true))
  expect(outdated.some.value).toBe(false)
  scope.stop()
})
