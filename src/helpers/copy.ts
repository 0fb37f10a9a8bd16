const isPlain = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype

/** A copy to edit: lists and plain records are made anew, all else, such as a file, is taken as it is. */
export function copyOf<T>(value: T): T {
  if (Array.isArray(value)) return value.map(copyOf) as T
  if (!isPlain(value)) return value
  return Object.fromEntries(Object.entries(value).map(([name, part]) => [name, copyOf<unknown>(part)])) as T
}

const isEmpty = (value: unknown) => value === undefined || value === null || value === ''

/** Whether two values hold the same; what is missing, not set or emptied is the same. */
export function isSame(one: unknown, other: unknown): boolean {
  if (one === other || (isEmpty(one) && isEmpty(other))) return true
  if (Array.isArray(one) && Array.isArray(other))
    return one.length === other.length && one.every((item, index) => isSame(item, other[index]))
  if (!isPlain(one) || !isPlain(other)) return false
  return Object.keys({ ...one, ...other }).every((name) => isSame(one[name], other[name]))
}

/** What tells an entry of a list from the others: its `id`, or what ends in `Id`, or the entry itself. */
function nameOf(entry: unknown) {
  if (!isPlain(entry)) return JSON.stringify(entry)
  const key = 'id' in entry ? 'id' : Object.keys(entry).find((name) => name.endsWith('Id'))
  return JSON.stringify(key ? entry[key] : entry)
}

const byName = (list: readonly unknown[]) => new Map(list.map((entry) => [nameOf(entry), entry]))

/**
 * What somebody has changed, over what others have saved since: `before` is what both began with. Records are joined field
 * by field, lists entry by entry; where both changed the same, the user's own word stands. What the user `sent` last may
 * have arrived without an answer: to put the old value back is a change then.
 */
export function withChanges<T>(before: T, edited: T, now: T, sent = before): T {
  if (isSame(sent, now)) return edited
  if (isSame(before, edited)) return now
  if (isSame(before, now)) return edited
  if (Array.isArray(before) && Array.isArray(edited) && Array.isArray(now)) {
    const [old, own, others] = [byName(before), byName(edited), byName(now)]
    const kept = [...others].filter(([name]) => own.has(name) || !old.has(name))
    const added = [...own].filter(([name]) => !others.has(name) && !isSame(own.get(name), old.get(name)))
    return [
      ...kept.map(([name, entry]) =>
        own.has(name) ? withChanges(old.get(name), own.get(name), entry) : entry,
      ),
      ...added.map(([, entry]) => entry),
    ] as T
  }
  if (!isPlain(before) || !isPlain(edited) || !isPlain(now) || !isPlain(sent)) return edited
  const names = Object.keys({ ...now, ...edited })
  return Object.fromEntries(
    names.map((name) => [name, withChanges(before[name], edited[name], now[name], sent[name])]),
  ) as T
}
