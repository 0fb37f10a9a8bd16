import { shallowRef } from 'vue'
import { write } from '@/helpers/questions'
import type { Answer } from '@/services/answers'
import { useLoad } from './useLoad'

type Send<T> = () => Promise<Pick<Answer<T>, 'data'> | false>
type Options = Parameters<typeof useLoad<unknown, []>>[2]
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
export function useLoaded<T>(send: Send<T>, initial?: undefined, options?: Options): Loaded<T | undefined>
export function useLoaded<T>(send: Send<T>, initial: NoInfer<T>, options?: Options): Loaded<T>
export function useLoaded<T>(send: Send<T>, initial?: T, options?: Options): Loaded<T | undefined> {
  const value = shallowRef(initial)
  const change = (to: (before: T | undefined) => T | undefined) =>
    write(value, () => void (value.value = to(value.value)))
  const request = useLoad(
    () => send(),
    (data: T) => change(() => data),
    options,
  )
  const load = () => request.load()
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
