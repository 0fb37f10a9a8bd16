/**
 * What the device keeps for this program. Storage may be full, refused or hold something unreadable: then nothing is kept,
 * and each read gives what it gives on a new device.
 */
const keptIn = (open: () => Storage) => {
  function attempt<T>(use: (storage: Storage) => T): T | undefined {
    try {
      return use(open())
    } catch {
      return undefined
    }
  }
  const get = (key: string): string | null => attempt((storage) => storage.getItem(key)) ?? null

  return {
    get,
    flag: (key: string, otherwise = false): boolean =>
      otherwise ? get(key) !== 'false' : get(key) === 'true',
    oneOf: <T extends string>(key: string, values: readonly T[], otherwise: T): T =>
      values.find((value) => value === get(key)) ?? otherwise,
    /** A list of which the readable entries are given. */
    list: <T>(key: string, isEntry: (entry: unknown) => entry is T): T[] => {
      const list = attempt<unknown>(() => JSON.parse(get(key) ?? '[]'))
      return Array.isArray(list) ? list.filter(isEntry) : []
    },
    set: (key: string, value: unknown) =>
      void attempt((storage) =>
        storage.setItem(key, typeof value === 'string' ? value : JSON.stringify(value)),
      ),
    remove: (key: string) => void attempt((storage) => storage.removeItem(key)),
    clear: () => void attempt((storage) => storage.clear()),
  }
}

export const storage = keptIn(() => localStorage)
/** Ends with the window. */
export const windowStorage = keptIn(() => sessionStorage)
