import { EventBus } from '@/helpers/EventBus'
import { unsaved } from '@/helpers/questions'
import { mayHaveWorked, ServiceError, type Answer, type Refusal } from '@/services/answers'
import { useSubmit } from './useSubmit'

/** Where records stand on screen: an entity type, or whatever shows a single one. */
interface Place<Row extends object> {
  find(id: number): Row | null
  update(id: number, changes: Partial<Row>): unknown
}

interface Change<Row extends object, T> {
  /** Gets the record as the service has it, and all that is wished of it. Also stores what else the answer says. */
  send: (stored: Row, wished: Partial<Row>) => Promise<Answer<T> | false>
  /** Where a refusal is told, when not in a message on screen. */
  tell?: (refusal: Refusal) => unknown
}

interface Wish<Row extends object> {
  wished: Partial<Row>
  /** What the service has in its place. */
  stored: Partial<Row>
  /** An earlier one got no answer: nobody knows what is stored. */
  isUnclear?: boolean
  ending?: Promise<boolean>
}

/**
 * For what is changed by hand: it shows at once, and is never locked. What is changed while its record is being saved goes
 * after it, so that the last wish wins. When that one is refused or gets no answer, the record goes back to what is stored.
 */
export function useInstantChange<Row extends object, T>(
  place: Place<NoInfer<Row>>,
  { send, tell }: Change<Row, T>,
) {
  /** Those of the records that are being saved. */
  const wishes = new Map<number, Wish<Row>>()
  /** Others may have changed it since. */
  function isShown(id: number) {
    const row = place.find(id)
    return (
      row && Object.entries(wishes.get(id)!.wished).every(([name, value]) => row[name as keyof Row] === value)
    )
  }

  const { submit, busy, isBusyWith } = useSubmit({
    async send(id: number) {
      const wish = wishes.get(id)!
      let row = place.find(id)!
      for (;;) {
        const { wished } = wish
        // The screen may have gone on to others.
        row = place.find(id) ?? row
        const isLast = () => wish.wished === wished
        try {
          const answer = await send({ ...row, ...wish.stored }, wished)
          if (isLast()) return answer
          if (answer) wish.stored = { ...wish.stored, ...wished }
          else wish.isUnclear = true
        } catch (error) {
          if (isLast() || !(error instanceof ServiceError)) throw error
          wish.isUnclear ||= mayHaveWorked(error)
        }
      }
    },
    // A change of another field by somebody else may have brought the old values back.
    done: (_, id) => place.update(id, wishes.get(id)!.wished),
    failed(_, id) {
      const { stored, isUnclear } = wishes.get(id)!
      if (isShown(id)) place.update(id, stored)
      if (isUnclear) EventBus.emit('news-missed')
    },
    tell,
  })

  /** Says whether it is saved in the end. */
  function change(id: number, changes: Partial<Row>): Promise<boolean> {
    const row = place.find(id)
    if (!row) return Promise.resolve(false)
    const wish: Wish<Row> = wishes.get(id) ?? { wished: {}, stored: {} }
    const before = Object.fromEntries(Object.keys(changes).map((name) => [name, row[name as keyof Row]]))
    wish.wished = { ...wish.wished, ...changes }
    wish.stored = { ...(before as Partial<Row>), ...wish.stored }
    wishes.set(id, wish)
    place.update(id, changes)
    if (!wish.ending) {
      const show = () => isShown(id) && place.update(id, wish.wished)
      unsaved.add(show)
      wish.ending = submit(id).finally(() => {
        unsaved.delete(show)
        wishes.delete(id)
      })
    }
    return wish.ending
  }

  /** Before what is built on all of them. */
  const settled = () => Promise.all([...wishes.values()].map(({ ending }) => ending))

  return { busy, isBusyWith, change, settled }
}
