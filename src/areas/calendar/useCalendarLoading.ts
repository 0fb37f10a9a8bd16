import { addMonths, endOfISOWeek, startOfISOWeek } from 'date-fns'
import { computed, onScopeDispose, watch, watchSyncEffect } from 'vue'
import { useCurrentUser } from '@/composables/useCurrentUser'
import { useLoad } from '@/composables/useLoad'
import { AppointmentEntity, TeacherEntity } from '@/entities'
import { calendarRange } from '@/helpers/CalendarDateRange'
import { dayOf, startOf } from '@/helpers/days'
import { unanswered } from '@/services/answers'
import type { AppointmentRecord } from '@/services/AppointmentsApi'
import { CalendarApi } from '@/services/CalendarApi'
import { useAppointmentsStore } from '@/stores/appointments'
import { useCalendarStore, type Period } from '@/stores/calendar'
import { previewId } from './useGridStore'

/** A month with its whole weeks. */
function weeksOf(month: string): Period {
  const first = startOf(`${month}-01`)
  return { from: dayOf(startOfISOWeek(first)), to: dayOf(endOfISOWeek(addMonths(first, 1))) }
}

/** Reads whatever the calendar shows and doesn't know yet. The page calls this once; all others only change what is shown. */
export function useCalendarLoading() {
  const calendar = useCalendarStore()
  const { isSchoolAdministrator } = useCurrentUser()

  /** Administrators see the whole school and read the days on screen; everybody else reads whole months. */
  const shown = computed<Period[]>(() => {
    const { activeDate, activeMonth, calendarLayout } = calendar
    if (!isSchoolAdministrator.value) return [weeksOf(activeDate.slice(0, 7)), weeksOf(activeMonth)]
    const days = calendarRange(activeDate, calendarLayout)
    return [{ from: days[0]!, to: days.at(-1)! }]
  })
  const missing = computed(() => shown.value.find(({ from, to }) => !calendar.isKnown(from, to)))

  let asked: Period
  const { loading, failed, load } = useLoad(() => {
    asked = missing.value ?? shown.value[0]!
    const teachers = TeacherEntity.all().map(({ id }) => id)
    return CalendarApi.load({ ...asked, teachers })
  }, store)

  /**
   * Of the days that were read only the answer stays: others may have deleted some while the connection was cut. What is open in
   * the dialog stays besides: the calendar goes on at midnight, and a colleague may have moved it to other days.
   */
  function store(appointments: AppointmentRecord[]) {
    const { from, to } = asked
    const isOther = ({ startDate }: AppointmentEntity) => startDate < from || startDate > to
    const open = AppointmentEntity.find(useAppointmentsStore().currentAppointment.id)
    const kept = AppointmentEntity.all().filter(
      (event) =>
        event === open || String(event.id) === previewId || (!isSchoolAdministrator.value && isOther(event)),
    )
    AppointmentEntity.create([...kept, ...appointments])
    if (open && !isOther(open) && !appointments.some(({ id }) => id === open.id)) void follow(open.id)
    // What is read a second time may have changed, and so may all else that was known.
    const isNews = !isSchoolAdministrator.value && !calendar.isKnown(from, to)
    calendar.known = isNews ? [...calendar.known, asked] : [asked]
  }

  async function follow(id: number) {
    const answer = await CalendarApi.get(id).catch(unanswered)
    if (answer) AppointmentEntity.insert(answer.data)
    else AppointmentEntity.delete(id)
  }

  const waiting: (() => void)[] = []
  watch(loading, () => waiting.splice(0).forEach((resume) => resume()), { flush: 'sync' })

  /** Ends when the calendar knows what it shows, or can't, however often it has to ask. */
  async function loadShown() {
    const isUnderWay = loading.value && asked.from === missing.value?.from && asked.to === missing.value.to
    if (missing.value && !isUnderWay) void load()
    while (loading.value) await new Promise<void>((resume) => waiting.push(resume))
  }

  // Each step asks again for what could not be read.
  watch(
    [
      () => calendar.known,
      () => calendar.activeDate,
      () => calendar.activeMonth,
      () => calendar.calendarLayout,
    ],
    loadShown,
  )
  watchSyncEffect(() => Object.assign(calendar, { loader: loading.value, failed: failed.value }))
  onScopeDispose(() => calendar.$patch({ known: [], loader: false, failed: false }))

  return { loadShown }
}
