import { addMonths, endOfISOWeek, startOfISOWeek } from 'date-fns'
import { snackbar } from '@/composables/snackbar'
import { useCurrentUser } from '@/composables/useCurrentUser'
import { AppointmentEntity, TeacherEntity } from '@/entities'
import { calendarRange } from '@/helpers/CalendarDateRange'
import { dayOf, startOf } from '@/helpers/days'
import { t } from '@/locales/I18n'
import { ServiceError } from '@/services/answers'
import type { AppointmentRecord } from '@/services/AppointmentsApi'
import { CalendarApi } from '@/services/CalendarApi'
import { previewId } from '@/stores/appointments'
import { useCalendarStore } from '@/stores/calendar'

/** Loads what the calendar shows, after its day, month or layout has changed. */
export function useCalendarLoading() {
  const calendar = useCalendarStore()
  const { isSchoolAdministrator } = useCurrentUser()

  /** Administrators see the whole school and load the days on screen; everybody else loads whole months. */
  function wanted() {
    const { activeDate, activeMonth, calendarLayout } = calendar
    if (isSchoolAdministrator.value) {
      const days = calendarRange(activeDate, calendarLayout)
      return { period: days.join(), from: days[0]!, to: days.at(-1)! }
    }
    const isLoaded = calendar.isLoaded(activeMonth)
    const first = startOf(`${isLoaded ? activeDate.slice(0, 7) : activeMonth}-01`)
    const [from, to] = [startOfISOWeek(first), endOfISOWeek(addMonths(first, 1))]
    return { period: activeMonth, from: dayOf(from), to: dayOf(to) }
  }

  function store(appointments: AppointmentRecord[], { from, to }: { from: string; to: string }) {
    if (!isSchoolAdministrator.value) {
      // Other months stay. Of these days, what no longer comes is gone.
      const kept = new Set<unknown>([previewId, ...appointments.map(({ id }) => id)])
      const isGone = ({ id, startDate }: AppointmentEntity) =>
        !kept.has(id) && from <= startDate && startDate <= to
      for (const { id } of AppointmentEntity.all().filter(isGone)) AppointmentEntity.delete(id!)
      return AppointmentEntity.insert(appointments)
    }
    const preview = AppointmentEntity.find(previewId)
    return AppointmentEntity.create(preview ? [...appointments, preview] : appointments)
  }

  /** Asks the service only for what is not there yet, unless forced. */
  async function loadAppointments(force = false) {
    const { period, from, to } = wanted()
    if (!force && calendar.isLoaded(period)) return
    const isNewest = calendar.startLoad(period)
    const teachers = TeacherEntity.all().flatMap(({ id }) => id ?? [])
    let message: string | undefined
    try {
      const isAnswered = await calendar.whileLoading(async () => {
        const answer = await CalendarApi.load({ from, to, teachers })
        if (answer && isNewest()) store(answer.data, { from, to })
        return Boolean(answer)
      })
      if (isAnswered) return
    } catch (error) {
      if (!(error instanceof ServiceError)) throw error
      message = error.data.message
    }
    if (!isNewest()) return
    // The next step asks again, also within these days.
    calendar.forgetLoad()
    snackbar.error(message ?? t('label.something_gone_wrong'), 6000)
  }

  return { loadAppointments }
}
