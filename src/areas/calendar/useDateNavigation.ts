import { plusDays, type Day } from '@/helpers/days'
import { useCalendarStore } from '@/stores/calendar'

const days = { LAYOUT_DAY: 1, LAYOUT_THREE_DAYS: 3, LAYOUT_WEEK: 7 }

/** Every way to another day ends here. */
export function useDateNavigation() {
  const calendar = useCalendarStore()

  function showDay(day: Day) {
    calendar.setCalendarDate({ activeDate: day, month: day.slice(0, 7) })
  }

  /** As many days on or back as are shown. */
  function changeCalendarRange(direction: 'forward' | 'backward') {
    const step = days[calendar.calendarLayout]
    showDay(plusDays(calendar.activeDate, direction === 'forward' ? step : -step))
  }

  return { showDay, changeCalendarRange }
}
