import { shallowRef, triggerRef, type ShallowRef } from 'vue'

/** A row with its place in the list: whole-number keys ascending, after them text keys as they came. */
export interface Entry<Row> {
  readonly key: string
  readonly place: number
  row: Row
}

const textPlaces = 2 ** 32

export type Key = string | number | readonly (string | number)[]

/** Addresses bring ids as texts, answers as numbers: both name the same row. */
export function keyText(key: unknown): string {
  return Array.isArray(key) ? key.join(',') : String(key)
}

/** Two values are the same to a query when their names are: 5 and "5", but not null and "null". */
export function nameOf(value: unknown): string {
  return typeof value === 'string' ? value : typeof value === 'number' ? `${value}` : `\0${value}`
}

/** A set of rows that queries read together, with the one signal that wakes them. */
class Bucket<Row> {
  private readonly entries = new Map<string, Entry<Row>>()
  private sorted: Row[] | undefined
  private signal: ShallowRef<null> | undefined

  read(): readonly Row[] {
    this.signal ??= shallowRef(null)
    void this.signal.value
    this.sorted ??= [...this.entries.values()].sort((a, b) => a.place - b.place).map((entry) => entry.row)
    return this.sorted
  }

  put(entry: Entry<Row>) {
    this.entries.set(entry.key, entry)
    this.sorted = undefined
  }

  drop(key: string) {
    this.entries.delete(key)
    this.sorted = undefined
  }

  clear() {
    this.entries.clear()
    this.sorted = undefined
  }

  wake() {
    if (this.signal) triggerRef(this.signal)
  }
}

/**
 * The buckets of one combination of fields. It is filled when a query first needs it, and again after the whole table
 * was replaced; in between it follows single rows.
 */
class Index<Row> {
  readonly buckets = new Map<string, Bucket<Row>>()
  stale = true

  constructor(private readonly fields: readonly string[]) {}

  nameOf(values: readonly unknown[]) {
    return values.map(nameOf).join('\u0001')
  }

  bucketOf(row: Row) {
    return this.bucket(this.nameOf(this.fields.map((field) => row[field as keyof Row])))
  }

  bucket(name: string) {
    let bucket = this.buckets.get(name)
    if (!bucket) this.buckets.set(name, (bucket = new Bucket()))
    return bucket
  }

  fill(entries: Iterable<Entry<Row>>) {
    for (const bucket of this.buckets.values()) bucket.clear()
    for (const entry of entries) this.bucketOf(entry.row).put(entry)
    this.stale = false
  }
}

/** The rows of one type. Queries read buckets; a write wakes each bucket that it touched once, after all is in place. */
export class Table<Row extends object> {
  private readonly entries = new Map<string, Entry<Row>>()
  private readonly everything = new Bucket<Row>()
  private readonly indexes = new Map<string, Index<Row>>()
  private readonly watchedKeys = new Map<string, ShallowRef<null>>()
  private nextTextPlace = textPlaces

  all() {
    return this.everything.read()
  }

  find(key: string): Row | null {
    let signal = this.watchedKeys.get(key)
    if (!signal) this.watchedKeys.set(key, (signal = shallowRef(null)))
    void signal.value
    return this.entries.get(key)?.row ?? null
  }

  /** The stored row for a write that continues it; reading it wakes nobody. */
  peek(key: string): Row | undefined {
    return this.entries.get(key)?.row
  }

  /** A test over all rows for a write, without becoming a reader of the table. */
  keysWhere(test: (row: Row) => boolean): string[] {
    return [...this.entries.values()].filter((entry) => test(entry.row)).map((entry) => entry.key)
  }

  match(fields: readonly string[], values: readonly unknown[]): readonly Row[] {
    const name = fields.join(',')
    let index = this.indexes.get(name)
    if (!index) this.indexes.set(name, (index = new Index(fields)))
    if (index.stale) index.fill(this.entries.values())
    return index.bucket(index.nameOf(values)).read()
  }

  replaceAll(rows: readonly (readonly [string, Row])[]) {
    const before = [...this.entries.keys()]
    this.entries.clear()
    this.everything.clear()
    this.nextTextPlace = textPlaces
    for (const [key, row] of rows) this.everything.put(this.store(key, row))
    for (const index of this.indexes.values()) index.stale = true

    this.everything.wake()
    for (const index of this.indexes.values()) for (const bucket of index.buckets.values()) bucket.wake()
    this.wakeKeys([...before, ...this.entries.keys()])
  }

  put(rows: readonly (readonly [string, Row])[]) {
    if (!rows.length) return
    const touched = new Set<Bucket<Row>>([this.everything])
    for (const [key, row] of rows) {
      const old = this.entries.get(key)?.row
      const entry = this.store(key, row)
      this.everything.put(entry)
      for (const index of this.indexes.values()) {
        if (index.stale) continue
        if (old) touched.add(this.leave(index.bucketOf(old), key))
        const bucket = index.bucketOf(row)
        bucket.put(entry)
        touched.add(bucket)
      }
    }
    for (const bucket of touched) bucket.wake()
    this.wakeKeys(rows.map(([key]) => key))
  }

  remove(keys: readonly string[]) {
    const touched = new Set<Bucket<Row>>()
    const removed: string[] = []
    for (const key of keys) {
      const old = this.entries.get(key)
      if (!old) continue
      this.entries.delete(key)
      removed.push(key)
      touched.add(this.leave(this.everything, key))
      for (const index of this.indexes.values())
        if (!index.stale) touched.add(this.leave(index.bucketOf(old.row), key))
    }
    for (const bucket of touched) bucket.wake()
    this.wakeKeys(removed)
  }

  private leave(bucket: Bucket<Row>, key: string) {
    bucket.drop(key)
    return bucket
  }

  private store(key: string, row: Row): Entry<Row> {
    const old = this.entries.get(key)
    const place = old?.place ?? (/^\d{1,9}$/.test(key) ? Number(key) : this.nextTextPlace++)
    const entry = { key, place, row }
    this.entries.set(key, entry)
    return entry
  }

  private wakeKeys(keys: readonly string[]) {
    for (const key of keys) {
      const signal = this.watchedKeys.get(key)
      if (signal) triggerRef(signal)
    }
  }
}
