import { useLoad } from '@/composables/useLoad'
import type { Answer } from '@/services/answers'

/**
 * For what many screens show and none of them loads, such as balances. Whoever gets an id that may have moved passes it on: it
 * is asked for until it is known, together with all others that are not.
 */
export function useMoved<T>(
  read: (ids: number[]) => Promise<Pick<Answer<T>, 'data'> | false>,
  tell: (known: T) => unknown,
) {
  const moved = new Set<number>()
  const { refresh } = useLoad(
    async (): Promise<{ data: T | undefined } | false> =>
      moved.size ? read([...moved]) : { data: undefined },
    (known) => {
      moved.clear()
      if (known !== undefined) tell(known)
    },
    // Somebody else may have deleted it.
    { again: [], refused: ({ status }) => [403, 404].includes(status) && moved.clear() },
  )
  return (ids: Iterable<number>) => {
    for (const id of ids) moved.add(id)
    refresh()
  }
}
