import { onScopeDispose } from 'vue'
import { EventBus, type Events } from '@/helpers/EventBus'

/** Hears an event of the program for as long as the screen lives. */
export function useEvent<Name extends keyof Events>(name: Name, handler: (payload: Events[Name]) => void) {
  EventBus.on(name, handler)
  onScopeDispose(() => EventBus.off(name, handler))
}
