import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { snackbar } from '@/composables/snackbar'
import { Snackbar } from '@/entities/Snackbar'
import { useTimeout } from './useTimeout'

test('a message leaves the store when its time is over, and a lasting one stays', () => {
  vi.useFakeTimers()
  const scope = effectScope()
  const messages = [snackbar.success('Saved', 2000), snackbar.show({ message: 'Refused' })]
  scope.run(() => messages.forEach(useTimeout))
  vi.advanceTimersByTime(60_000)
  expect(Snackbar.all().map(({ message }) => message)).toEqual(['Refused'])
  scope.stop()
  vi.useRealTimers()
})
