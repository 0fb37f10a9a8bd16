import { shallowRef, triggerRef, type ShallowRef } from 'vue'

export type Key = string | number | readonly (string | number)[]

/** Addresses bring ids as texts, answers as numbers: both name the same row. */
export function keyText(key: unknown): string {
  return Array.isArray(key) ? key.join(',') : String(key)
}

/** Two values are the same to a query when their names are: 5 and "5", but not null and "null". */
export function nameOf(value: unknown): string {
  return typeof value === 'string' ? value : typeof value === 'number' ? `${value}` : `\0${value}`
}

/** Wakes those who have read something. */
class Signal {
  private ref: ShallowRef<null> | undefined

  track() {
    this.ref ??= shallowRef(null)
    void this.ref.value
  }

  wake() {
    if (this.ref) triggerRef(this.ref)
  }

  /**
   * Says whether it can be thrown away. Who listens is known only to Vue's own `dep`: without it signals would merely be
   * kept. A computed value that nobody shows isn't listed there, so it is told to ask again.
   */
  release(): boolean {
    const dep = (this.ref as { dep?: { subs?: object } } | undefined)?.dep
    if (this.ref && (!dep || dep.subs)) return false
    this.wake()
    return true
  }
}

const fewest = 500

/** Signals by name. Those that nobody needs any more go whenever their number has doubled. */
class Signals<Item extends Signal> {
  private readonly items = new Map<string, Item>()
  private most = fewest

  constructor(private readonly make: () => Item) {}

  get(name: string): Item {
    let item = this.items.get(name)
    if (!item) {
      if (this.items.size >= this.most) this.sweep()
      this.items.set(name, (item = this.make()))
    }
    return item
  }

  /** The one that somebody may listen to. */
  peek(name: string): Item | undefined {
    return this.items.get(name)
  }

  all(): Item[] {
    return [...this.items.values()]
  }

  sweep() {
    for (const [name, item] of this.items) if (item.release()) this.items.delete(name)
    this.most = Math.max(fewest, 2 * this.items.size)
  }
}

/** A row with its place in the list: whole-number keys ascending, after them text keys as they came. */
interface Entry<Row> {
  readonly key: string
  readonly place: number
  row: Row
}

const textPlaces = 2 ** 32

/** Rows that queries read together. Their order is kept, so that a changed row costs no sorting. */
class Bucket<Row> extends Signal {
  private entries: Entry<Row>[] = []
  private readonly removed = new Set<Entry<Row>>()
  private isSorted = true

  read(): Row[] {
    this.track()
    if (this.removed.size) this.entries = this.entries.filter((entry) => !this.removed.has(entry))
    this.removed.clear()
    if (!this.isSorted) this.entries.sort((a, b) => a.place - b.place)
    this.isSorted = true
    return this.entries.map((entry) => entry.row)
  }

  add(entry: Entry<Row>) {
    // It has left since the last reading and still stands in its place.
    if (this.removed.delete(entry)) return
    const last = this.entries.at(-1)
    this.isSorted &&= !last || last.place < entry.place
    this.entries.push(entry)
  }

  remove(entry: Entry<Row>) {
    this.removed.add(entry)
  }

  clear() {
    this.entries = []
    this.removed.clear()
    this.isSorted = true
  }

  override release() {
    return this.entries.length === this.removed.size && super.release()
  }
}

/**
 * The buckets of one combination of fields. It is filled when a query first needs it, and again after the whole table
 * was replaced; in between it follows single rows.
 */
class Index<Row> {
  readonly buckets = new Signals(() => new Bucket<Row>())
  isStale = true

  constructor(private readonly fields: readonly string[]) {}

  nameOf(values: readonly unknown[]) {
    return values.map(nameOf).join('\u0001')
  }

  bucketOf(row: Row) {
    return this.buckets.get(this.nameOf(this.fields.map((field) => row[field as keyof Row])))
  }

  fill(entries: Iterable<Entry<Row>>) {
    for (const bucket of this.buckets.all()) bucket.clear()
    this.buckets.sweep()
    for (const entry of entries) this.bucketOf(entry.row).add(entry)
    this.isStale = false
  }
}

/** The rows of one type. Queries read buckets; a write wakes each bucket that it touched once, after all is in place. */
export class Table<Row extends object> {
  private entries = new Map<string, Entry<Row>>()
  private readonly everything = new Bucket<Row>()
  private readonly indexes = new Map<string, Index<Row>>()
  private readonly keys = new Signals(() => new Signal())
  private readonly parts = new Set<Table<Row>>()
  private nextTextPlace = textPlaces

