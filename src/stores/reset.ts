import type { PiniaPluginContext } from 'pinia'

const resets = new Set<() => void>()

/** Gives every store a `$reset` that also drops fields which came later, such as those of a service's record. */
export function resettable({ store, options }: PiniaPluginContext) {
  const initial = options.state
  if (!initial) {
    if (!Object.keys(store.$state).length) return
    throw new Error(`Signing out could not empty the store "${store.$id}": declare it with "state: () => …"`)
  }
  store.$reset = () =>
    store.$patch((state) => {
      const fresh = initial() as Record<string, unknown>
      for (const name of Object.keys(state)) if (!(name in fresh)) Reflect.deleteProperty(state, name)
      Object.assign(state, fresh)
    })
  resets.add(store.$reset)
}

/** The state before sign-in, in every store at once. */
export function resetStores() {
  for (const reset of resets) reset()
}
