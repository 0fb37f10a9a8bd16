import type { Answer, Refusal } from '@/services/answers'
import { useSubmit } from './useSubmit'

/** An entity type, for those who only change its rows. */
interface Changeable<Row extends object> {
  new (record: never): Row
  update(which: (row: Row) => boolean, changes: object): unknown
}

interface Change<Row extends object, T> {
  send: (row: Row, changes: Partial<Row>) => Promise<Answer<T> | false>
  /** What the answer says of the row beside the change itself. */
  answered?: (data: T) => object
  /** Where a refusal is told, when not in a message on screen. */
  tell?: (refusal: Refusal) => unknown
}

/**
 * Shows a change at once, and takes it back when the service refuses or doesn't answer. What others have changed in the
 * meantime stays.
 */
export function useInstantChange<Row extends { readonly id: number }, T>(
  type: Changeable<Row>,
  { send, answered, tell }: Change<Row, T>,
) {
  const { submit, busy, isBusyWith } = useSubmit({
    send,
    // A change of another field by somebody else may have brought the old values back.
    done: (data, { id }, changes) => type.update((row) => row.id === id, { ...changes, ...answered?.(data) }),
    failed(_, before, changes) {
      const names = Object.keys(changes) as (keyof Row)[]
      type.update(
        (row) => row.id === before.id && names.every((name) => row[name] === changes[name]),
        Object.fromEntries(names.map((name) => [name, before[name]])),
      )
    },
    tell,
  })

  async function change(row: Row, changes: Partial<Row>) {
    if (isBusyWith(row.id)) return false
    type.update(({ id }) => id === row.id, changes)
    return submit(row, changes)
  }

  return { busy, change }
}
