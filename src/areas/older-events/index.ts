import { defineAsyncComponent, h, type AsyncComponentLoader } from 'vue'
import { useOlderEventsStore } from './useOlderEventsStore'

/**
 * The one way into this room: dialogs for the appointments that the service keeps in its older form. Each shows while the
 * store's flag is set, and is loaded only then.
 */
function opened(load: AsyncComponentLoader) {
  const Dialog = defineAsyncComponent(load)
  return () => {
    const { createEventModal, opening } = useOlderEventsStore()
    return createEventModal ? h(Dialog, { key: opening }) : null
  }
}

export const CreateEventModal = opened(() => import('./CreateEventModal.vue'))
export const TeacherCreateEventModal = opened(() => import('./TeacherCreateEventModal.vue'))
export const StudentCreateEventModal = opened(() => import('./StudentCreateEventModal.vue'))
