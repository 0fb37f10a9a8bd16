/**
 * What is written while the service works on an answer is newer than that answer. Each open question remembers these
 * writes, and repeats them over what it brings.
 */
interface Write {
  readonly type: string
  readonly run: () => unknown
}

/** In the order in which they were asked. */
let open: Write[][] = []
/** The types that the answer which is just being stored has written. */
let written = new Set<string>()

/** Every write to a type goes through here. */
export function write<T>(type: string, run: () => T): T {
  written.add(type)
  for (const since of open) since.push({ type, run })
  return run()
}

/**
 * Asked before a request; what it gives back ends the question, and stores the answer if there is one. After signing out
 * nothing is stored any more.
 */
export function question(): (store?: () => unknown) => void {
  const since: Write[] = []
  open.push(since)
  return (store) => {
    const place = open.indexOf(since)
    if (place < 0) return
    // To questions that were asked later this answer is old; to earlier ones it is news.
    const later = open.splice(place).slice(1)
    try {
      written = new Set()
      store?.()
      const answered = written
      for (const { type, run } of since) if (answered.has(type)) write(type, run)
    } finally {
      open.push(...later)
    }
  }
}

export function forgetQuestions() {
  open = []
}
