import { beforeEach, expect, it, vi } from 'vitest'
import { Snackbar } from '@/entities/Snackbar'
import { EventBus } from '@/helpers/EventBus'
import * as NativeDialogs from '@/helpers/NativeDialogs'
import { t } from '@/locales/I18n'
import { ServiceError, type Answer } from '@/services/answers'
import { making } from '@/services/http'
import { useSubmit, type Outcome } from './useSubmit'

const saved: Answer<string> = { status: 200, headers: {}, data: 'saved' }

beforeEach(() => Snackbar.deleteAll())

it('a double click sends once, and a later one again', async () => {
  const send = vi.fn(() => Promise.resolve(saved))
  const done = vi.fn()
  const { busy, submit } = useSubmit({ send, done })

  expect(await Promise.all([submit(), submit()])).toEqual([true, false])
  expect([send.mock.calls.length, done.mock.calls, busy.value]).toEqual([1, [['saved']], false])
  await submit()
  expect(send).toHaveBeenCalledTimes(2)
})

const outcome = async (options: Partial<Parameters<typeof useSubmit<string, [number]>>[0]>) => {
  const [done, failed] = [vi.fn(), vi.fn()]
  const { submit } = useSubmit<string, [number]>({ send: async () => saved, done, failed, ...options })
  const isDone = await submit(1)
  return { isDone, done: done.mock.calls.length, failed: failed.mock.calls.length }
}
const told = () => Snackbar.all().map(({ message }) => message)
const refuse =
  (refusal: object, isTold = false) =>
  () =>
    Promise.reject(Object.assign(new ServiceError(422, refusal), { isTold }))

it.each([
  [{ message: 'Zu spät' }, 'Zu spät'],
  [{ message: 'Ungültig', errors: { email: ['Vergeben'], phone: ['Zu kurz'] } }, 'Vergeben Zu kurz'],
  [{}, t('label.something_gone_wrong')],
])('the refusal %j is told once', async (refusal, text) => {
  expect(await outcome({ send: refuse(refusal) })).toEqual({ isDone: false, done: 0, failed: 1 })
  expect(told()).toEqual([text])
})

it.each([
  [{ message: '' }, t('label.something_gone_wrong')],
  [{ errors: { code: ['Abgelaufen'] } }, 'Abgelaufen'],
])('a dialog that tells the refusal %j by itself has a text for it', async (refusal, message) => {
  const tell = vi.fn()
  await outcome({ send: refuse(refusal), tell })
  expect(tell).toHaveBeenCalledExactlyOnceWith({ ...refusal, message })
  expect(told()).toEqual([])
})

it.each<[what: string, options: Parameters<typeof outcome>[0], failed: number, message: string[]]>([
  ['no answer', { send: async () => false }, 1, [t('messages.no_internet_connection')]],
  ['what the program sends by itself', { send: async () => false, isSilent: true }, 1, []],
  ['a refusal that a dialog tells', { send: refuse({ message: 'Abgelaufen' }, true) }, 1, []],
  ['a question answered with No', { send: async () => 'unsent' }, 0, []],
])('%s: nothing is done, and nobody reads what is not so', async (_, options, failed, message) => {
  expect(await outcome(options)).toEqual({ isDone: false, done: 0, failed })
  expect(told()).toEqual(message)
})

it('what is saved counts as saved, also when the read after it is refused', async () => {
  const done = refuse({ message: 'Nicht gefunden' })
  expect(await outcome({ done })).toMatchObject({ isDone: true, failed: 0 })
  expect(told()).toEqual([])
})

it('a success takes its earlier refusal away', async () => {
  let isRefused = true
  const send = () => (isRefused ? refuse({ message: 'Zu spät' })() : Promise.resolve(saved))
  const { submit } = useSubmit({ send })
  await submit()
  expect(told()).toEqual(['Zu spät'])
  isRefused = false
  await submit()
  expect(told()).toEqual([])
})

it('an action is locked for its record alone', async () => {
  const sent: number[] = []
  const { submit, busy } = useSubmit({ send: (id: number) => (sent.push(id), new Promise<false>(() => {})) })
  void submit(1)
  void submit(2)
  void submit(1)
  expect([sent, busy.value]).toEqual([[1, 2], true])
})

it.each([
  ['without an answer', async () => false as const],
  ['with that of a gateway', () => Promise.reject(new ServiceError(504, {}))],
])('money is never sent again before it is known what has become of it %s', async (_, sent) => {
  const send = vi.fn(sent)
  let isReadable = false
  const { submit } = useSubmit({ send, reread: async () => isReadable })
  await submit()
  await submit()
  expect(send).toHaveBeenCalledTimes(1)
  isReadable = true
  await submit()
  expect(send).toHaveBeenCalledTimes(1)
  expect(told().at(-1), 'the user learns that nothing was sent').toBe(t('messages.answer_lost'))
  await submit()
  expect(send).toHaveBeenCalledTimes(2)
})

it('what is known not to have come about is sent at the next try', async () => {
  const send = vi.fn(async () => false as const)
  const reread = vi.fn<() => Promise<'unsent' | false>>(async () => 'unsent').mockResolvedValueOnce(false)
  const { submit } = useSubmit({ send, reread })
  await submit()
  await submit()
  expect(send).toHaveBeenCalledTimes(2)
})

it.each([
  ['once more when the user wants it', null, true, 2],
  ['no more when not', null, false, 1],
  ['no more when it is there by then', { data: 'saved' }, true, 1],
] as const)('what is new and could not be found is sent %s', async (_, standing, isWanted, times) => {
  const ask = vi.spyOn(NativeDialogs, 'showConfirm').mockClear().mockResolvedValue(isWanted)
  const send = vi.fn(async () => false as const)
  const reread = vi.fn(async () => standing).mockResolvedValueOnce(null)
  const { submit } = useSubmit<string>({ send, reread })
  await submit()
  expect(ask).not.toHaveBeenCalled()
  expect(await submit()).toBe(standing !== null)
  expect(send).toHaveBeenCalledTimes(times)
})

const breakDown = () => making<string>(Promise.reject(new ServiceError(502, {})))

it.each<[what: string, send: () => Outcome<string>, times: number[], news: number]>([
  ['something new whose answer was lost', () => making<string>(Promise.resolve(false)), [1, 1, 2], 2],
  ['something new for which a gateway answered', breakDown, [1, 1, 2], 2],
  ['what may be repeated', async () => false, [1, 2, 3], 3],
  ['something new that was refused', () => making<string>(refuse({ message: 'No' })()), [1, 2, 3], 0],
  ['what others have deleted', () => Promise.reject(new ServiceError(404, {})), [1, 2, 3], 3],
])('%s is sent again only after a yes where it might be made twice', async (_, sent, times, news) => {
  const ask = vi.spyOn(NativeDialogs, 'showConfirm').mockResolvedValueOnce(false).mockResolvedValue(true)
  const read = vi.fn()
  EventBus.on('news-missed', read)
  const send = vi.fn(sent)
  const { submit } = useSubmit({ send })
  const counts: number[] = []
  while (counts.length < times.length) counts.push((await submit(), send.mock.calls.length))
  expect(counts).toEqual(times)
  expect(read, 'what is on screen is read anew').toHaveBeenCalledTimes(news)
  EventBus.off('news-missed', read)
  ask.mockReset()
})

it('what was made although its answer was lost ends as if it had been answered', async () => {
  const reread = async () => ({ data: 'saved' })
  expect(await outcome({ send: async () => false, reread })).toEqual({ isDone: true, done: 1, failed: 0 })
  expect(told()).toEqual([])
})
