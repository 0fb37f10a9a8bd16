import { unanswered, type Answer } from '@/services/answers'

/** Services word the same value in several ways: amounts as texts, nothing as an empty one. */
function plain(value: unknown) {
  const text = String(value ?? '').trim()
  return /^-?\d+(\.\d+)?$/.test(text) ? Number(text).toFixed(2) : text
}

/**
 * For forms that enter something new, such as a payment: when the answer is lost, the entry is looked for among what was not
 * there when the form opened. So nothing may be sent before that `isKnown`.
 */
export function useLostEntry<Row extends { id?: unknown }>(
  load: () => Promise<Pick<Answer<readonly Row[]>, 'data'> | false>,
) {
  let known: ReadonlySet<unknown> | undefined
  const opening = read()

  async function read() {
    const answer = await load().catch(unanswered)
    if (answer) known ??= new Set(answer.data.map(({ id }) => id))
    return answer
  }

  return {
    isKnown: async () => Boolean((await opening) || known || (await read())),
    /**
     * As `reread` gives it. Colleagues enter alike things at the same time: name all that was sent, or what is theirs counts as
     * one's own.
     */
    async find(sent: { [Name in keyof Row]?: unknown }, isOwn?: (row: Row) => boolean) {
      const answer = await read()
      if (!answer) return answer
      const data = answer.data.find(
        (row) =>
          !known!.has(row.id) &&
          Object.entries(sent).every(([name, value]) => plain(row[name as keyof Row]) === plain(value)) &&
          (isOwn?.(row) ?? true),
      )
      return data ? { data } : null
    },
  }
}
