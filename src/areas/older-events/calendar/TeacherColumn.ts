import { overlappedEvents } from '@/areas/calendar/grid/overlapLayout'
import type { LegacyEvent } from '@/entities/LegacyEvent'
import type { TeacherEntity } from '@/entities/TeacherEntity'
import type { Day } from '@/helpers/days'
import { minuteOf, spanOf, timeText } from '@/helpers/wallClock'

/** The older grid begins at five in the morning, with two pixels for a minute. */
const begin = minuteOf('05:00')
const scale = 2

/** Where an event stands on the older grid, in pixels, and when it ends. */
export function CalendarEvent(event: Pick<LegacyEvent, 'start' | 'duration'>) {
  const { from, to } = spanOf(event)
  return { top: (from - begin) * scale, height: (to - from) * scale, end: timeText(to) }
}

const styles: Record<string, string> = {
  EVENT_LESSON: 'lesson-event',
  EVENT_EXAM: 'exam-event',
  EVENT_PLACEHOLDER: 'placeholder-event',
  EVENT_SPECIAL: 'special-event',
}

export const StyledCalendarEvent = (event: Pick<LegacyEvent, 'start' | 'duration' | 'eventType'>) => ({
  ...CalendarEvent(event),
  styleName: styles[event.eventType] ?? 'offtime-event',
})

/** An instructor with the own events, which stand side by side where they overlap. */
export const TeacherColumn = (teacher: TeacherEntity, events: readonly LegacyEvent[]) => ({
  teacher,
  eventsByDate: (date: Day) =>
    overlappedEvents(
      events
        .filter(({ teacherId, startDate }) => teacherId === teacher.id && startDate === date)
        .toSorted((one, other) => one.start.localeCompare(other.start)),
    ).map((placed) => ({ ...placed, ...StyledCalendarEvent(placed.event) })),
})
