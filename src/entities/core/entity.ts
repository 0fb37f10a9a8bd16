import { reactive } from 'vue'
import { write } from '@/helpers/questions'
import type { Fields, RawRecord, Reader, RecordOf, Relation, RelationsOf, RowOf } from './fields'
import { Query } from './query'
import { Rows } from './rows'
import { Table, keyText, type Key } from './table'

export type Row = object

/** What one entity type declares beside its fields. */
interface Options<F extends Fields, State extends object, Getters extends object> {
  /** Field or fields that name a row; `id` unless said otherwise. */
  key?: string | readonly string[]
  /** Values of the type itself, such as a loading flag. */
  state?: () => State
  /**
   * The relations whose nested records are stored as rows of their types; all when left out. The others give their row
   * the key alone: a record that holds its teacher's name must not replace the teacher.
   */
  relations?: readonly RelationsOf<F>[]
  /** A class with the getters that several types share; it declares the fields that they read. */
  getters?: new () => Getters
}

interface Definition {
  readonly entity: string
  readonly key: readonly string[]
  readonly indexedGetters: readonly string[]
  readonly relations: readonly (readonly [name: string, relation: Relation, isStored: boolean])[]
  /** The row of a record, without what is nested in it. What it lacks comes from the row that it continues. */
  rowOf(record: RawRecord, old?: RawRecord): Row
  new (record?: RawRecord): Row
}

interface Registered {
  type: Definition
  table: Table<Row>
}

const types = new Map<string, Registered>()
const states: (() => void)[] = []

/** Makes a type known under its name: relations and nested records find it there. */
export function register(type: unknown): Registered {
  const definition = type as Definition
  let known = types.get(definition.entity)
  if (!known) types.set(definition.entity, (known = { type: definition, table: new Table() }))
  return known
}

