import { defineAsyncComponent, h, type AsyncComponentLoader } from 'vue'
import { useOlderEventsStore } from './useOlderEventsStore'

/**
 * The one way into this room: dialogs for the appointments that the service keeps in its older form. Each shows while the
 * store's flag is set, and is loaded only then.
 */
function opened(load: AsyncComponentLoader) {
  const Dialog = defineAsyncComponent(load)
  return () => (useOlderEventsStore().createEventModal ? h(Dialog) : null)
}

// NotBuiltYet: the three dialogs.
const load = () => import('@/kit/NotBuiltYet.vue')

export const CreateEventModal = opened(load)
export const TeacherCreateEventModal = opened(load)
export const StudentCreateEventModal = opened(load)
