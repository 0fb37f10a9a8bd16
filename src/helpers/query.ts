import type { LocationQuery } from 'vue-router'
import { groupBy } from './lists'

/** Each text, number or null with its key, which names its place in lists and records in brackets. */
function pairsOf(
  value: unknown,
  placeOf: (index: string) => string,
  key = '',
): [key: string, value: unknown][] {
  if (typeof value !== 'object' || value === null) return value === undefined ? [] : [[key, value]]
  return Object.entries(value).flatMap(([name, member]) => {
    const place = Array.isArray(value) ? placeOf(name) : name
    return pairsOf(member, placeOf, key ? `${key}[${place}]` : place)
  })
}

/** Addresses stay readable: only what would end a value, or be read as something else, is encoded. */
const encode = (text: unknown) => String(text).replace(/[%&#+]/g, encodeURIComponent)

export const stringifyQuery = (query: object = {}) =>
  pairsOf(query, (index) => index)
    .map(([key, value]) => `${encode(key)}=${encode(value ?? '')}`)
    .join('&')

/** The query of a request: lists as `key[]` once per element, records in brackets, nothing for null. */
export const requestQuery = (params: object) =>
  pairsOf(params, () => '')
    .filter(([, value]) => value !== null)
    .map(([key, value]) => `${encodeURIComponent(key)}=${encodeURIComponent(String(value))}`)
    .join('&')

type Found = [path: string[], value: string]

function membersOf(found: Found[]) {
  return Array.from(
    groupBy(found, ([[name = '']]) => name),
    ([name, own]) => [name, valueOf(own.map(([path, value]) => [path.slice(1), value]))] as const,
  )
}

function valueOf(found: Found[]): unknown {
  const texts = found.filter(([path]) => !path.length).map(([, text]) => text)
  if (texts.length) return texts.length > 1 ? texts : texts[0]
  const members = membersOf(found)
  const isList = members.every(([name]) => /^\d*$/.test(name))
  return isList ? members.flatMap(([name, value]) => (name ? [value] : value)) : Object.fromEntries(members)
}

/** Reads what `stringifyQuery` writes, and lists as `key[]` or a key that comes again. */
export function parseQuery(query: string) {
  const found = Array.from(
    new URLSearchParams(query),
    // Anybody can write an address: it nests no deeper than ours, and names nothing that each object has.
    ([key, value]): Found => [key.replaceAll(']', '').split('[', 6), value],
  ).filter(([path]) => !path.some((name) => name in Object.prototype))
  return Object.fromEntries(membersOf(found)) as LocationQuery
}

/** An id in the path of a route: `/students/:id${anyId}`. */
export const anyId = '([1-9]\\d{0,14})'
const id = new RegExp(`^${anyId}$`)

/** The id that an address names. Anything but a whole number would lead a request to another path. */
export const idIn = (value: unknown): number | undefined =>
  id.test(String(value)) ? Number(value) : undefined