/** Values of a type itself, which go back to their start when everything is emptied. */
export function typeState<State extends object>(initial: () => State): State {
  const state = reactive(initial()) as State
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
  match: (type, fields, values) =>
    (types.get(type)?.table.match(fields, values) as RawRecord[] | undefined) ?? [],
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

type Found = Map<string, [string, Row][]>

/** The records that a record itself carries; the relations of a row are getters and no part of it. */
function nestedIn(record: RawRecord, name: string): RawRecord[] {
  return Object.hasOwn(record, name) && record[name] ? ([record[name]].flat() as RawRecord[]) : []
}

/** Turns a record into a row, and the records nested in it into rows of their types. */
function collect(type: Definition, record: RawRecord, into: Found, merges: boolean): Row {
  const old = merges ? types.get(type.entity)?.table.peek(keyOf(type, record)) : undefined
  const row = type.rowOf(record, old as RawRecord | undefined)
  for (const [name, relation, isStored] of type.relations)
    for (const unlinked of nestedIn(record, name)) {
      const child = { ...unlinked }
      relation.link(row as RawRecord, child, type.entity)
      const other = isStored && types.get(relation.nested)
      if (other) collect(other.type, child, into, merges)
    }
  const rows = into.get(type.entity) ?? []
  rows.push([keyOf(type, row), row])
  into.set(type.entity, rows)
  return row
}

function listOf(records: unknown): RawRecord[] {
  if (Array.isArray(records)) return records as RawRecord[]
  const isEmpty = !records || !Object.keys(records).length
  return isEmpty ? [] : [records as RawRecord]
}

declare const typeName: unique symbol

/** Exists for the type checker alone: a licence is no teacher, though both have an id. */
interface Named<Name> {
  readonly [typeName]?: Name
}

type OneOrMore<T> = T | readonly T[]
type EntityClass<T> = abstract new (...args: never[]) => T

/** What every entity type can do; called on the type itself. */
interface Statics<Given extends object, F extends Fields, State extends object> {
  readonly entity: string
  readonly fields: F
  readonly key: readonly string[]
  /**
   * Getters that a query may look up instead of computing them for every row. Only those that read nothing but the row's
   * own fields: an index does not notice when other data changes.
   */
  readonly indexedGetters: readonly string[]
  /** Values of the type itself, set directly. */
  readonly state: State
  /** The given records are all there are: every other row of the type, and of the types nested in them, goes. */
  create<T extends Row>(this: EntityClass<T>, records: OneOrMore<Given> | null | undefined): T[]
  /** Adds records; one whose key is stored replaces that row, and what it lacks takes its default. */
  insert<T extends Row>(this: EntityClass<T>, records: OneOrMore<Given> | null | undefined): T[]
  /** As `insert`, but stored rows keep what the records lack: for lists that bring less than a page does. */
  merge<T extends Row>(this: EntityClass<T>, records: OneOrMore<Given> | null | undefined): T[]
  /** Changes the given fields of the rows that a key or a test names, or of each record's own row. */
  update<T extends Row>(this: EntityClass<T>, which: Key | ((row: T) => boolean), changes: Given): T[]
  update<T extends Row>(this: EntityClass<T>, records: OneOrMore<Given>): T[]
  delete<T extends Row>(this: EntityClass<T>, which: Key | ((row: T) => boolean)): void
  deleteAll(): void
  find<T extends Row>(this: EntityClass<T>, key: Key | null | undefined): T | null
  findIn<T extends Row>(this: EntityClass<T>, keys: readonly Key[]): T[]
  all<T extends Row>(this: EntityClass<T>): T[]
  query<T extends Row>(this: EntityClass<T>): Query<T>
  /** Some rows, for one screen; components take `useRows`. */
  rows<T extends Row>(this: EntityClass<T>): Rows<T>
}

interface EntityBase<
  Name extends string,
  F extends Fields,
  State extends object,
  Getters extends object,
> extends Statics<RecordOf<F> & Named<Name>, F, State> {
  /** A row of its own, with all getters, that no query finds. */
  new (record?: RecordOf<F> & Named<Name>): RowOf<F> & Getters & Named<Name>
}

/**
 * Declares an entity type: its name, its fields with their kinds and defaults, its relations.
 *
 *     export class Office extends Entity('offices', { id: value<number | null>(null), city: text() }) {}
 */
export function Entity<
  Name extends string,
  F extends Fields,
  State extends object = Record<never, never>,
  Getters extends object = Record<never, never>,
>(entity: Name, fields: F, options: Options<F, State, Getters> = {}): EntityBase<Name, F, State, Getters> {
  const { key = 'id', state, relations: stored, getters } = options
  const values = Object.entries(fields).flatMap(([name, field]) =>
    'cast' in field ? [[name, field.cast] as const] : [],
  )
  const relations = Object.entries(fields).flatMap(([name, field]) =>
    'resolve' in field ? [[name, field, !stored || stored.includes(name as RelationsOf<F>)] as const] : [],
  )
  const blank = Object.fromEntries(values.map(([name]) => [name, undefined]))
  const isValue = new Set(values.map(([name]) => name))

  class Base {
    static readonly entity: string = entity
    static readonly fields = fields
    static readonly key = typeof key === 'string' ? [key] : key
    static readonly relations = relations
    static readonly indexedGetters: readonly string[] = []
    static readonly state = typeState(state ?? (() => ({}) as State));
    declare [nested]?: RawRecord

    static rowOf(record: RawRecord, old?: RawRecord) {
      // Some thousand rows are made at once. Copying an object that has all fields is twice as fast as adding field
      // after field, because the engine keeps the copies in its compact form.
      const row: RawRecord = { ...blank }
      for (const [name, cast] of values)
        row[name] = old && record[name] === undefined ? old[name] : cast(record[name])
      return Object.setPrototypeOf(row, this.prototype) as Base
    }

    constructor(record: RawRecord = {}) {
      const row = new.target.rowOf(record)
      for (const [name, relation] of relations) {
        const other = types.get(relation.type)?.type
        const records = nestedIn(record, name)
        if (!other || !records.length || relation.type !== relation.nested) continue
        const rows = records.map((unlinked) => {
          const child = { ...unlinked }
          relation.link(row as unknown as RawRecord, child, new.target.entity)
          return new other(child)
        })
        row[nested] = { ...row[nested], [name]: relation.count === 'many' ? rows : rows[0] }
      }
      return row
    }

    private static collect(records: unknown, into: Found, merges = false) {
      const { type } = register(this)
      return listOf(records).map((record) => collect(type, record, into, merges))
    }

    static create(records: unknown) {
      // The type itself is replaced also when there is no record.
      const into: Found = new Map([[this.entity, []]])
      const rows = this.collect(records, into)
      for (const [name, replacing] of into) write(name, () => types.get(name)?.table.replaceAll(replacing))
      return rows
    }

    static insert(records: unknown) {
      const into: Found = new Map()
      const rows = this.collect(records, into)
      for (const [name, added] of into) write(name, () => types.get(name)?.table.put(added))
      return rows
    }

    static merge(records: unknown) {
      const merged = () => {
        const into: Found = new Map()
        return { rows: this.collect(records, into, true), into }
      }
      const { rows, into } = merged()
      for (const [name, added] of into) {
        let isRepeated = false
        write(name, () => {
          // Over an answer that came later, what the records lack is that answer's.
          types.get(name)?.table.put(isRepeated ? merged().into.get(name)! : added)
          isRepeated = true
        })
      }
      return rows
    }

    static update(which: unknown, changes?: RawRecord) {
      const { table, type } = register(this)
      return write(entity, () => {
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
      })
    }

    static delete(which: unknown) {
      const { table } = register(this)
      write(entity, () =>
        table.remove(
          typeof which === 'function' ? table.keysWhere(which as (row: Row) => boolean) : [keyText(which)],
        ),
      )
    }

    static deleteAll() {
      write(entity, () => register(this).table.replaceAll([]))
    }

    static find(key: unknown) {
      return key === null || key === undefined ? null : register(this).table.find(keyText(key))
    }

    static findIn(keys: readonly Key[]) {
      return keys.flatMap((key) => this.find(key) ?? [])
    }

    static all() {
      return register(this).table.all()
    }

    private static queryOf(table: Table<Row>) {
      const { type } = register(this)
      return new Query(
        table,
        (field) => isValue.has(field) || type.indexedGetters.includes(field),
        (row) => keyOf(type, row),
      )
    }

    static query() {
      return this.queryOf(register(this).table)
    }

    static rows() {
      const { table, type } = register(this)
      return new Rows({
        entity,
        table,
        keyOf: (row) => keyOf(type, row),
        queryOf: (part) => this.queryOf(part),
      })
    }
  }

  if (getters) Object.setPrototypeOf(Base.prototype, getters.prototype as object)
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
  return Base as unknown as EntityBase<Name, F, State, Getters>
}
