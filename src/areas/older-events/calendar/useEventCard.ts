import { computed, onScopeDispose } from 'vue'
import { useRouter } from 'vue-router'
import type { LegacyEvent } from '@/entities/LegacyEvent'
import { useOlderEventsStore } from '../useOlderEventsStore'
import { asAppointment } from './asAppointment'

/** Milliseconds. An open dialog would catch the second click. */
const doubleClick = 250

/** What boxes and cards of an older event have in common: a click opens its dialog, a double click its page. */
export function useEventCard(event: () => LegacyEvent) {
  const router = useRouter()
  const store = useOlderEventsStore()
  const appointment = computed(() => asAppointment(event()))
  let timer: ReturnType<typeof setTimeout> | undefined
  const wait = () => clearTimeout(timer)
  onScopeDispose(wait)

  return {
    appointment,
    eventShow() {
      wait()
      if (!appointment.value.isBlocked) timer = setTimeout(() => store.eventOpenAction(event()), doubleClick)
    },
    openPage() {
      wait()
      return router.push({ name: 'calendar.appointment', params: { id: event().id } })
    },
  }
}
