import { parse, stringify } from 'qs'
import type { LocationQuery } from 'vue-router'

/** Addresses stay readable: only what would end a value, or be read as something else, is encoded. */
const encoder = (text: unknown) => String(text).replace(/[%&#+]/g, encodeURIComponent)

export const stringifyQuery = (query: object = {}) => stringify(query, { encoder, skipNulls: false })

/** Without the higher limits a list of more than 20 items would come back as a record, and a long one cut off. */
export const parseQuery = (query: string) =>
  parse(query, { ignoreQueryPrefix: true, arrayLimit: 10_000, parameterLimit: 10_000 }) as LocationQuery

/** The query of a request: lists as `key[]` once per element, records in brackets, nothing for null. */
export const requestQuery = (params: object) =>
  stringify(params, { arrayFormat: 'brackets', skipNulls: true })

/** An id in the path of a route: `/students/:id${anyId}`. */
export const anyId = '([1-9]\\d{0,14})'
const id = new RegExp(`^${anyId}$`)

/** The id that an address names. Anything but a whole number would lead a request to another path. */
export const idIn = (value: unknown): number | undefined =>
  id.test(String(value)) ? Number(value) : undefined
