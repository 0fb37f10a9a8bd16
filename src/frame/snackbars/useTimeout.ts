import { onScopeDispose } from 'vue'
import { Snackbar } from '@/entities/Snackbar'

/** Removes a message when its time is over; without a time it stays. */
export function useTimeout({ id, timeout }: Snackbar) {
  if (timeout < 0) return
  const timer = setTimeout(() => Snackbar.delete(id), timeout)
  onScopeDispose(() => clearTimeout(timer))
}
