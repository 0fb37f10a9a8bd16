import { computed, shallowReactive } from 'vue'
import { EventBus } from '@/helpers/EventBus'
import { showConfirm, type Question } from '@/helpers/NativeDialogs'
import { t } from '@/locales/I18n'
import { mayHaveWorked, ServiceError, type Answer, type Refusal } from '@/services/answers'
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

/** What sending comes to; `null` is the lost answer to something new, see `making`. */
export type Outcome<T> = Promise<Pick<Answer<T>, 'data'> | false | null | typeof calledOff>

const sendAgain = (): Question => ({ text: t('messages.send_again'), action: t('btn.resend') })

interface Submission<T, Args extends unknown[]> {
  /** Asked first; without one the change is sent at once. */
  question?: (...args: Args) => Question | false | undefined
  send: (...args: Args) => Outcome<T>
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
   * nothing is sent before it has succeeded. Without it whatever is on screen is read anew, and the user is asked before
   * something new is sent again.
   */
  reread?: () => Promise<Standing<T>>
}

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
  /** Those of which nobody knows how they have ended. */
  const unclear = new Set<unknown>()
  let told: string | undefined

  async function submit(...args: Args): Promise<boolean> {
    const record = recordOf(args)
    if (records.has(record)) return false
    records.add(record)
    try {
      return await ask(record, args)
    } finally {
      records.delete(record)
    }
  }

  async function ask(record: unknown, args: Args) {
    const asked = question?.(...args)
    if (asked && !(await showConfirm(asked))) return false
    if (unclear.has(record)) {
      const state = await look(record)
      if (!state) tellNoAnswer()
      if (state === true) tellNoAnswer('messages.answer_lost')
      if (typeof state === 'object') return end(state.data, args)
      const isWanted = state === 'unsent' || (state === 'missing' && (await showConfirm(sendAgain())))
      // What has been read may change the user's mind.
      if (!isWanted) return false
      unclear.delete(record)
    }
    let refusal: ServiceError | undefined
    let mayHaveMade = false
    try {
      const answer = await send(...args)
      if (answer === calledOff) return false
      if (answer) return await end(answer.data, args)
      mayHaveMade = answer === null
    } catch (error) {
      if (!(error instanceof ServiceError)) throw error
      refusal = error
      mayHaveMade = error.mayHaveMade
    }
    if (refusal) tellRefusal(refusal)
    else tellNoAnswer()
    const isUnclear = !refusal || mayHaveWorked(refusal)
    const state = isUnclear && (reread || mayHaveMade) ? await look(record) : false
    if (typeof state === 'object') return end(state.data, args)
    // It can be reached again, and the screen may show the change already.
    if (state === true && !refusal) tellNoAnswer('messages.answer_lost')
    await failed?.(refusal, ...args)
    if (isUnclear && !reread && !isSilent) EventBus.emit('news-missed')
    return false
  }

  async function look(record: unknown): Promise<Standing<T>> {
    unclear.add(record)
    const state = reread
      ? await reread().catch((error: unknown) => {
          if (!(error instanceof ServiceError)) throw error
          return false as const
        })
      : 'missing'
    if (state && state !== 'missing') unclear.delete(record)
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
