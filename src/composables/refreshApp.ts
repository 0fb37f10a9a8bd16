import { nextTick } from 'vue'
import { EventBus } from '@/helpers/EventBus'
import { RealtimeClient } from '@/realtime/RealtimeClient'

/** Takes the page away, before what it shows is: it would ask for what it no longer may. `refreshApp` brings the next. */
export async function endPage() {
  EventBus.emit('end-page')
  await nextTick()
}

/** Builds the frame and the page anew, for another child or school. */
export function refreshApp() {
  RealtimeClient.leaveAll()
  EventBus.emit('refresh-app')
}
