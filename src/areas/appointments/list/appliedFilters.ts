/*
 * Turns the filters of the appointment list into one entry for each value in force, with the text
 * for its chip and its piece of the file name. Ids are looked up in the entities or in the maps of
 * names passed in, and generateFileName then strings the pieces together in the same order.
 */
import { LessonType } from '@/entities/LessonType'
import { License } from '@/entities/License'
import { dayText } from '@/helpers/days'
import type { AppliedFilter as Applied } from '@/helpers/filters'
import { t, tCount } from '@/locales/I18n'
import type { AppointmentsFilters } from '@/services/AppointmentsApi'

type Names = ReadonlyMap<number, { fullName: string }>

/** One filter in force, as its chip and the name of an exported file say it. */
export interface AppliedFilter extends Applied<AppointmentsFilters> {
  /**
   * Brings its own separator in front, so the pieces are joined without one.
   */
  inFileName: string
}

/** What is not loaded yet has no name and is left out. */
export function appliedFilters(
  filters: AppointmentsFilters,
  teachers: Names,
  students: Names,
): AppliedFilter[] {
  // A single day leaves last undefined; without startDates both are, and no entry arises.
  const [first, last] = (filters.startDates ?? []).map(dayText)
  const { type, lessonTypes = [], licenses = [], teacher, students: studentsIds = [] } = filters
  // Returns a list of one or none, ready to be spread. The id is given where a filter holds
  // several values, so that a chip can name its own.
  const one = (key: AppliedFilter['key'], text: string | undefined, id?: number, separator = ' ') =>
    text ? [{ key, id, text, inFileName: separator + text }] : []
  // This order is also that of the file name: two lesson types, a licence and a teacher give
  // "-Übungsfahrt-Nachtfahrt B Mia Koch".
  return [
    ...(first
      ? [
          {
            key: 'startDates' as const,
            text: last ? `${first}\u00a0-\u00a0${last}` : first,
            inFileName: ` vom ${first}${last ? ` bis ${last}` : ''}`,
          },
        ]
      : []),
    ...one('type', type ? t(`event_type.${type}`) : undefined),
    ...LessonType.findIn(lessonTypes).flatMap(({ id, name }) => one('lessonTypes', tCount(name, 1), id, '-')),
    ...License.findIn(licenses).flatMap(({ id, name }) => one('licenses', name, id)),
    ...one('teacher', teacher ? teachers.get(teacher)?.fullName : undefined),
    ...studentsIds.flatMap((id) => one('students', students.get(id)?.fullName, id)),
    ...one('missed', filters.missed ? t('eventStatus.MISSED') : undefined),
    ...one('requested', filters.requested ? t('eventStatus.REQUESTED') : undefined),
    ...one('passedExam', filters.passedExam ? t('label.passed_exam') : undefined),
  ]
}

/**
 * Without filters the bare word remains.
 */
export const generateFileName = (applied: readonly AppliedFilter[]) =>
  `Terminübersicht${applied.map(({ inFileName }) => inFileName).join('')}`
