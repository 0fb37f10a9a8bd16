import { computed, toValue, type MaybeRefOrGetter } from 'vue'
import { useCurrentUser } from '@/composables/useCurrentUser'
import { AppointmentEntity, takesPart } from '@/entities/AppointmentEntity'
import { TeacherEntity } from '@/entities/TeacherEntity'
import type { Day } from '@/helpers/days'
import { isSameList } from '@/helpers/lists'
import { useCalendarStore } from '@/stores/calendar'
import { useTeachersStore } from '@/stores/teachers'
import { previewId } from './useGridStore'

const byStart = (one: AppointmentEntity, other: AppointmentEntity) =>
  Number(one.start > other.start) - Number(one.start < other.start)

/**
 * What the signed-in user sees of a day, by its start. Without a day it is that which the calendar shows, of the instructors
 * who are shown. The list stays the same one until its own appointments change, so that a change elsewhere redraws nothing.
 */
export function useDayEvents(
  day: MaybeRefOrGetter<Day> = () => useCalendarStore().activeDate,
  teachersIds: MaybeRefOrGetter<readonly number[]> = () => useTeachersStore().activeIds,
  /** The one whose column it is, where each instructor has one. */
  ownerId?: MaybeRefOrGetter<number | undefined>,
) {
  const calendar = useCalendarStore()
  const { currentUser, isStudent, isTeacher } = useCurrentUser()
  const userId = computed(() => currentUser.value?.id)
  const ownTeachers = computed(() => new Set(currentUser.value?.teachersIds))

  function isShown(event: AppointmentEntity, shown: ReadonlySet<number>) {
    const { type, teacherId } = event
    if (isTeacher.value) return teacherId === userId.value
    if (teacherId === null || shown.has(teacherId)) return true
    // Whoever is hidden: the own lessons stay. Theory is open to all, and so are the offers of instructors whom the filter
    // doesn't have.
    const isForeign = () => !ownTeachers.value.has(teacherId) && TeacherEntity.find(teacherId) !== null
    return isStudent.value && (type === 'THEORY' || takesPart(userId.value, event) || isForeign())
  }

  return computed<AppointmentEntity[]>((before) => {
    const query = AppointmentEntity.query().where('startDate', toValue(day))
    const owner = toValue(ownerId)
    const shown = new Set(toValue(teachersIds))
    // What is being drawn has no type yet.
    const isActive = ({ id, type }: AppointmentEntity) =>
      calendar.activeEvents.includes(type) || String(id) === previewId
    const rows = (owner === undefined ? query : query.where('teacherId', owner))
      .get()
      .filter((event) => isActive(event) && isShown(event, shown))
      .sort(byStart)
    return before && isSameList(before, rows) ? before : rows
  })
}
