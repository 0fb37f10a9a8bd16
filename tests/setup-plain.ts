import { afterEach, vi } from 'vitest'
import { I18n, loadFallback } from '@/locales/I18n'

await loadFallback()
I18n.language = 'de'

// The stores read the device's storage when they load; Node has none.
const items = new Map<string, string>()
vi.stubGlobal('localStorage', {
  getItem: (key: string) => items.get(key) ?? null,
  setItem: (key: string, value: string) => void items.set(key, String(value)),
  removeItem: (key: string) => void items.delete(key),
  clear: () => items.clear(),
  get length() {
    return items.size
  },
  key: (index: number) => [...items.keys()][index] ?? null,
} satisfies Storage)

afterEach(() => localStorage.clear())
