import { computed, shallowReactive } from 'vue'
import { EventBus } from '@/helpers/EventBus'
import { showConfirm, type Question } from '@/helpers/NativeDialogs'
import { t } from '@/locales/I18n'
import {
  mayHaveWorked,
  quietly,
  ServiceError,
  unanswered,
  type Answer,
  type Refusal,
} from '@/services/answers'
import { snackbar } from './snackbar'
import { useSending } from './work'

/**
 * What is known of a change, from sending it or from looking for it later:
 * - its answer: it is made;
 * - `'unsent'`: nothing has come of it, as when the user says No to a question;
 * - `null`: it is new and may be there all the same, see `making`. It goes again only when the user wants it;
 * - `false`: there was no answer.
 */
export type Outcome<T> = Promise<Pick<Answer<T>, 'data'> | 'unsent' | null | false>

/** The same of a change whose answer was lost, or `true`: the screen shows by now how things stand, and the user judges. */
export type Standing<T> = Promise<Awaited<Outcome<T>> | true>

const isAnswer = <T>(outcome: Awaited<Standing<T>>) => typeof outcome === 'object' && outcome !== null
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
   * For what must not happen twice, such as payments: reads what has become of it when its answer was lost. Nothing is sent
   * again before this has an answer. Without it whatever is on screen is read anew.
   */
  reread?: (...args: Args) => Standing<T>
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
  /** Those that are locked, and whether they still wait for an answer. */
  const records = shallowReactive(new Map<unknown, boolean>())
  const busy = computed(() => records.size > 0)
  useSending(() => [...records.values()].includes(true))
  /** Those whose last answer was lost. */
  const unclear = new Set<unknown>()
  let told: string | undefined

  async function submit(...args: Args): Promise<boolean> {
    const record = recordOf(args)
    if (records.has(record)) return false
    records.set(record, true)
    try {
      const asked = question?.(...args)
      if (asked && !(await showConfirm(asked))) return false
      return await sendOnce(record, args)
    } finally {
      records.delete(record)
    }
  }

  async function sendOnce(record: unknown, args: Args) {
    if (unclear.has(record)) {
      const last = await look(record, args)
      if (isAnswer(last)) return end(last.data, args)
      // What has been read may change the user's mind.
      if (typeof last === 'boolean') return tellNoAnswer(last)
      if (last === null && !(await showConfirm(sendAgain()))) return false
      unclear.delete(record)
    }

    let outcome: Awaited<Standing<T>> = false
    let refusal: ServiceError | undefined
    try {
      outcome = await (isSilent ? quietly(() => send(...args)) : send(...args))
    } catch (error) {
      if (!(error instanceof ServiceError)) throw error
      refusal = error
      if (error.mayHaveMade) outcome = null
    }
    if (outcome === 'unsent') return false
    const isUnclear = !outcome && (!refusal || mayHaveWorked(refusal))
    if (isUnclear && (reread || outcome === null)) outcome = await look(record, args)
    if (isAnswer(outcome)) return end(outcome.data, args)

    // The marks of the try before are over.
    placeErrors({})
    if (refusal) tellRefusal(refusal)
    else tellNoAnswer(outcome === true)
    await failed?.(refusal, ...args)
    // What the service doesn't know others have deleted, and it still stands on screen.
    const isGone = refusal?.status === 404
    if ((isGone || (isUnclear && !reread)) && !isSilent) EventBus.emit('news-missed')
    return false
  }

  /** What has become of a change whose answer was lost. */
  async function look(record: unknown, args: Args) {
    unclear.add(record)
    const outcome = reread ? await reread(...args).catch(unanswered) : null
    if (outcome) unclear.delete(record)
    return outcome
  }

  async function end(data: T, args: Args) {
    records.set(recordOf(args), false)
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

  /** The service can be reached again where the screen shows how things stand. */
  function tellNoAnswer(isShown: boolean) {
    if (isSilent) return false
    if (told) snackbar.delete(told)
    told = snackbar.error(t(isShown ? 'messages.answer_lost' : 'messages.no_internet_connection'), 6000).id
    return false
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
