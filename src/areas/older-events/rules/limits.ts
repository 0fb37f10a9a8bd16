/*
 * Adds the asked-for lessons and minutes to what LegacyEvent already holds for the signed-in
 * student and compares the sums with three limits of that user. The bookings are filtered once,
 * then narrowed to the week and to the day, so leaving out `exceptId` takes effect in every sum.
 * An empty result means that no limit is broken.
 */
import { LegacyEvent } from '@/entities/LegacyEvent'
import { weekOf } from '@/helpers/CalendarDateRange'
import type { Day } from '@/helpers/days'
import { t } from '@/locales/I18n'
import { useAuthStore } from '@/stores/auth'
import type { EventRequest } from '../useOlderEventsStore'

const sum = (numbers: (number | null | undefined)[]) =>
  numbers.reduce<number>((all, one) => all + (one ?? 0), 0)

/**
 * Which limits of the signed-in student another event would break, each as a sentence. An event that is changed is left out of
 * what is booked already.
 */
export function checkStudentLimits(day: Day, minutes: number, lessons: number, exceptId?: number | null) {
  const user = useAuthStore().currentUser!
  const { maxLessonsAmountPerWeek, maxLessonsAmountPerDay, maxLessonsDurationPerDay } = user
  // A placeholder counts as soon as the student has asked for it, before anybody confirms it.
  // Other kinds of events, such as theory, use up nothing.
  const booked = LegacyEvent.all().filter(
    ({ id, eventType, studentsIds, requests }) =>
      id !== exceptId &&
      ((eventType === 'PRACTICE' && studentsIds.includes(user.id)) ||
        (eventType === 'PLACEHOLDER' &&
          (requests as EventRequest[] | undefined)?.some(({ studentId }) => studentId === user.id))),
  )
  const ofWeek = booked.filter(({ startDate }) => weekOf(day).includes(startDate))
  const ofDay = booked.filter(({ startDate }) => startDate === day)
  const lessonsOf = (events: LegacyEvent[]) => sum(events.map(({ lessonsAmount }) => lessonsAmount)) + lessons

  const limits = [
    {
      used: lessonsOf(ofWeek),
      limit: maxLessonsAmountPerWeek,
      message: 'alert.weekly_lessons_amount_limit_reached',
    },
    {
      used: lessonsOf(ofDay),
      limit: maxLessonsAmountPerDay,
      message: 'alert.daily_lessons_amount_limit_reached',
    },
    {
      used: sum(ofDay.map(({ duration }) => duration)) + minutes,
      limit: maxLessonsDurationPerDay,
      message: 'alert.daily_lessons_duration_limit_reached',
    },
  ]
  // Using a limit up exactly is allowed: 45 booked minutes and 45 new ones pass a limit of 90. A
  // limit of null is skipped, while one of 0 blocks any lesson.
  return limits
    .filter(({ used, limit }) => typeof limit === 'number' && used > limit)
    .map(({ message, limit }) => t(message, { lessons: limit, minutes: limit }))
}
