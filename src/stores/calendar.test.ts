import { createPinia, setActivePinia } from 'pinia'
import { expect, test } from 'vitest'
import { useCalendarStore } from './calendar'

test('who looked at today finds the next day in the morning; a chosen day stays', () => {
  setActivePinia(createPinia())
  const calendar = useCalendarStore()
  calendar.followClock('2030-03-05')
  calendar.setCalendarDate({ activeDate: '2030-03-05' })
  calendar.followClock('2030-03-06')
  expect(calendar.activeDate).toBe('2030-03-06')
  calendar.setCalendarDate({ activeDate: '2030-03-12' })
  calendar.followClock('2030-03-07')
  expect(calendar.activeDate).toBe('2030-03-12')
})
