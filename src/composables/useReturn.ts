import { onScopeDispose } from 'vue'

/**
 * Runs each time the user comes back to the program: from another tab, or on phones from another app. It gets the milliseconds
 * for which nobody has looked.
 */
export function useReturn(action: (away: number) => unknown) {
  let left = Date.now()
  const run = () => {
    if (document.hidden) left = Date.now()
    else action(Date.now() - left)
  }
  document.addEventListener('visibilitychange', run)
  onScopeDispose(() => document.removeEventListener('visibilitychange', run))
}
