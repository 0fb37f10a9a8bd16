import { parse, stringify } from 'qs'
import type { LocationQuery, LocationQueryRaw } from 'vue-router'

/** Addresses stay readable: only what would end a value, or be read as something else, is encoded. */
const encoder = (text: unknown) => String(text).replace(/[%&#+]/g, encodeURIComponent)

export const stringifyQuery = (query: LocationQueryRaw = {}) =>
  stringify(query, { encoder, skipNulls: false })

export const parseQuery = (query: string) => parse(query, { ignoreQueryPrefix: true }) as LocationQuery

/** The query of a request: lists as `key[]` once per element, records in brackets, nothing for null. */
export const requestQuery = (params: object) =>
  stringify(params, { arrayFormat: 'brackets', skipNulls: true })
