import { onScopeDispose } from 'vue'
import { AppointmentRealtimeEvents } from '@/realtime/events'
import { useChannel } from './useChannel'
import { useCurrentUser } from './useCurrentUser'

/** Milliseconds in which changes are gathered: a copied week brings hundreds at once. */
const pause = 1000

/**
 * For lists of appointments outside the calendar: others have changed some. Only the service knows what belongs to a list
 * now, so `refresh` reads it anew.
 */
export function useAppointmentNews(refresh: () => unknown) {
  const { currentUser } = useCurrentUser()
  const channel = useChannel(`school-channel.${currentUser.value!.schoolId}`)
  let next: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(next))

  function gather() {
    next ??= setTimeout(() => {
      next = undefined
      refresh()
    }, pause)
  }
  for (const event of AppointmentRealtimeEvents) channel.listen(event, gather)
}
