/*
 * Gathers conditions, sortings and a limit for one table and answers them only when `get`,
 * `first`, `exists` or `count` is called. `where` splits its conditions between an index and plain
 * tests; the private `rows` then reads a bucket of that index, picks by key or walks through the
 * whole table. The methods that add conditions change this same query and return it, so whoever is
 * handed a query shares its later conditions.
 */
import { compare } from './fields'
import { keyText, nameOf, type Key, type Table } from './table'

/** Ids come from addresses as texts: a number field may be asked with its text. */
export type Asked<T> = T | null | (T extends number ? string : never)
type Test<Row> = (row: Row) => boolean
type Sorting<Row> = { read: (row: Row) => unknown; sign: 1 | -1 }

/**
 * A question to one table. Conditions of the form "field is value" are answered by an index over just these fields, so
 * that a query reads its own rows and is woken by them alone; every other condition tests the rows that are left.
 */
export class Query<Row extends object> {
  /**
   * Holds one value per field. Fields and values go to `table.match` in the order they were asked,
   * and that order is part of the index's name.
   */
  private readonly equal = new Map<string, unknown>()
  /**
   * Undefined means that no choice by key was made, an empty set that no key is left.
   */
  private keys: Set<string> | undefined
  private readonly tests: Test<Row>[] = []
  private readonly alternatives: Test<Row>[] = []
  private readonly sortings: Sorting<Row>[] = []
  private most = Infinity

  constructor(
    private readonly table: Table<Row>,
    private readonly isIndexed: (field: string) => boolean,
    private readonly keyOf: (row: Row) => string,
  ) {}

  where(test: Test<Row>): this
  where<K extends keyof Row & string>(field: K, condition: Asked<Row[K]> | ((value: Row[K]) => boolean)): this
  where<K extends keyof Row & string>(field: K | Test<Row>, condition?: unknown): this {
    // A second value for the same field becomes a test, since the map would overwrite the first:
    // asking for 1 and then for 2 finds nothing.
    if (
      typeof field === 'string' &&
      typeof condition !== 'function' &&
      this.isIndexed(field) &&
      !this.equal.has(field)
    )
      this.equal.set(field, condition)
    else this.tests.push(test(field, condition))
    return this
  }

  /** Rows that meet this are taken even when they fail the other conditions. */
  orWhere(test: Test<Row>): this
  orWhere<K extends keyof Row & string>(
    field: K,
    condition: Asked<Row[K]> | ((value: Row[K]) => boolean),
  ): this
  orWhere<K extends keyof Row & string>(field: K | Test<Row>, condition?: unknown): this {
    this.alternatives.push(test(field, condition))
    return this
  }

  whereId(key: Key): this {
    return this.whereIdIn([key])
  }

  /**
   * Repeated calls narrow the choice: [1, 2] and then ["2", 3] leave only "2", as numbers and
   * texts share one name.
   */
  whereIdIn(keys: readonly Key[]): this {
    const { keys: before } = this
    const wanted = keys.map(keyText)
    this.keys = new Set(before ? wanted.filter((key) => before.has(key)) : wanted)
    return this
  }

  orderBy(by: (keyof Row & string) | ((row: Row) => unknown), direction: 'asc' | 'desc' = 'asc'): this {
    this.sortings.push({
      read: typeof by === 'function' ? by : (row) => row[by],
      sign: direction === 'asc' ? 1 : -1,
    })
    return this
  }

  limit(count: number): this {
    this.most = count
    return this
  }

  get(): Row[] {
    let rows = this.rows()
    // `rows` hands out a fresh array, so sorting in place leaves the table alone. Rows that tie in
    // one sorting go on to the next, and full ties keep the order of the table.
    if (this.sortings.length)
      rows = rows.sort((a, b) => {
        for (const { read, sign } of this.sortings) {
          const order = compare(read(a), read(b))
          if (order) return sign * order
        }
        return 0
      })
    return rows.length > this.most ? rows.slice(0, this.most) : rows
  }

  first(): Row | null {
    return this.get()[0] ?? null
  }

  exists(): boolean {
    return this.rows().length > 0
  }

  count(): number {
    return Math.min(this.rows().length, this.most)
  }

  private rows(): Row[] {
    const { keys, equal, tests, alternatives, table } = this
    // An alternative may take rows from outside the bucket or the keys, so it forces a walk
    // through the whole table.
    if (!keys && !alternatives.length) {
      const rows = equal.size ? table.match([...equal.keys()], [...equal.values()]) : table.all()
      return tests.length ? rows.filter((row) => tests.every((meets) => meets(row))) : rows
    }
    const every = [...tests, ...[...equal].map(([field, value]) => test(field as keyof Row & string, value))]
    if (keys && !alternatives.length)
      return table.pick(keys).filter((row) => every.every((meets) => meets(row)))
    // The keys are one condition among the others here, so a row outside them can still come in by
    // an alternative.
    if (keys) every.push((row) => keys.has(this.keyOf(row)))
    return table
      .all()
      .filter((row) => every.every((meets) => meets(row)) || alternatives.some((meets) => meets(row)))
  }
}

/**
 * Compares by `nameOf`, as the index does, so that both ways agree: 5 meets "5", but null doesn't
 * meet undefined.
 */
function test<Row extends object>(field: (keyof Row & string) | Test<Row>, condition: unknown): Test<Row> {
  if (typeof field === 'function') return field
  if (typeof condition === 'function') return (row) => Boolean(condition(row[field]))
  const wanted = nameOf(condition)
  return (row) => nameOf(row[field]) === wanted
}
