import { shallowRef } from 'vue'
import { write } from '@/helpers/questions'
import type { Answer } from '@/services/answers'
import { useLoad } from './useLoad'

type Send<T> = () => Promise<Pick<Answer<T>, 'data'> | false>
type Options = Parameters<typeof useLoad<unknown, []>>[2]
type Loaded<T> = Readonly<Record<'loading' | 'failed', boolean>> & {
  readonly value: T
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
  const { loading, failed, load, refresh } = useLoad(
    () => send(),
    (data: T) => change(() => data),
    options,
  )
  void load()
  return {
    get value() {
      return value.value
    },
    get loading() {
      return loading.value
    },
    get failed() {
      return failed.value
    },
    load: () => load(),
    refresh,
    change,
  }
}