  /** A table for some of these rows, which follows every change of them. */
  part(): Table<Row> {
    const part = new Table<Row>()
    this.parts.add(part)
    return part
  }

  release(part: Table<Row>) {
    this.parts.delete(part)
  }

  /** Holds the rows of these keys from now on, as they are in the whole table. */
  take(whole: Table<Row>, keys: readonly string[]) {
    const wanted = new Set(keys)
    this.remove([...this.entries.keys()].filter((key) => !wanted.has(key)))
    this.put(keys.flatMap((key) => (this.entries.has(key) ? [] : [[key, whole.peek(key)!] as const])))
  }

  all(): Row[] {
    return this.everything.read()
  }

  find(key: string): Row | null {
    this.keys.get(key).track()
    return this.entries.get(key)?.row ?? null
  }

  /** The rows of these keys, in the order of the table. */
  pick(keys: Iterable<string>): Row[] {
    const found = [...keys].flatMap((key) => {
      this.keys.get(key).track()
      return this.entries.get(key) ?? []
    })
    return found.sort((a, b) => a.place - b.place).map((entry) => entry.row)
  }

  /** The stored row for a write that continues it; reading it wakes nobody. */
  peek(key: string): Row | undefined {
    return this.entries.get(key)?.row
  }

  /** A test over all rows for a write, without becoming a reader of the table. */
  keysWhere(test: (row: Row) => boolean): string[] {
    return [...this.entries.values()].filter((entry) => test(entry.row)).map((entry) => entry.key)
  }

  match(fields: readonly string[], values: readonly unknown[]): Row[] {
    const name = fields.join(',')
    let index = this.indexes.get(name)
    if (!index) this.indexes.set(name, (index = new Index(fields)))
    if (index.isStale) index.fill(this.entries.values())
    return index.buckets.get(index.nameOf(values)).read()
  }

  replaceAll(rows: readonly (readonly [string, Row])[]) {
    const before = this.entries
    this.entries = new Map()
    this.everything.clear()
    this.nextTextPlace = textPlaces
    for (const [key, row] of rows) this.store(key, row)
    for (const index of this.indexes.values()) index.isStale = true

    const buckets = [...this.indexes.values()].flatMap((index) => index.buckets.all())
    this.wake([this.everything, ...buckets], new Set([...before.keys(), ...this.entries.keys()]))
    for (const part of this.parts) part.replaceAll(rows.filter(([key]) => part.entries.has(key)))
  }

  put(rows: readonly (readonly [string, Row])[]) {
    if (!rows.length) return
    const touched = new Set<Signal>([this.everything])
    for (const [key, row] of rows) {
      const old = this.entries.get(key)?.row
      const entry = this.store(key, row)
      for (const index of this.indexes.values()) {
        if (index.isStale) continue
        const [from, to] = [old && index.bucketOf(old), index.bucketOf(row)]
        if (from !== to) {
          from?.remove(entry)
          to.add(entry)
        }
        if (from) touched.add(from)
        touched.add(to)
      }
    }
    this.wake(
      touched,
      rows.map(([key]) => key),
    )
    for (const part of this.parts) part.put(rows.filter(([key]) => part.entries.has(key)))
  }

  remove(keys: readonly string[]) {
    const touched = new Set<Signal>()
    for (const key of keys) {
      const entry = this.entries.get(key)
      if (!entry) continue
      this.entries.delete(key)
      const indexes = [...this.indexes.values()].filter((index) => !index.isStale)
      for (const bucket of [this.everything, ...indexes.map((index) => index.bucketOf(entry.row))]) {
        bucket.remove(entry)
        touched.add(bucket)
      }
    }
    if (touched.size) this.wake(touched, keys)
    for (const part of this.parts) part.remove(keys)
  }

  private store(key: string, row: Row): Entry<Row> {
    const old = this.entries.get(key)
    if (old) {
      old.row = row
      return old
    }
    const place = /^(0|[1-9]\d{0,8})$/.test(key) ? Number(key) : this.nextTextPlace++
    const entry = { key, place, row }
    this.entries.set(key, entry)
    this.everything.add(entry)
    return entry
  }

  private wake(buckets: Iterable<Signal>, keys: Iterable<string>) {
    for (const bucket of buckets) bucket.wake()
    for (const key of keys) this.keys.peek(key)?.wake()
  }
}
