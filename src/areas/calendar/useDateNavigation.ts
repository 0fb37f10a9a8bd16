import { plusDays, type Day } from '@/helpers/days'
import { useCalendarStore } from '@/stores/calendar'

/** Every way to another day ends here. */
export function useDateNavigation() {
  const calendar = useCalendarStore()

  function showDay(day: Day) {
    calendar.setCalendarDate({ activeDate: day, month: day.slice(0, 7) })
  }

  /** As many days on or back as are shown. */
  function changeCalendarRange(direction: 'forward' | 'backward') {
    const step = calendar.days.length
    showDay(plusDays(calendar.activeDate, direction === 'forward' ? step : -step))
  }

  return { showDay, changeCalendarRange }
}
