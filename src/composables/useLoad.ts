import { onScopeDispose, ref } from 'vue'
import { ServiceError, type Answer } from '@/services/answers'
import { snackbar } from './snackbar'

/**
 * Loads what a screen shows. Of several requests the latest wins; when one fails, the rows that were there stay and
 * `failed` lets the screen offer another try.
 */
export function useLoad<T, Args extends unknown[]>(
  send: (...args: Args) => Promise<Answer<T> | false>,
  store: (data: T, ...args: Args) => unknown,
) {
  const loading = ref(false)
  const failed = ref(false)
  let latest = 0
  onScopeDispose(() => latest++)

  async function load(...args: Args): Promise<boolean> {
    const turn = ++latest
    loading.value = true
    let answer: Answer<T> | false = false
    try {
      answer = await send(...args)
    } catch (error) {
      if (!(error instanceof ServiceError)) throw error
      if (turn === latest && error.data.message) snackbar.error(error.data.message, 6000)
    } finally {
      if (turn === latest) loading.value = false
    }
    if (turn !== latest) return false
    failed.value = !answer
    if (answer) store(answer.data, ...args)
    return Boolean(answer)
  }

  return { loading, failed, load }
}
