import { onScopeDispose } from 'vue'

/**
 * Aborted when the user leaves the screen. Given to a request, nobody waits for its answer any longer; asked after one,
 * it tells whether the next page may still be opened.
 */
export function useScreenSignal(): AbortSignal {
  const controller = new AbortController()
  onScopeDispose(() => controller.abort())
  return controller.signal
}
