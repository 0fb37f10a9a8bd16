import type { CalendarLayout } from '@/helpers/CalendarDateRange'

/** So many instructors can be told apart beside each other. */
export function teachersLimit(layout: CalendarLayout): number {
  return { LAYOUT_DAY: Infinity, LAYOUT_THREE_DAYS: 10, LAYOUT_WEEK: 5 }[layout]
}
