/*
 * Answers requests for the school's record and its reference lists. `GET /school/data` bundles
 * several lists in one answer: the keys in `filters` pick functions from `lists`, and each draws
 * its list from the school at the time of the request.
 */
import { officeRecords } from './addresses'
import type { Answers } from './answers'
import { priceListRecords } from './products/price-lists'
import { offeredLessonTypes } from './products/prices'
import { eventTypes, lessonTypes, licenses, licensesGroups, meetingPlaces, topics } from './reference-data'
import type { School } from './school'
import { vehicleRecords } from './vehicles/figures'

/** The lists by the key that the program asks for them with. */
const lists: Record<string, (school: School) => object[]> = {
  t: ({ teachers }) => teachers.filter(({ deletedAt }) => !deletedAt),
  s: ({ students }) => students.filter(({ deletedAt }) => !deletedAt),
  // Deleted students stay in `school.students` with a date in `deletedAt`; this list and the one
  // before it split them between two keys.
  ds: ({ students }) => students.filter(({ deletedAt }) => deletedAt),
  pc: priceListRecords,
  pclts: offeredLessonTypes,
  lt: lessonTypes,
  et: eventTypes,
  v: vehicleRecords,
  mp: meetingPlaces,
  tt: topics,
  lg: () => licensesGroups,
  l: licenses,
  o: officeRecords,
}

export const schoolData: Answers = {
  'GET /school': ({ school: { record }, user }) =>
    user.type === 'school-administrator' ? record : { ...record, redazIdoVurezApiKey: null },
  'GET /school/data': ({ school, query }) => {
    // `filters=t,x` yields the teachers and, for the unlisted `x`, an empty list. Without filters
    // each key of `lists` is answered.
    const keys = query.filters ? String(query.filters).split(',') : Object.keys(lists)
    return Object.fromEntries(keys.map((key) => [key, lists[key]?.(school) ?? []]))
  },
  'GET /licenses': ({ school }) => licenses(school),
  // Less than the reference data has of each.
  'GET /licenses/school': ({ school }) =>
    licenses(school).map(({ icon, groupId, requiredMtl, ...license }) => license),
  'GET /lesson-types': ({ school }) => lessonTypes(school),
  'GET /licenses/groups': () => licensesGroups,
}
