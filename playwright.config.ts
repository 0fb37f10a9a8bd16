import { availableParallelism } from 'node:os'
import { defineConfig, devices } from '@playwright/test'
import { launchOptions } from './scripts/browser.mjs'
import './tests/journeys/clock'
import type { Options } from './tests/journeys/support'

// The stories count days as the browser does.
process.env.TZ = 'Europe/Berlin'

const port = Number(process.env.PORT ?? 4173)
const target = '--bypass-lock --outDir node_modules/.cache/journeys'
const use = {
  launchOptions,
  baseURL: `http://localhost:${port}`,
  locale: 'de-DE',
  timezoneId: 'Europe/Berlin',
  actionTimeout: 30_000,
}
// Moving parts are waited for: only phones have them.
const desktop = {
  ...use,
  viewport: { width: 1440, height: 900 },
  contextOptions: { reducedMotion: 'reduce' as const },
}

export default defineConfig<Options>({
  testDir: 'tests/journeys',
  fullyParallel: true,
  workers: Number(process.env.WORKERS) || Math.min(6, availableParallelism()),
  timeout: 600_000,
  // A busy machine may be late once; the report names such a test as flaky.
  retries: 1,
  expect: { timeout: 30_000, toPass: { timeout: 60_000 } },
  reporter: [['list']],
  projects: [
    { name: 'desktop', use: desktop },
    { name: 'phone', use: { ...devices['Pixel 7'], ...use } },
    // Real ones take their time: the answer comes after the news of it, or long before.
    ...(['reads', 'answers', 'news'] as const).map((slow) => ({
      name: `slow ${slow}`,
      grep: new RegExp(process.env.SLOW ? '' : `@slow-${slow}`),
      use: { ...desktop, slow },
    })),
    // Other servers write the same answers in another form.
    { name: 'plain', grep: /@plain/, use: { ...devices['Pixel 7'], ...use, isPlain: true } },
  ],
  // A build of its own, in which Vue says what is wrong: a warning fails the journey that met it.
  webServer: {
    command: `npx vite build --logLevel warn ${target} && npx vite preview --config tests/journeys/vite.config.ts ${target}`,
    env: { PORT: String(port), NODE_ENV: 'development' },
    timeout: 180_000,
    port,
  },
})
