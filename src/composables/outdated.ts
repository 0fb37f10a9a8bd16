import { computed, shallowReactive } from 'vue'

/** What is on screen although the service could not be asked again after news were missed, each with its next try. */
const loads = shallowReactive(new Set<() => unknown>())

export const outdated = {
  some: computed(() => loads.size > 0),
  add: (retry: () => unknown) => loads.add(retry),
  delete: (retry: () => unknown) => loads.delete(retry),
  retry: () => Promise.all([...loads].map((retry) => retry())),
}
