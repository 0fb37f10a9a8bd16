import { shallowReactive } from 'vue'
import type { Fields, RawRecord, Reader, Relation, RowOf } from './fields'
import { Query } from './query'
import { Table, keyText, type Key } from './table'

export type Row = object

/** What one entity type declares beside its fields. */
interface Options<State extends object> {
  /** Field or fields that name a row; `id` unless said otherwise. */
  key?: string | readonly string[]
  /** Values of the type itself, such as a loading flag. */
  state?: () => State
}

interface Definition {
  readonly entity: string
  readonly fields: Fields
  readonly key: readonly string[]
  readonly indexedGetters: readonly string[]
  new (record?: RawRecord): Row
}

interface Registered {
  type: Definition
  table: Table<Row>
  values: [string, Fields[string] & { cast: (value: unknown) => unknown }][]
  relations: [string, Relation][]
}

const types = new Map<string, Registered>()
const states: (() => void)[] = []

/** Makes a type known under its name: relations and nested records find it there. */
export function register(type: unknown): Registered {
  const definition = type as Definition
  const known = types.get(definition.entity)
  if (known) return known
  const fields = Object.entries(definition.fields)
  const registered: Registered = {
    type: definition,
    table: new Table(),
    values: fields.filter((field): field is Registered['values'][number] => 'cast' in field[1]),
    relations: fields.filter((field): field is [string, Relation] => 'resolve' in field[1]),
  }
  types.set(definition.entity, registered)
  return registered
}

/** Values of a type itself, which go back to their start when everything is emptied. */
export function typeState<State extends object>(initial: () => State): State {
  const state = shallowReactive(initial())
  states.push(() => Object.assign(state, initial()))
  return state
}

/** Empties every type and sets the values of the types back, as after the start of the program. */
export function deleteAllEntities() {
  for (const { table } of types.values()) table.replaceAll([])
  for (const reset of states) reset()
}

const reader: Reader = {
  find: (type, key) =>
    key === null || key === undefined
      ? null
      : ((types.get(type)?.table.find(keyText(key)) as RawRecord | undefined) ?? null),
  match: (type, fields, values) => [
    ...((types.get(type)?.table.match(fields, values) as RawRecord[] | undefined) ?? []),
  ],
}

/** Relations of a row that was made from a record with nested ones and is not stored. */
const nested = Symbol('nested')
let withoutKey = 0

function keyOf(type: Definition, row: Row): string {
  const record = row as RawRecord
  const parts = type.key.map((field) => record[field])
  // A record without a key can be shown, but nothing can find it again.
  return parts.some((part) => part === null || part === undefined) ? `new-${++withoutKey}` : parts.join(',')
}

type Rows = Map<string, [string, Row][]>

/** Turns a record into a row, and the records nested in it into rows of their types. */
function collect(
  type: Definition,
  given: RawRecord,
  relations: readonly string[] | undefined,
  into: Rows,
): Row {
  const brought = register(type).relations.filter(([name]) => given[name])
  const record = brought.length ? { ...given } : given
  for (const [name] of brought) delete record[name]
  const row = new type(record) as RawRecord
  for (const [name, relation] of brought) {
    const other = types.get(relation.nested)
    if (!other || (relations && !relations.includes(name))) continue
    for (const unlinked of [given[name]].flat() as RawRecord[]) {
      const child = { ...unlinked }
      relation.link(row, child, type.entity)
      collect(other.type, child, undefined, into)
    }
  }
  const rows = into.get(type.entity) ?? []
  rows.push([keyOf(type, row), row])
  into.set(type.entity, rows)
  return row
}

function listOf(records: unknown): RawRecord[] {
  if (Array.isArray(records)) return records as RawRecord[]
  const isEmpty = !records || !Object.keys(records as object).length
  return isEmpty ? [] : [records as RawRecord]
}

export interface WriteOptions {
  /** The relations whose nested records are stored too; all when left out. */
  relations?: readonly string[]
}

type Given<T> = { readonly [K in keyof T]?: unknown } & object
type EntityClass<T> = abstract new (...args: never[]) => T

/** What every entity type can do; called on the type itself. */
interface Statics<State extends object> {
  readonly entity: string
  readonly fields: Fields
  readonly key: readonly string[]
  /**
   * Getters that a query may look up instead of computing them for every row. Only those that read nothing but the row's
   * own fields: an index does not notice when other data changes.
   */
  readonly indexedGetters: readonly string[]
  /** Values of the type itself, set directly. */
  readonly state: State
  /** The given records are all there are: every other row of the type, and of the types nested in them, goes. */
  create<T extends Row>(
    this: EntityClass<T>,
    records: Given<T> | readonly Given<T>[] | null | undefined,
    options?: WriteOptions,
  ): T[]
  /** Adds records; one whose key is stored replaces that row, and what it lacks takes its default. */
  insert<T extends Row>(
    this: EntityClass<T>,
    records: Given<T> | readonly Given<T>[] | null | undefined,
    options?: WriteOptions,
  ): T[]
  /** Changes the given fields of the rows that a key or a test names, or of each record's own row. */
  update<T extends Row>(this: EntityClass<T>, which: Key | ((row: T) => boolean), changes: Given<T>): T[]
  update<T extends Row>(this: EntityClass<T>, records: Given<T> | readonly Given<T>[]): T[]
  delete<T extends Row>(this: EntityClass<T>, which: Key | ((row: T) => boolean)): void
  deleteAll(): void
  find<T extends Row>(this: EntityClass<T>, key: Key | null | undefined): T | null
  findIn<T extends Row>(this: EntityClass<T>, keys: readonly Key[]): T[]
  all<T extends Row>(this: EntityClass<T>): T[]
  query<T extends Row>(this: EntityClass<T>): Query<T>
}

