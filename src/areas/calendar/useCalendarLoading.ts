import { addMonths, endOfISOWeek, startOfISOWeek } from 'date-fns'
import { snackbar } from '@/composables/snackbar'
import { useCurrentUser } from '@/composables/useCurrentUser'
import { AppointmentEntity, TeacherEntity } from '@/entities'
import { calendarRange } from '@/helpers/CalendarDateRange'
import { dayOf, startOf, type Day } from '@/helpers/days'
import { isSameList } from '@/helpers/lists'
import { t } from '@/locales/I18n'
import { ServiceError, type Answer } from '@/services/answers'
import type { AppointmentRecord } from '@/services/AppointmentsApi'
import { CalendarApi } from '@/services/CalendarApi'
import { useCalendarStore } from '@/stores/calendar'
import { previewId } from './useGridStore'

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

  /** Of the loaded days only the answer stays: others may have deleted some while the connection was cut. */
  function store(appointments: AppointmentRecord[], from: Day, to: Day) {
    const kept = AppointmentEntity.all().filter(
      ({ id, startDate }) =>
        String(id) === previewId || (!isSchoolAdministrator.value && (startDate < from || startDate > to)),
    )
    AppointmentEntity.create([...kept, ...appointments])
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
        let before: AppointmentEntity[]
        let answer: Answer<AppointmentRecord[]> | false
        do {
          before = AppointmentEntity.all()
          answer = await CalendarApi.load({ from, to, teachers })
          // What was saved here in the meantime may be missing in the answer.
        } while (answer && isNewest() && !isSameList(before, AppointmentEntity.all()))
        if (answer && isNewest()) store(answer.data, from, to)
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
