import type { AppointmentEntity } from '@/entities/AppointmentEntity'

export const minutesOf = (events: readonly Pick<AppointmentEntity, 'duration'>[]) =>
  events.reduce((sum, { duration }) => sum + (duration ?? 0), 0)

/** Minutes of an instructor, as the working-time rules count them. */
export const workingHours = (events: readonly AppointmentEntity[]) => ({
  driving: minutesOf(events.filter((event) => event.isDrivingWorkingTime)),
  overall: minutesOf(events.filter((event) => event.isOverallWorkingTime)),
})

interface LessonLengths {
  normalLessonDuration?: number | null
  specialLessonDuration?: number | null
}

const usualLength = 45

/** Appointments as the number of lessons that they are worth, to one decimal. */
export function lessonsAmount(
  events: readonly Pick<
    AppointmentEntity,
    'duration' | 'isIncludedInNormalDurationTime' | 'isIncludedInSpecialDurationTime'
  >[],
  { normalLessonDuration, specialLessonDuration }: LessonLengths,
): number {
  const normal = minutesOf(events.filter((event) => event.isIncludedInNormalDurationTime))
  const special = minutesOf(events.filter((event) => event.isIncludedInSpecialDurationTime))
  const amount =
    normal / (normalLessonDuration || usualLength) + special / (specialLessonDuration || usualLength)
  return Math.round(amount * 10) / 10
}
