import type { WeekDay } from '@/entities/TeacherEntity'
import type { HappyHourForm } from '@/services/HappyHoursApi'

export interface DiscountedLesson {
  lessonTypeId: number
  /** Euros. */
  discountAmount: number | null
}

/** The discounts on the lessons of one licence. */
interface DiscountedLicense {
  license: number
  lessons: DiscountedLesson[]
}

export interface HappyHoursForm {
  days: WeekDay[]
  timeFrom: string
  timeTo: string
  items: DiscountedLicense[]
}

export const weekDays = [
  { value: 'mon', title: 'days.monday' },
  { value: 'tue', title: 'days.tuesday' },
  { value: 'wed', title: 'days.wednesday' },
  { value: 'thu', title: 'days.thursday' },
  { value: 'fri', title: 'days.friday' },
  { value: 'sat', title: 'days.saturday' },
  { value: 'sun', title: 'days.sunday' },
] as const

/** Every licence has a lesson type, and every lesson type its discount; none is one, too. */
export const isComplete = (items: readonly DiscountedLicense[]) =>
  items.length > 0 &&
  items.every(
    ({ lessons }) => lessons.length && lessons.every(({ discountAmount }) => discountAmount !== null),
  )

/** One happy hour for each lesson type of each licence. */
export const happyHoursOf = ({ items, ...when }: HappyHoursForm): HappyHourForm[] =>
  items.flatMap(({ license: licenseId, lessons }) =>
    lessons.map(({ lessonTypeId, discountAmount }) => ({
      ...when,
      licenseId,
      lessonTypeId,
      discount: discountAmount!,
    })),
  )

type Place = Pick<HappyHourForm, 'licenseId' | 'lessonTypeId'>

/** What is left when some have been made. */
export const without = (items: readonly DiscountedLicense[], made: readonly Place[]): DiscountedLicense[] =>
  items
    .map(({ license, lessons }) => ({
      license,
      lessons: lessons.filter(
        ({ lessonTypeId }) =>
          !made.some((one) => one.licenseId === license && one.lessonTypeId === lessonTypeId),
      ),
    }))
    .filter(({ lessons }) => lessons.length)
