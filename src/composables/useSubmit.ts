import { computed, shallowReactive } from 'vue'
import { showConfirm, type Question } from '@/helpers/NativeDialogs'
import { t } from '@/locales/I18n'
import { ServiceError, type Answer, type Refusal } from '@/services/answers'
import { snackbar } from './snackbar'
import { useSending } from './work'

/** Given by `send` when the user answers a question of its own with No: neither a success nor a failure. */
export const calledOff = Symbol('called off')

/**
 * What has become of a change whose answer was lost: not to be read yet, or read. Whoever finds it made gives what the answer
 * would have held; whoever knows that nothing has come of it says `unsent`, and the next try goes on. What is new and can't be
 * found is `missing`: the service may still be at work on it, so the next try looks again, and asks before it sends.
 */
export type Standing<T> = boolean | 'unsent' | 'missing' | Pick<Answer<T>, 'data'>

const sendAgain = (): Question => ({ text: t('messages.send_again'), action: t('btn.resend') })

interface Submission<T, Args extends unknown[]> {
  /** Asked first; without one the change is sent at once. */
  question?: (...args: Args) => Question | false | undefined
  send: (...args: Args) => Promise<Pick<Answer<T>, 'data'> | false | typeof calledOff>
  /**
   * Runs only when the service has answered: here things are stored, told and closed. It also runs when the screen has gone,
   * so it calls functions and stores; an `emit` would be lost.
   */
  done?: (data: T, ...args: Args) => unknown
  /** Runs when it has not, or when it refused; both are told already. */
  failed?: (error: ServiceError | undefined, ...args: Args) => unknown
  /** Shows the errors of fields; gives back the texts that no field can show. */
  placeErrors?: (errors: NonNullable<Refusal['errors']>) => string[]
  /** The field that shows a refusal which names none. */
  messageField?: string
  /** Where a refusal is told, when not in a message on screen. It always has a text. */
  tell?: (refusal: Refusal & { message: string }) => unknown
  /** For what the program sends by itself: nobody waits for it, and nobody is told. */
  isSilent?: boolean
  /**
   * For what must not happen twice, such as payments: when it is unclear how it has ended, this reads how things stand, and
   * nothing is sent before it has succeeded.
   */
  reread?: () => Promise<Standing<T>>
}

/** A gateway speaks for a service that it could not hear, and a service may break down when its work is done. */
export const mayHaveWorked = ({ status }: ServiceError) => status >= 500

/** Names the record that an action is about, by its first argument: the next one in a list is free. */
function recordOf([first]: unknown[]): unknown {
  if (typeof first === 'object' && first && 'id' in first) return first.id
  return typeof first === 'number' || typeof first === 'string' ? first : undefined
}

/**
 * Sends a change once, however often it is asked for: the action is locked from the click until it has ended, its question
 * included. Whoever has sent it learns how it ended, in the place where it is understood.
 */
export function useSubmit<T, Args extends unknown[] = []>({
  question,
  send,
  done,
  failed,
  placeErrors = (errors) => Object.values(errors).flat(),
  messageField,
  tell,
  isSilent = false,
  reread,
}: Submission<T, Args>) {
  const records = shallowReactive(new Set<unknown>())
  const busy = computed(() => records.size > 0)
  useSending(() => busy.value)
  let isUnclear = false
  let told: string | undefined

  async function submit(...args: Args): Promise<boolean> {
    const record = recordOf(args)
    if (records.has(record)) return false
    records.add(record)
    try {
      return await ask(args)
    } finally {
      records.delete(record)
    }
  }

  async function ask(args: Args) {
    const asked = question?.(...args)
    if (asked && !(await showConfirm(asked))) return false
    if (isUnclear) {
      const state = await look()
      if (!state) tellNoAnswer()
      if (state === true) tellNoAnswer('messages.answer_lost')
      if (typeof state === 'object') return end(state.data, args)
      const isWanted = state === 'unsent' || (state === 'missing' && (await showConfirm(sendAgain())))
      // What has been read may change the user's mind.
      if (!isWanted) return false
      isUnclear = false
    }
    let refusal: ServiceError | undefined
    try {
      const answer = await send(...args)
      if (answer === calledOff) return false
      if (answer) return await end(answer.data, args)
    } catch (error) {
      if (!(error instanceof ServiceError)) throw error
      refusal = error
    }
    if (refusal) tellRefusal(refusal)
    else tellNoAnswer()
    const state = !refusal || mayHaveWorked(refusal) ? await look() : false
    if (typeof state === 'object') return end(state.data, args)
    // It can be reached again, and the screen may show the change already.
    if (state === true && !refusal) tellNoAnswer('messages.answer_lost')
    await failed?.(refusal, ...args)
    return false
  }

  async function look(): Promise<Standing<T>> {
    if (!reread) return false
    isUnclear = true
    const state = await reread().catch((error: unknown) => {
      if (!(error instanceof ServiceError)) throw error
      return false as const
    })
    isUnclear = !state || state === 'missing'
    return state
  }

  async function end(data: T, args: Args) {
    if (told) snackbar.delete(told)
    told = undefined
    try {
      await done?.(data, ...args)
    } catch (error) {
      // It is saved, whatever becomes of what is read after it.
      if (!(error instanceof ServiceError)) throw error
    }
    return true
  }

  function tellNoAnswer(text = 'messages.no_internet_connection') {
    if (isSilent) return
    if (told) snackbar.delete(told)
    told = snackbar.error(t(text), 6000).id
  }

  function tellRefusal({ data, isTold }: ServiceError) {
    if (isSilent || isTold) return
    const { errors = {} } = data
    const said = [data.message, ...Object.values(errors).flat()].find(Boolean)
    const message = said ?? t('label.something_gone_wrong')
    if (tell) return void tell({ ...data, message })
    const named = Object.keys(errors).length || !said || !messageField ? errors : { [messageField]: [said] }
    const homeless = placeErrors(named)
    const text = Object.keys(named).length ? homeless.join(' ') : message
    // It stays until it is closed: what was refused must not be missed.
    if (text) told = snackbar.show({ message: text, color: 'error' }).id
  }

  return { busy, submit, isBusyWith: (record: unknown) => records.has(record) }
}
