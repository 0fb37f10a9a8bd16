import { computed } from 'vue'
import { useCurrentUser } from '@/composables/useCurrentUser'
import { AppointmentEntity, takesPart } from '@/entities/AppointmentEntity'
import { dateTimeOf, type Day } from '@/helpers/days'
import type { Dot } from '@/kit/MonthCalendar.vue'
import { t } from '@/locales/I18n'
import { useTeachersStore } from '@/stores/teachers'

/** Which days of the loaded months have something for the signed-in user, whatever types are hidden. */
export function useAppointmentsDots() {
  const teachers = useTeachersStore()
  const { currentUser, isTeacher, isStudent } = useCurrentUser()

  const booked = (): Dot => ({
    color: isTeacher.value ? '#76ab26' : 'green',
    label: t('label.my_appointments'),
  })
  const offered = (): Dot => ({ color: 'purple', label: t('label.other_appointments') })

  function isWork({ type, teacherId, isRequested }: AppointmentEntity) {
    if (teacherId !== currentUser.value?.id) return false
    return type === 'PLACEHOLDER' ? isRequested : type !== 'OFFTIME'
  }

  /** As in the days themselves: whoever is hidden, the own lessons stay. */
  function concerns(event: AppointmentEntity) {
    const { type, teacherId } = event
    if (takesPart(currentUser.value?.id, event)) return true
    const isForeign = teacherId === null || !currentUser.value?.teachersIds?.includes(teacherId)
    const isOpen = type === 'PLACEHOLDER' || type === 'THEORY'
    return isForeign || (isOpen && teachers.activeIds.includes(teacherId))
  }

  function isBooked(event: AppointmentEntity) {
    const { type, group, isSubscribed, isRequested } = event
    if (type === 'PLACEHOLDER') return isRequested
    if (type === 'THEORY' || type === 'SIMULATOR') return Boolean(isSubscribed)
    return takesPart(currentUser.value?.id, event) && group !== 'planned_exam'
  }

  function isOffer({ type, start, isSubscribed }: AppointmentEntity) {
    const isOpen = type === 'PLACEHOLDER' || (['THEORY', 'SIMULATOR'].includes(type) && !isSubscribed)
    return isOpen && start >= dateTimeOf(new Date())
  }

  return computed<Record<Day, Dot[]>>(() => {
    const days: Record<Day, Dot[]> = {}
    function mark({ startDate }: AppointmentEntity, dot: Dot) {
      const dots = (days[startDate] ??= [])
      if (!dots.some(({ color }) => color === dot.color)) dots.push(dot)
    }
    if (isTeacher.value) for (const event of AppointmentEntity.all().filter(isWork)) mark(event, booked())
    if (isStudent.value) {
      const events = AppointmentEntity.all().filter(concerns)
      for (const event of events.filter(isBooked)) mark(event, booked())
      for (const event of events.filter(isOffer)) mark(event, offered())
    }
    return days
  })
}
