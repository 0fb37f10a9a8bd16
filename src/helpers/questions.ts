/**
 * What becomes known while an answer is on its way is newer than that answer. So each request remembers what is written until
 * its answer has come, and whatever stores the answer gets these writes over it. Nobody has to think of it: the HTTP client
 * asks the questions, and everything that is shown is written through `write`.
 */
interface Write {
  readonly place: unknown
  readonly run: () => unknown
}
type Question = Write[]

/** In the order in which they were asked. */
let open: Question[] = []
/** What has just been answered. What is written in the same moment is the answer: to earlier questions it is news. */
let answered: { since: Question; earlier: Question[] } | undefined

/** Each shows once more what the user has changed, as long as that is being saved. */
export const unsaved = new Set<() => unknown>()

/** Every write to a place that answers are stored in, such as an entity type or a value that a screen has loaded. */
export function write<T>(place: unknown, run: () => T): T {
  const result = run()
  const newer = answered?.since.filter((one) => one.place === place) ?? []
  for (const one of newer) one.run()
  const written = { place, run }
  for (const question of answered?.earlier ?? open) {
    // What is newer was heard there when it came: this goes before it.
    const next = newer[0] ? question.indexOf(newer[0]) : question.length
    question.splice(next, 0, written)
  }
  return result
}

/** The answer to a request that is under way. */
export async function question<T>(answer: Promise<T>): Promise<T> {
  const since: Question = []
  open.push(since)
  // The answer may be older than what is being saved.
  const moment = answered
  answered = undefined
  for (const show of unsaved) show()
  answered = moment
  try {
    const data = await answer
    void store({ since, earlier: open.slice(0, open.indexOf(since)) })
    return data
  } finally {
    open = open.filter((one) => one !== since)
  }
}

/** Whoever has waited for the answer stores it in the next steps of their promises, before anything else can happen. */
async function store(moment: typeof answered) {
  answered = moment
  for (let step = 0; step < 100; step++) await null
  if (answered === moment) answered = undefined
}
