import type { Answer } from '@/services/answers'

/**
 * What stores share whose one task is to load all rows of a type: `loadedList('Children', …)` gives `fetchChildren`,
 * `loadingChildren` and `failed`.
 */
export function loadedList<Name extends string, Sent>(
  name: Name,
  send: () => Promise<Answer<Sent[]> | false>,
  store: (rows: Sent[]) => unknown,
) {
  const loading = `loading${name}`
  let latest = 0

  async function load(this: Record<string, boolean>) {
    const turn = ++latest
    this[loading] = true
    const answer = await send().catch(console.error)
    // Signing out has set the flag back: the rows belong to the last user.
    if (turn !== latest || !this[loading]) return
    this[loading] = false
    this.failed = !answer
    if (answer) store(answer.data)
  }

  return {
    state: () => ({ [loading]: false, failed: false }) as Record<`loading${Name}` | 'failed', boolean>,
    actions: { [`fetch${name}`]: load } as Record<`fetch${Name}`, () => Promise<void>>,
  }
}
