import { beforeEach, expect, it, vi } from 'vitest'
import { Snackbar } from '@/entities/Snackbar'
import { ServiceError, type Answer } from '@/services/answers'
import { useSubmit } from './useSubmit'

beforeEach(() => Snackbar.deleteAll())

it('a double click sends once, and a later one again', async () => {
  const answer: Answer<string> = { status: 200, headers: {}, data: 'saved' }
  const send = vi.fn(() => Promise.resolve(answer))
  const done = vi.fn()
  const { busy, submit } = useSubmit({ send, done })

  expect(await Promise.all([submit(), submit()])).toEqual([true, false])
  expect([send.mock.calls.length, done.mock.calls, busy.value]).toEqual([1, [['saved']], false])
  await submit()
  expect(send).toHaveBeenCalledTimes(2)
})

it.each([
  [{ message: 'Zu spät' }, 'Zu spät'],
  [{ message: 'Zu spät', errors: null }, 'Zu spät'],
  [{ message: 'Ungültig', errors: { email: ['Vergeben'], phone: ['Zu kurz'] } }, 'Vergeben Zu kurz'],
  [{}, undefined],
])('the refusal %j is told once', async (refusal, told) => {
  const done = vi.fn()
  const failed = vi.fn()
  const { submit } = useSubmit({ send: () => Promise.reject(new ServiceError(422, refusal)), done, failed })
  expect(await submit()).toBe(false)
  expect(Snackbar.all().map(({ message }) => message)).toEqual(told ? [told] : [])
  expect([done.mock.calls.length, failed.mock.calls.length]).toEqual([0, 1])
})
