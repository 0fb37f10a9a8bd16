import { onScopeDispose } from 'vue'
import { useReturn } from '@/composables/useReturn'
import { Snackbar } from '@/entities/Snackbar'

/** Removes a message when its time is over; without a time it stays. What comes while nobody looks waits for its reader. */
export function useTimeout({ id, timeout }: Snackbar) {
  if (timeout < 0) return
  let timer: ReturnType<typeof setTimeout> | undefined
  const begin = () => (timer ??= setTimeout(() => Snackbar.delete(id), timeout))
  if (!document.hidden) begin()
  useReturn(begin)
  onScopeDispose(() => clearTimeout(timer))
}
