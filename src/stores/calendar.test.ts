import { createPinia, setActivePinia } from 'pinia'
import { afterEach, expect, test, vi } from 'vitest'
import { useCalendarStore } from './calendar'

afterEach(() => void vi.useRealTimers())

test('who looked at today finds the next day in the morning; a chosen day stays', () => {
  const start = () => {
    setActivePinia(createPinia())
    return useCalendarStore()
  }
  vi.useFakeTimers({ now: new Date(2030, 2, 5, 20) })
  const calendar = start()
  calendar.setCalendarDate({ activeDate: '2030-03-12' })
  calendar.setCalendarDate({ activeDate: '2030-03-05' })

  vi.setSystemTime(new Date(2030, 2, 6, 7))
  expect(start().activeDate, 'after a new start').toBe('2030-03-06')
  calendar.followClock('2030-03-06')
  expect(calendar.activeDate, 'after it was asleep').toBe('2030-03-06')

  calendar.setCalendarDate({ activeDate: '2030-03-12' })
  calendar.followClock('2030-03-07')
  expect([calendar.activeDate, start().activeDate]).toEqual(['2030-03-12', '2030-03-12'])
})
