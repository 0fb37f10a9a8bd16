import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { snackbar } from '@/composables/snackbar'
import { Snackbar } from '@/entities/Snackbar'
import { useTimeout } from './useTimeout'

const page = Object.assign(new EventTarget(), { hidden: false })
vi.stubGlobal('document', page)
const look = (isThere: boolean) => {
  page.hidden = !isThere
  page.dispatchEvent(new Event('visibilitychange'))
}

test('a message leaves the store when its time is over, not before somebody looks, and a lasting one stays', () => {
  vi.useFakeTimers()
  const scope = effectScope()
  const left = () => Snackbar.all().map(({ message }) => message)
  const show = (message: Snackbar) => scope.run(() => useTimeout(message))
  show(snackbar.success('Saved', 2000))
  look(false)
  show(snackbar.error('Switched back', 2000))
  show(snackbar.show({ message: 'Refused' }))
  vi.advanceTimersByTime(60_000)
  expect(left()).toEqual(['Switched back', 'Refused'])
  look(true)
  vi.advanceTimersByTime(60_000)
  expect(left()).toEqual(['Refused'])
  scope.stop()
  vi.useRealTimers()
})
