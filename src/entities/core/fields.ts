import { amountOf } from '@/helpers/money'
import type { EntityTypes } from '../types'

/** How one field of a record is kept: what becomes of a value that a write brings, and of one that is missing. */
export interface Field<T, Given = T> {
  readonly cast: (value: unknown) => T
  /** Only a type: what a write may bring. */
  readonly given?: Given
}

/** `one` gives a row or null, `many` a list. The other type is named by its text, so types may refer to each other. */
export interface Relation<
  Name extends string = string,
  Count extends 'one' | 'many' = 'one' | 'many',
  Nested extends string = string,
> {
  readonly count: Count
  readonly type: Name
  /** The type of the records that the service nests under the relation's name. */
  readonly nested: Nested
  readonly resolve: Resolver
  /** Gives a nested record, or the row that brought it, the key that links both. */
  readonly link: (owner: RawRecord, record: RawRecord, ownerType: string) => void
}

export type RawRecord = Record<string, unknown>
type Resolver = (owner: RawRecord, ownerType: string, read: Reader) => unknown

/** What relations may ask of the tables. */
export interface Reader {
  find(type: string, key: unknown): RawRecord | null
  match(type: string, fields: string[], values: unknown[]): RawRecord[]
}

export type Fields = Record<string, Field<unknown, unknown> | Relation>

export type RowOf<F extends Fields> = {
  readonly [K in keyof F]: F[K] extends Field<infer T, unknown>
    ? T
    : F[K] extends Relation<infer Name, infer Count, infer Nested>
      ? Name extends keyof EntityTypes
        ? Count extends 'many'
          ? Related<Name, Nested>[]
          : EntityTypes[Name] | null
        : never
      : never
}

/** A record as a write takes it: fields of their kind or null, related records under the names of the relations. */
export type RecordOf<F extends Fields> = {
  readonly [K in keyof F]?: F[K] extends Field<unknown, infer Given> ? Given | null : object | null
}

/** What the service sends for a type: `Sent<typeof Child>`. */
export type Sent<Type extends { readonly fields: Fields }> = RecordOf<Type['fields']>

export type RelationsOf<F extends Fields> = {
  [K in keyof F]: F[K] extends Relation ? K : never
}[keyof F]

type Related<Name extends keyof EntityTypes, Nested> =
  Nested extends Exclude<keyof EntityTypes, Name>
    ? EntityTypes[Name] & { readonly pivot: EntityTypes[Nested] }
    : EntityTypes[Name]

type Initial<T> = T | (() => T)

function start<T>(initial: Initial<T>): () => T {
  if (typeof initial === 'function') return initial as () => T
  // Each row gets a list or object of its own: nobody can change the default for all. A deep clone of them would be most
  // of the time that thousands of rows take.
  if (Array.isArray(initial)) return () => [...(initial as unknown[])] as T
  if (typeof initial === 'object' && initial !== null) return () => ({ ...initial })
  return () => initial
}

/** Kept as it comes. Null takes the default: a list that the service leaves out is an empty one. */
export function value<T>(initial: Initial<T>): Field<T> {
  const first = start(initial)
  return { cast: (given) => (given as T | null | undefined) ?? first() }
}

/** The service sends null for texts that are not filled in: null takes the default, never the word "null". */
export function text(initial?: Initial<string>): Field<string>
export function text(initial: null): Field<string | null>
export function text(initial: Initial<string> | null = ''): Field<string | null> {
  const first = start(initial)
  return { cast: (given) => (given === undefined || given === null ? first() : String(given)) }
}

export function number(initial?: number): Field<number>
export function number<None extends null | ''>(initial: None): Field<number | None>
export function number(initial: number | null | '' = 0): Field<number | null | ''> {
  return {
    cast: (given) => {
      if (given === undefined) return initial
      if (typeof given === 'number') return given
      if (typeof given === 'boolean') return given ? 1 : 0
      return typeof given === 'string' ? parseFloat(given) || 0 : 0
    },
  }
}

/** Euros. The service sends some amounts as texts ("1234.50"): here each is a number, ready to be compared and added. */
export function money(): Field<number, number | string>
export function money(none: null): Field<number | null, number | string>
export function money(none: number | null = 0): Field<number | null, number | string> {
  return {
    cast: (given) =>
      given === undefined || given === null || given === '' ? none : amountOf(given as string | number),
  }
}

