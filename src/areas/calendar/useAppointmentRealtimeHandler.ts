import { onScopeDispose } from 'vue'
import { useChannel } from '@/composables/useChannel'
import { useCurrentUser } from '@/composables/useCurrentUser'
import { AppointmentEntity } from '@/entities'
import {
  AppointmentRealtimeEvents,
  type AppointmentEvent,
  type BroadcastAppointment,
} from '@/realtime/events'
import type { AppointmentRecord } from '@/services/AppointmentsApi'
import { outcomeOf } from './appointmentEvents'
import { useGridStore } from './useGridStore'

/**
 * Keeps the appointments as all others change them, for as long as the screen lives. A copied week brings hundreds of
 * broadcasts at once: those of one moment are written together.
 */
export function useAppointmentRealtimeHandler() {
  const { currentUser } = useCurrentUser()
  const grid = useGridStore()
  const channel = useChannel(`school-channel.${currentUser.value!.schoolId}`)
  const waiting: [AppointmentEvent, BroadcastAppointment][] = []
  let timer: ReturnType<typeof setTimeout> | undefined

  for (const event of AppointmentRealtimeEvents)
    channel.listen(event, (appointment) => {
      waiting.push([event, appointment])
      // A window that nobody looks at has no frames: what waits for one would go over all that is read until then.
      timer ??= setTimeout(write, 16)
    })
  onScopeDispose(() => clearTimeout(timer))

  function write() {
    timer = undefined
    if (!currentUser.value) return
    const rows = new Map<number, AppointmentRecord | null>()
    for (const [event, appointment] of waiting.splice(0)) {
      const outcome = outcomeOf(event, appointment, currentUser.value)
      if (outcome !== undefined) rows.set(appointment.id, outcome)
    }
    AppointmentEntity.delete(({ id }) => rows.get(id) === null)
    for (const [id, row] of rows) if (!row) grid.multiDeleteRemove(id)
    AppointmentEntity.insert([...rows.values()].filter((row) => row !== null))
  }
}
