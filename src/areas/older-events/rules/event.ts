import { format, isPast, parseISO } from 'date-fns'
import { appointmentColor } from '@/entities/eventColors'
import { LegacyEvent } from '@/entities/LegacyEvent'
import { LessonType } from '@/entities/LessonType'
import { License } from '@/entities/License'
import { StudentEntity } from '@/entities/StudentEntity'
import { TeacherEntity, type WeekDay } from '@/entities/TeacherEntity'
import { startOf as midnightOf, type Day } from '@/helpers/days'
import { isHoliday } from '@/helpers/PublicHolidays'
import { dayLength, minuteOf } from '@/helpers/wallClock'
import { useAuthStore } from '@/stores/auth'
import { useCalendarStore } from '@/stores/calendar'
import type { EventModel } from '../useOlderEventsStore'

/** What everything in this room may ask about an event. */

export const storedEvent = ({ id }: EventModel) => LegacyEvent.find(id)
export const teacherOf = ({ teacherId }: EventModel) => TeacherEntity.find(teacherId)
export const groupOf = ({ lessonTypeId }: EventModel) => LessonType.find(lessonTypeId)?.group ?? null
export const isDrive = ({ type }: EventModel) => type === 'PRACTICE' || type === 'PLACEHOLDER'

export const startOf = ({ date, startTime }: EventModel) => `${date} ${startTime}:00`
export const hasBegun = (event: EventModel) => isPast(parseISO(startOf(event)))

/** The one student whom the event is for; of a placeholder, the one whose request is picked. */
export const studentOf = ({ subscriber, studentsIds: [first] }: EventModel) => {
  const { actsAsStudent, currentUser } = useAuthStore()
  return StudentEntity.find(actsAsStudent ? currentUser?.id : (subscriber?.studentId ?? first))
}

/** Minutes. What ends no later than it starts ends on the next day. */
export function eventDuration(event: EventModel): number {
  const { teacherId, lessonsAmount, lessonDuration, startTime, endTime } = event
  if (isDrive(event) && teacherId && lessonDuration) return lessonsAmount * lessonDuration
  return (minuteOf(endTime) - minuteOf(startTime) + dayLength) % dayLength || dayLength
}

export const weekDayOf = (day: Day) => format(midnightOf(day), 'EEE').toLowerCase() as WeekDay

export const isOnHoliday = ({ date }: EventModel) => isHoliday(date, useCalendarStore().schoolRegions)

/** Whether the instructor works when the event starts. */
export function isTeacherAvailable(event: EventModel): boolean {
  const hours = teacherOf(event)?.availableWorkDayHours?.[weekDayOf(event.date)]
  return Boolean(hours?.isAvailable && hours.startTime <= event.startTime && event.startTime < hours.endTime)
}

export const isMissed = (event: EventModel) =>
  ['MISSED', 'MISSED_REFUNDED'].includes(storedEvent(event)?.status ?? '')

/** Instructors have driving lessons signed, but for those that were missed or are only asked for. */
export function canBeSigned(event: EventModel): boolean {
  const stored = storedEvent(event)
  if (!stored || (event.eventType === 'PRACTICE' && event.status === 'REQUESTED')) return false
  return ['normal', 'special'].includes(stored.group ?? '')
    ? !isMissed(event)
    : stored.eventType === 'PRACTICE' && stored.group === 'exam'
}

/** Manual gears are an extra of this one licence. */
export const canBeManual = (event: EventModel) =>
  License.find(event.licenseId)?.isB197 === true && ['normal', 'special'].includes(groupOf(event) ?? '')

/** As in the calendar. Students see what is still open as a normal lesson, and the free exam as an exam. */
export function colorOf(event: EventModel): string {
  const { id, type, status, lessonTypeId } = event
  const isOpen = status === 'REQUESTED' || (id === null && !lessonTypeId)
  const name = isOpen
    ? 'lesson_type.normal'
    : LessonType.find(lessonTypeId)?.name.replace('gratis_exam', 'exam')
  const isLesson = type === 'PRACTICE' || type === 'THEORY'
  const shownAs =
    useAuthStore().actsAsStudent && isLesson
      ? LessonType.query()
          .where('name', name ?? '')
          .first()
      : null
  return (shownAs ?? appointmentColor(event)).bodyColor
}

/** An event as the service takes it. */
export const bodyOf = (event: EventModel) => ({
  ...event,
  start: startOf(event),
  duration: eventDuration(event),
  teacher: teacherOf(event),
  lessonTypeGroup: groupOf(event),
  text: event.eventText,
})