interface EntityBase<F extends Fields, State extends object> extends Statics<State> {
  /** A row of its own, with all getters, that no query finds. */
  new (record?: Given<RowOf<F>>): RowOf<F>
}

/**
 * Declares an entity type: its name, its fields with their kinds and defaults, its relations.
 *
 *     export class Office extends Entity('offices', { id: value<number | null>(null), city: text() }) {}
 */
export function Entity<F extends Fields, State extends object = Record<never, never>>(
  entity: string,
  fields: F,
  options: Options<State> = {},
): EntityBase<F, State> {
  const { key = 'id', state } = options
  const values = Object.entries(fields).flatMap(([name, field]) =>
    'cast' in field ? [[name, field.cast] as const] : [],
  )
  const relations = Object.entries(fields).flatMap(([name, field]) =>
    'resolve' in field ? [[name, field] as const] : [],
  )
  const ownRelations = relations.filter(([, { type, nested }]) => type === nested)
  const blank = Object.fromEntries(values.map(([name]) => [name, undefined]))
  const isValue = new Set(values.map(([name]) => name))

  class Base {
    static readonly entity = entity
    static readonly fields = fields
    static readonly key = typeof key === 'string' ? [key] : key
    static readonly indexedGetters: readonly string[] = []
    static readonly state = typeState(state ?? (() => ({}) as State));
    declare [nested]?: RawRecord

    constructor(record: RawRecord = {}) {
      // Some thousand rows are made at once. Copying an object that has all fields is twice as fast as adding field
      // after field, because the engine keeps the copies in its compact form.
      const row: RawRecord = { ...blank }
      for (const [name, cast] of values) row[name] = cast(record[name])
      Object.setPrototypeOf(row, new.target.prototype as object)
      for (const [name, { type, count }] of ownRelations) {
        const other = types.get(type)?.type
        if (!other || !record[name]) continue
        const related = record[name] as RawRecord | RawRecord[]
        const rows = (row as Base)[nested] ?? ((row as Base)[nested] = {})
        rows[name] =
          count === 'many'
            ? [related].flat().map((child) => new other(child))
            : new other(related as RawRecord)
      }
      return row as unknown as Base
    }

    static create(records: unknown, { relations }: WriteOptions = {}) {
      const into: Rows = new Map([[this.entity, []]])
      const stored = listOf(records).map((record) =>
        collect(this as unknown as Definition, record, relations, into),
      )
      for (const [name, rows] of into) types.get(name)?.table.replaceAll(rows)
      return stored
    }

    static insert(records: unknown, { relations }: WriteOptions = {}) {
      const into: Rows = new Map()
      const stored = listOf(records).map((record) =>
        collect(this as unknown as Definition, record, relations, into),
      )
      for (const [name, rows] of into) types.get(name)?.table.put(rows)
      return stored
    }

    static update(which: unknown, changes?: RawRecord) {
      const { table, type } = register(this)
      const changed = (
        changes
          ? (typeof which === 'function'
              ? table.keysWhere(which as (row: Row) => boolean)
              : [keyText(which)]
            ).map((key) => [key, changes] as const)
          : listOf(which).map((record) => [keyOf(type, record), record] as const)
      ).flatMap(([key, changes]): [string, Row][] => {
        const old = table.peek(key)
        if (!old) return []
        const row = Object.assign(Object.create(type.prototype as object) as RawRecord, old)
        for (const [name, cast] of values) if (name in changes) row[name] = cast(changes[name])
        return [[key, row]]
      })
      table.put(changed)
      return changed.map(([, row]) => row)
    }

    static delete(which: unknown) {
      const { table } = register(this)
      table.remove(
        typeof which === 'function' ? table.keysWhere(which as (row: Row) => boolean) : [keyText(which)],
      )
    }

    static deleteAll() {
      register(this).table.replaceAll([])
    }

    static find(key: unknown) {
      return key === null || key === undefined ? null : register(this).table.find(keyText(key))
    }

    static findIn(keys: readonly Key[]) {
      return keys.flatMap((key) => this.find(key) ?? [])
    }

    static all() {
      return [...register(this).table.all()]
    }

    static query() {
      const { table, type } = register(this)
      return new Query(
        table,
        (field) => isValue.has(field) || type.indexedGetters.includes(field),
        (row) => keyOf(type, row),
      )
    }
  }

  for (const [name, relation] of relations) {
    Object.defineProperty(Base.prototype, name, {
      configurable: true,
      get(this: Base) {
        const { entity } = this.constructor as unknown as Definition
        return this[nested]?.[name] ?? relation.resolve(this as unknown as RawRecord, entity, reader)
      },
    })
  }
  // Rows are replaced, never changed: Vue need not wrap them.
  Object.defineProperty(Base.prototype, '__v_skip', { value: true })
  return Base as unknown as EntityBase<F, State>
}
