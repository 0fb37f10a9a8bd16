import { getCurrentInstance, onScopeDispose, type ComponentInternalInstance } from 'vue'
import { RealtimeClient, type Handler, type Presence } from '@/realtime/RealtimeClient'
import type { RealtimeEvents, Whispers } from '@/realtime/events'

const heard = new WeakMap<ComponentInternalInstance, Set<string>>()

/** Whether a component or one around it listens on the channel. */
export function isHeardBy(component: ComponentInternalInstance | null, channel: string): boolean {
  return component !== null && (heard.get(component)?.has(channel) || isHeardBy(component.parent, channel))
}

/** Listeners on a private channel that go with the screen that made them. */
export function useChannel(name: string) {
  const component = getCurrentInstance()
  if (component) heard.set(component, (heard.get(component) ?? new Set()).add(name))
  const channel = RealtimeClient.private(name)
  const listeners = {
    listen<Name extends keyof RealtimeEvents>(event: Name, handler: Handler<RealtimeEvents[Name]>) {
      channel.listen(event, handler)
      onScopeDispose(() => channel.stopListening(event, handler))
      return listeners
    },
    notification<Payload>(handler: Handler<Payload>) {
      channel.notification(handler)
      onScopeDispose(() => channel.stopNotification(handler))
      return listeners
    },
    listenForWhisper<Name extends keyof Whispers>(event: Name, handler: Handler<Whispers[Name]>) {
      channel.listenForWhisper(event, handler)
      onScopeDispose(() => channel.stopListeningForWhisper(event, handler))
      return listeners
    },
    whisper<Name extends keyof Whispers>(event: Name, payload: Whispers[Name]) {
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
