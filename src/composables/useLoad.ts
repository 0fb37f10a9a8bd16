import { getCurrentInstance, onScopeDispose, ref } from 'vue'
import { question } from '@/helpers/questions'
import { mayHaveWorked, quietly, ServiceError, type Answer } from '@/services/answers'
import { outdated } from './outdated'
import { snackbar } from './snackbar'
import { isHeardBy } from './useChannel'
import { useEvent } from './useEvent'

/** Milliseconds until the service is asked again for what may be old; each failure doubles them. */
const firstPause = 5_000
const longestPause = 80_000

/**
 * Loads what a screen shows. Of several requests the latest wins; when one fails, the rows that were there stay and
 * `failed` lets the screen offer another try. What is there and may be old, since news were missed or a load has failed, is
 * asked for again, quietly, until it comes: `again` says with what, or that it is not, where the user goes on to change what was
 * loaded. `refused` runs for the latest alone. A `send` that asks several times in turn asks `quietly` from the second on.
 */
export function useLoad<T, Args extends unknown[]>(
  send: (...args: Args) => Promise<Pick<Answer<T>, 'data'> | false>,
  store: (data: T, ...args: Args) => unknown,
  { again, refused }: { again?: Args | false; refused?: (error: ServiceError) => unknown } = {},
) {
  const loading = ref(false)
  const failed = ref(false)
  let latest = 0
  let asked: Args | undefined
  let isLoaded = false
  let pause = firstPause
  let nextTry: ReturnType<typeof setTimeout> | undefined

  const component = getCurrentInstance()
  useEvent('news-missed', askAgain)
  useEvent('channel-joined', (name) => {
    if (!isHeardBy(component, name)) return
    // Others are joined in the same moment.
    clearTimeout(nextTry)
    nextTry = setTimeout(askAgain, 100)
  })
  onScopeDispose(() => {
    latest++
    clearTimeout(nextTry)
    outdated.delete(askAgain)
  })

  function askAgain(): unknown {
    const args = again ?? asked
    return args && request(args, !loading.value)
  }

  async function request(args: Args, isQuiet: boolean): Promise<boolean> {
    const turn = ++latest
    const isLatest = () => turn === latest
    asked = args
    loading.value = !isQuiet
    clearTimeout(nextTry)
    let answer: Awaited<ReturnType<typeof send>> = false
    let refusal: ServiceError | undefined
    try {
      // However many requests it makes: what is written meanwhile is newer than all of them.
      answer = await question(isQuiet ? quietly(() => send(...args)) : send(...args))
    } catch (error) {
      if (!(error instanceof ServiceError)) throw error
      refusal = error
      if (isLatest() && !isQuiet && !error.isTold && error.data.message)
        snackbar.error(error.data.message, 6000)
      if (isLatest()) refused?.(error)
    } finally {
      if (isLatest()) {
        loading.value = false
        outdated.delete(askAgain)
      }
    }
    if (!isLatest()) return false
    if (!answer) {
      const isGone = [403, 404].includes(refusal?.status ?? 0)
      // What stands on screen may be old now.
      const isOld = isLoaded && again === undefined && (!refusal || mayHaveWorked(refusal))
      // Where somebody waits for it, the screen itself says so and offers another try.
      if (isQuiet && !isGone) outdated.add(askAgain)
      else failed.value = true
      if (isQuiet ? !isGone : isOld) askLater()
      return false
    }
    const { data } = answer
    try {
      store(data, ...args)
    } catch (error) {
      // An answer that the screen can't take in is none to its reader.
      failed.value = true
      console.error(error)
      return false
    }
    failed.value = false
    isLoaded = true
    pause = firstPause
    return true
  }

  function askLater() {
    nextTry = setTimeout(askAgain, pause)
    pause = Math.min(2 * pause, longestPause)
  }

  return {
    loading,
    failed,
    load: (...args: Args) => request(args, false),
    /** Asks for the same again, quietly: something has changed. */
    refresh: askAgain,
  }
}
