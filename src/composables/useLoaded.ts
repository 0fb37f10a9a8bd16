import { shallowRef } from 'vue'
import { write } from '@/helpers/questions'
import type { Answer } from '@/services/answers'
import { useLoad } from './useLoad'

type Send<T, Query> = (query: NoInfer<Query>) => Promise<Pick<Answer<T>, 'data'> | false>
type Options<Query> = Parameters<typeof useLoad<unknown, [Query | undefined]>>[2] & {
  /** The filters above it. They act with `load`, and whatever is chosen afterwards not before the next one. */
  query?: () => Query
}
type Loaded<T> = Readonly<Record<'loading' | 'failed', boolean>> & {
  readonly value: T
  /** What `Faces` shows of it: `<faces v-bind="sales.faces">`. Where emptiness is another one, `:is-empty` says so. */
  readonly faces: { busy: boolean; failed: boolean; isEmpty: boolean; onRetry: () => unknown }
  load: () => Promise<boolean>
  /** Asks for it again, quietly. */
  refresh: () => void
  /** For what becomes known of it otherwise: no answer that is on its way takes this back. */
  change: (to: (value: T) => T) => void
}

/**
 * One value that a screen loads at once and keeps by itself:
 *
 *     const sales = useLoaded(SchoolApi.sales, []) // sales.value, sales.loading, sales.failed, sales.load()
 */
export function useLoaded<T, Query = undefined>(
  send: Send<T, Query>,
  initial?: undefined,
  options?: Options<Query>,
): Loaded<T | undefined>
export function useLoaded<T, Query = undefined>(
  send: Send<T, Query>,
  initial: NoInfer<T>,
  options?: Options<Query>,
): Loaded<T>
export function useLoaded<T, Query>(
  send: Send<T, Query | undefined>,
  initial?: T,
  { query, ...options }: Options<Query> = {},
): Loaded<T | undefined> {
  const value = shallowRef(initial)
  const change = (to: (before: T | undefined) => T | undefined) =>
    write(value, () => void (value.value = to(value.value)))
  const request = useLoad(
    (asked: Query | undefined) => send(asked),
    (data: T) => change(() => data),
    options,
  )
  const load = () => request.load(query?.())
  void load()
  return {
    get value() {
      return value.value
    },
    get loading() {
      return request.loading.value
    },
    get failed() {
      return request.failed.value
    },
    get faces() {
      return {
        busy: request.loading.value,
        failed: request.failed.value,
        isEmpty: Array.isArray(value.value) ? !value.value.length : !value.value,
        onRetry: load,
      }
    },
    load,
    refresh: request.refresh,
    change,
  }
}
