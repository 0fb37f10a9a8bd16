import { computed } from 'vue'
import { useRouter } from 'vue-router'
import type { LegacyEvent } from '@/entities/LegacyEvent'
import { useOlderEventsStore } from '../useOlderEventsStore'
import { asAppointment } from './asAppointment'

/** What boxes and cards of an older event have in common: a click opens its dialog, a double click its page. */
export function useEventCard(event: () => LegacyEvent) {
  const router = useRouter()
  const store = useOlderEventsStore()
  return {
    appointment: computed(() => asAppointment(event())),
    eventShow() {
      if (!asAppointment(event()).isBlocked) store.eventOpenAction(event())
    },
    openPage() {
      store.finishEventCreation()
      return router.push({ name: 'calendar.appointment', params: { id: event().id } })
    },
  }
}
