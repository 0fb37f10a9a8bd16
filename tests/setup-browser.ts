import 'vuetify/styles/layers'
import { afterEach, beforeEach, expect, vi } from 'vitest'
import { config } from 'vitest-browser-vue'
import { createPinia, setActivePinia } from 'pinia'
import { loadFallback } from '@/locales/I18n'
import { UiTheme } from '@/theme'

await loadFallback()

// Components come up as in the program: with the widget kit and fresh stores.
beforeEach(() => {
  const pinia = createPinia()
  setActivePinia(pinia)
  config.global.plugins = [UiTheme, pinia]
  // Stand-ins for transitions would lie between the kit's elements and break their layout.
  config.global.stubs = { transition: false, 'transition-group': false }
  warnings.splice(0)
})

// A warning on the console is a fault that the test met, so it fails.
const warnings: string[] = []
for (const level of ['warn', 'error'] as const) {
  const write = console[level].bind(console)
  vi.spyOn(console, level).mockImplementation((...words: unknown[]) => {
    const text = words.map(String).join(' ')
    // Only says that the next frame goes on with it.
    if (!text.includes('ResizeObserver loop')) warnings.push(text)
    write(...words)
  })
}

afterEach(() => {
  localStorage.clear()
  expect(warnings).toEqual([])
})
