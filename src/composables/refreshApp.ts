import { EventBus } from '@/helpers/EventBus'
import { RealtimeClient } from '@/realtime/RealtimeClient'

/** Builds the frame and the page anew, for another child or school. */
export function refreshApp() {
  RealtimeClient.leaveAll()
  EventBus.emit('refresh-app')
}
