import { onScopeDispose } from 'vue'

/** Runs each time the user comes back to the program: from another tab, or on phones from another app. */
export function useReturn(action: () => unknown) {
  const run = () => document.hidden || action()
  document.addEventListener('visibilitychange', run)
  onScopeDispose(() => document.removeEventListener('visibilitychange', run))
}
