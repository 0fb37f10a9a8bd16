import { ref } from 'vue'
import { ServiceError, type Answer, type Refusal } from '@/services/answers'
import { snackbar } from './snackbar'

interface Submission<T, Args extends unknown[]> {
  send: (...args: Args) => Promise<Pick<Answer<T>, 'data'> | false>
  /** Runs only when the service has answered: here things are stored, told and closed. */
  done?: (data: T, ...args: Args) => unknown
  /** Runs when it has not, or when it refused: here a switch springs back. */
  failed?: (error: ServiceError | undefined, ...args: Args) => unknown
  /** Shows the errors of fields; gives back the texts that no field can show. */
  placeErrors?: (errors: NonNullable<Refusal['errors']>) => string[]
  /** The field that shows a refusal which names none. */
  messageField?: string
  /** Where a refusal is told, when not in a message on screen. */
  tell?: (refusal: Refusal) => unknown
}

/** Sends a change once, however often it is asked for, and tells a refusal in the place where it is understood. */
export function useSubmit<T, Args extends unknown[] = []>({
  send,
  done,
  failed,
  placeErrors = (errors) => Object.values(errors).flat(),
  messageField,
  tell,
}: Submission<T, Args>) {
  const busy = ref(false)

  async function submit(...args: Args): Promise<boolean> {
    if (busy.value) return false
    busy.value = true
    let refusal: ServiceError | undefined
    try {
      const answer = await send(...args)
      if (answer) {
        await done?.(answer.data, ...args)
        return true
      }
    } catch (error) {
      if (!(error instanceof ServiceError)) throw error
      refusal = error
      ;(tell ?? tellOnScreen)(error.data)
    } finally {
      busy.value = false
    }
    await failed?.(refusal, ...args)
    return false
  }

  function tellOnScreen({ message, errors = {} }: Refusal) {
    const named =
      Object.keys(errors).length || !message || !messageField ? errors : { [messageField]: [message] }
    const homeless = placeErrors(named)
    const text = Object.keys(named).length ? homeless.join(' ') : message
    // It stays until it is closed: what was refused must not be missed.
    if (text) snackbar.show({ message: text, color: 'error' })
  }

  return { busy, submit }
}