export function boolean(initial = false): Field<boolean> {
  return {
    cast: (given) => {
      if (given === undefined) return initial
      if (typeof given !== 'string') return given === true || (typeof given === 'number' && given !== 0)
      if (given === '') return false
      const whole = parseInt(given, 10)
      return Number.isNaN(whole) || whole !== 0
    },
  }
}

/** A key that the client makes itself when a record arrives without one. Others keep their kind, as fields that name them do. */
export function clientKey(): Field<string>
export function clientKey<T extends number>(): Field<T | string>
export function clientKey(): Field<unknown> {
  return value<unknown>(() => crypto.randomUUID())
}

/** The row of the other type whose key stands in `foreignKey`. */
export function belongsTo<N extends string>(type: N, foreignKey: string): Relation<N, 'one', N> {
  return {
    count: 'one',
    type,
    nested: type,
    resolve: (owner, _, read) => read.find(type, owner[foreignKey]),
    link: (owner, related) => {
      owner[foreignKey] ??= related.id
    },
  }
}

export interface Order {
  by: string
  descending?: boolean
}

function ordered(rows: RawRecord[], order?: Order) {
  if (!order) return rows
  const sign = order.descending ? -1 : 1
  return rows.sort((a, b) => sign * compare(a[order.by], b[order.by]))
}

/** The rows of the other type whose `foreignKey` holds this row's `id`, in the store's order or in one of their own. */
export function hasMany<N extends string>(
  type: N,
  foreignKey: string,
  order?: Order,
): Relation<N, 'many', N> {
  return {
    count: 'many',
    type,
    nested: type,
    resolve: (owner, _, read) => ordered(read.match(type, [foreignKey], [owner.id]), order),
    link: (owner, related) => {
      related[foreignKey] ??= owner.id
    },
  }
}

/** As `hasMany`, for a type that belongs to several others: `typeField` names the owner's type. */
export function morphMany<N extends string>(
  type: N,
  foreignKey: string,
  typeField: string,
  /** How the service calls the owner's type; by its entity name when left out. */
  ownerName?: string,
): Relation<N, 'many', N> {
  return {
    count: 'many',
    type,
    nested: type,
    resolve: (owner, ownerType, read) =>
      read.match(type, [foreignKey, typeField], [owner.id, ownerName ?? ownerType]),
    link: (owner, related, ownerType) => {
      related[foreignKey] ??= owner.id
      related[typeField] ??= ownerName ?? ownerType
    },
  }
}

/**
 * Rows linked through a pivot type that holds both keys; each comes with its pivot row as `pivot`. What the service nests
 * are the pivot rows: it sends the ratings of an evaluation, never the rated items.
 */
export function belongsToMany<N extends string, P extends string>(
  type: N,
  pivot: P,
  ownerKey: string,
  relatedKey: string,
): Relation<N, 'many', P> {
  return {
    count: 'many',
    type,
    nested: pivot,
    resolve: (owner, _, read) =>
      read.match(pivot, [ownerKey], [owner.id]).flatMap((link) => {
        const row = read.find(type, link[relatedKey])
        if (!row) return []
        const copy = Object.create(Object.getPrototypeOf(row) as object) as RawRecord
        return [Object.assign(copy, row, { pivot: link })]
      }),
    link: (owner, link) => {
      link[ownerKey] ??= owner.id
    },
  }
}

/** Rows reached through the rows of a type in between: `first` names this row there, `second` names that one here. */
export function hasManyThrough<N extends string, T extends string>(
  type: N,
  through: T,
  first: string,
  second: string,
): Relation<N, 'many', N> {
  return {
    count: 'many',
    type,
    nested: type,
    resolve: (owner, _, read) =>
      read.match(through, [first], [owner.id]).flatMap((between) => read.match(type, [second], [between.id])),
    link: () => {},
  }
}

const collator = new Intl.Collator('de', { numeric: true })

/** The order of lists: missing values last, numbers by size, texts as a German reader looks them up. */
export function compare(a: unknown, b: unknown): number {
  if (a === b) return 0
  if (a === null || a === undefined) return 1
  if (b === null || b === undefined) return -1
  if (typeof a === 'string' && typeof b === 'string') return collator.compare(a, b)
  return a < b ? -1 : a > b ? 1 : 0
}
