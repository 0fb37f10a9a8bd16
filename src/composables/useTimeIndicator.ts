import { onScopeDispose, reactive, readonly } from 'vue'
import { today } from '@/helpers/days'
import { minuteOfDay } from '@/helpers/wallClock'

const clock = reactive({ today: today(), minute: minuteOfDay() })
let users = 0
let timer: ReturnType<typeof setTimeout> | undefined

/** Reads the clock itself, not the time since the last reading: while a device sleeps, timers stand still. */
function read() {
  Object.assign(clock, { today: today(), minute: minuteOfDay() })
  clearTimeout(timer)
  timer = setTimeout(read, 60_000 - (Date.now() % 60_000))
}

/** The day and the minute that it is now, for all who show them; they change at each whole minute. */
export function useTimeIndicator() {
  if (!users++) {
    document.addEventListener('visibilitychange', read)
    read()
  }
  onScopeDispose(() => {
    if (--users) return
    document.removeEventListener('visibilitychange', read)
    clearTimeout(timer)
  })
  return readonly(clock)
}
