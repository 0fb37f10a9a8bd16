import { onScopeDispose, ref } from 'vue'
import { ServiceError, type Answer } from '@/services/answers'
import { snackbar } from './snackbar'
import { useEvent } from './useEvent'

/**
 * Loads what a screen shows. Of several requests the latest wins; when one fails, the rows that were there stay and
 * `failed` lets the screen offer another try. After a lost connection the same is asked for again, quietly: `again` says
 * what else, or that it is not, where the user goes on to change what was loaded. `refused` runs for the latest alone.
 */
export function useLoad<T, Args extends unknown[]>(
  send: (...args: Args) => Promise<Answer<T> | false>,
  store: (data: T, ...args: Args) => unknown,
  { again, refused }: { again?: Args | false; refused?: (error: ServiceError) => unknown } = {},
) {
  const loading = ref(false)
  const failed = ref(false)
  let latest = 0
  let asked: Args | undefined
  onScopeDispose(() => latest++)
  useEvent('connection-restored', () => {
    if (asked && again !== false) void request(again ?? asked, !loading.value)
  })

  async function request(args: Args, isQuiet: boolean): Promise<boolean> {
    const turn = ++latest
    asked = args
    loading.value = !isQuiet
    let answer: Answer<T> | false = false
    try {
      answer = await send(...args)
    } catch (error) {
      if (!(error instanceof ServiceError)) throw error
      if (turn === latest && !isQuiet && error.data.message) snackbar.error(error.data.message, 6000)
      if (turn === latest) refused?.(error)
    } finally {
      if (turn === latest) loading.value = false
    }
    if (turn !== latest) return false
    if (answer || !isQuiet) failed.value = !answer
    if (answer) store(answer.data, ...args)
    return Boolean(answer)
  }

  return { loading, failed, load: (...args: Args) => request(args, false) }
}
