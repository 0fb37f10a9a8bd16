import { useCurrentUser } from '@/composables/useCurrentUser'
import { useTimeIndicator } from '@/composables/useTimeIndicator'
import { AppointmentEntity } from '@/entities/AppointmentEntity'
import { TeacherEntity } from '@/entities/TeacherEntity'
import type { Day } from '@/helpers/days'
import { isHoliday } from '@/helpers/PublicHolidays'
import { useAppointmentsStore } from '@/stores/appointments'
import { useCalendarStore } from '@/stores/calendar'
import { dayLength, timeText, type Minute } from '@/helpers/wallClock'
import type { Slot } from '../grid/ShadowEvent.vue'
import { previewId, useGridStore } from '../useGridStore'

/** Who may create what where. Asked at each press, because instructors may arrive after the page. */
export function useAppointmentCreation() {
  const appointments = useAppointmentsStore()
  const grid = useGridStore()
  const calendar = useCalendarStore()
  const { currentUser, isStudent, isTeacher, isElter } = useCurrentUser()

  /** All instructors of the student offer placeholders alone. */
  function studentCanOnlyBook() {
    const own = TeacherEntity.findIn(currentUser.value?.teachersIds ?? []).filter(({ active }) => active)
    return isStudent.value && own.every(({ onlyPlaceholdersBooking }) => onlyPlaceholdersBooking)
  }

  const clock = useTimeIndicator()
  const quarter = 15
  /** Students book ahead, from the next quarter of an hour on; staff also write down what has been. */
  function firstMinute(day: Day): Minute {
    if (!isStudent.value || day > clock.today) return 0
    return day < clock.today ? dayLength : (Math.floor(clock.minute / quarter) + 1) * quarter
  }

  const isFree = (day: Day) => isHoliday(day, calendar.schoolRegions)

  const isCreator = () => !isElter.value && !studentCanOnlyBook()

  function canCreate(day: Day) {
    if (!isCreator() || grid.multiDeleteStatus) return false
    return !isStudent.value || !isFree(day)
  }

  const participants = () => (isStudent.value ? [currentUser.value!.id] : [])
  const startOf = ({ date, from }: Slot) => `${date} ${timeText(from)}:00`

  /** After drawing: the dialog for a student, the choice of types for everybody else. */
  function createDrawn(slot: Slot, { clientX: x, clientY: y }: MouseEvent) {
    const start = startOf(slot)
    const teacher = TeacherEntity.find(slot.teacherId)
    const duration = teacher?.lessonDuration || slot.to - slot.from
    const appointment = {
      id: null,
      start,
      duration,
      teacherId: slot.teacherId ?? null,
      lessonsAmount: 1,
      lessonDuration: duration,
    }
    if (isStudent.value) {
      if (!canCreate(slot.date) || slot.from < firstMinute(slot.date)) return
      appointments.showAppointmentModal({ ...appointment, type: 'PRACTICE', studentsIds: participants() })
      return
    }
    const tempAppointment = { ...appointment, type: 'OFFTIME' as const }
    grid.eventCreationMenu = { x, y, visible: true, tempAppointment }
    const teacherId = isTeacher.value ? currentUser.value!.id : tempAppointment.teacherId
    AppointmentEntity.insert({ ...tempAppointment, id: previewId as never, teacherId })
  }

  /** After a tap on a small screen: the dialog for the half hour under the finger. */
  function createTapped(slot: Slot) {
    if (slot.from < firstMinute(slot.date)) return
    appointments.showAppointmentModal({
      id: null,
      type: isFree(slot.date) ? 'OFFTIME' : 'PRACTICE',
      start: startOf(slot),
      duration: slot.to - slot.from,
      studentsIds: participants(),
    })
  }

  return { isCreator, canCreate, createDrawn, createTapped, firstMinute, isFree }
}
