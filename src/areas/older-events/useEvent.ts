import { useChanges } from '@/composables/work'
import { follow } from './rules/follow'
import { useOlderEventsStore, type EventModel } from './useOlderEventsStore'

/** The event in the dialog, for its fields: `v-model="event.teacherId"`. What a change brings with it follows at once. */
export function useEvent(): EventModel {
  const store = useOlderEventsStore()
  useChanges(() => store.isChanged)
  return new Proxy({} as EventModel, {
    get: (_, name) => Reflect.get(store.newEventModel, name),
    set(_, name, value) {
      store.isChanged = true
      Reflect.set(store.newEventModel, name, value)
      follow(store.newEventModel, name as keyof EventModel)
      return true
    },
  })
}
