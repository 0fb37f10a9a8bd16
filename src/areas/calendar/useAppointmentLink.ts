import { onScopeDispose, watch } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { AppointmentEntity } from '@/entities'
import { idIn } from '@/helpers/query'
import { ServiceError } from '@/services/answers'
import { CalendarApi } from '@/services/CalendarApi'
import { useAppointmentsStore } from '@/stores/appointments'
import { useCalendarStore } from '@/stores/calendar'

/** A link to an appointment shows its day and opens it; whatever stored one is open stands in the address. */
export function useAppointmentLink(loadShown: () => Promise<unknown>) {
  const route = useRoute()
  const router = useRouter()
  const appointments = useAppointmentsStore()
  const calendar = useCalendarStore()

  const shown = () => appointments.showModal && (appointments.initialAppointment?.id ?? 'new')

  watch(shown, (id) => {
    if (id !== 'new') void router.replace({ query: id ? { event_id: id } : {} })
  })
  // A link may come while the page is open.
  watch(
    () => route.query.event_id,
    () => void open(),
  )
  onScopeDispose(appointments.closeAppointmentModal)

  async function startOf(id: number) {
    try {
      const answer = await CalendarApi.get(id)
      return answer && answer.data.start
    } catch (error) {
      if (!(error instanceof ServiceError)) throw error
      return undefined
    }
  }

  /** Loads what is shown, at the appointment that the address names. */
  async function open() {
    const link = route.query.event_id
    const id = idIn(link)
    if (id && id === shown()) return
    let day = calendar.activeDate
    // Whoever has gone on to another day is not fetched back.
    const hasGoneOn = () => calendar.activeDate !== day
    const start = id && (await startOf(id))
    // Another link has come in the meantime, or the page has been left.
    if (route.query.event_id !== link) return
    if (start && !hasGoneOn()) {
      day = start.slice(0, 10)
      calendar.setCalendarDate({ activeDate: day, month: day.slice(0, 7) })
    }
    if (id && !AppointmentEntity.find(id)) calendar.refresh()
    await loadShown()
    if (!link || route.query.event_id !== link) return
    const appointment = hasGoneOn() ? null : AppointmentEntity.find(id)
    if (appointment) appointments.showAppointmentModal(appointment)
    if (shown() === id) return
    const { event_id: _, ...query } = route.query
    void router.replace({ query })
  }

  return { open }
}
