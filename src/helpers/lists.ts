/** The items by the value of one of their fields; of several with the same value the last one stays. */
export function keyBy<Item extends object>(items: readonly Item[], field: keyof Item): Record<string, Item> {
  return Object.fromEntries(items.map((item) => [String(item[field]), item]))
}

/** The items under their keys, all in the order in which they came. */
export function groupBy<Item, Key>(items: readonly Item[], keyOf: (item: Item) => Key): Map<Key, Item[]> {
  const groups = new Map<Key, Item[]>()
  for (const item of items) {
    const key = keyOf(item)
    const group = groups.get(key)
    if (group) group.push(item)
    else groups.set(key, [item])
  }
  return groups
}

/** Whether two lists hold the very same items. */
export const isSameList = (one: readonly unknown[], other: readonly unknown[]) =>
  one.length === other.length && one.every((item, index) => item === other[index])

/** The set with the item in it, or without it when it was there. */
export function toggled<Item>(items: ReadonlySet<Item>, item: Item): ReadonlySet<Item> {
  const changed = new Set(items)
  if (!changed.delete(item)) changed.add(item)
  return changed
}

/** The parts of "2.10a" as pairs of number and letter; none when the text is no such number. */
function partsOf(value: unknown) {
  const text = String(value)
  if (!/^\d+(\.\d+)*[a-z]?$/i.test(text)) return undefined
  return text.split('.').map((part) => ({ number: parseInt(part, 10), letter: part.replace(/\d/g, '') }))
}

/**
 * Sorts a list in place by a dotted number such as 1.9, 1.10, 2.1, 2.1a. What cannot be read comes last: one mistyped
 * number must not close a page.
 */
export function sortByDottedNumber<Item extends object>(items: Item[], field: keyof Item): Item[] {
  return items.sort((left, right) => {
    const [a, b] = [partsOf(left[field]), partsOf(right[field])]
    if (!a || !b) return Number(!a) - Number(!b)
    const none = { number: 0, letter: '' }
    for (let index = 0; index < Math.max(a.length, b.length); index++) {
      const [one, other] = [a[index] ?? none, b[index] ?? none]
      const order =
        one.number - other.number || (one.letter < other.letter ? -1 : Number(one.letter > other.letter))
      if (order) return order
    }
    return 0
  })
}

/** What the work gives for each item, in their order, with only so many under way at once. */
export async function mapInTurns<Item, Result>(
  items: readonly Item[],
  atOnce: number,
  work: (item: Item) => Promise<Result>,
): Promise<Result[]> {
  const results: Result[] = []
  // Whoever fails leaves the loop and thereby closes the queue for all.
  const queue = (function* () {
    yield* items.entries()
  })()
  async function take() {
    for (const [index, item] of queue) results[index] = await work(item)
  }
  await Promise.all(Array.from({ length: atOnce }, take))
  return results
}
