import { onScopeDispose } from 'vue'
import { RealtimeClient, type Presence } from '@/realtime/RealtimeClient'

/** Listeners on a private channel that go with the screen that made them. */
export function useChannel(name: string) {
  const channel = RealtimeClient.private(name)
  const listeners = {
    listen<Payload>(event: string, handler: (payload: Payload) => void) {
      channel.listen(event, handler)
      onScopeDispose(() => channel.stopListening(event, handler))
      return listeners
    },
    notification<Payload>(handler: (payload: Payload) => void) {
      channel.notification(handler)
      onScopeDispose(() => channel.stopNotification(handler))
      return listeners
    },
    listenForWhisper<Payload>(event: string, handler: (payload: Payload) => void) {
      channel.listenForWhisper(event, handler)
      onScopeDispose(() => channel.stopListeningForWhisper(event, handler))
      return listeners
    },
    whisper(event: string, payload: object) {
      channel.whisper(event, payload)
      return listeners
    },
  }
  return listeners
}

/** Who is present on a channel, for as long as the screen lives. */
export function usePresence<Member>(name: string, presence: Presence<Member>) {
  onScopeDispose(RealtimeClient.presence(name).attend(presence))
}
