import { fileURLToPath, URL } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { playwright } from '@vitest/browser-playwright'
import vuetify from 'vite-plugin-vuetify'
import { defineConfig } from 'vitest/config'
import { launchOptions } from './scripts/browser.mjs'
import { packages } from './scripts/packages.ts'

// Where the clock changes twice a year, as it does for the driving schools.
process.env.TZ = 'Europe/Berlin'

// `*.test.ts` runs in Node; `*.browser.test.ts` runs in a real Chromium, because the widget kit needs one.
export default defineConfig({
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  // The settings of a real service stay out of tests.
  envDir: false,
  test: {
    // A busy machine may be late.
    testTimeout: 90_000,
    projects: [
      {
        extends: true,
        test: {
          name: 'plain',
          environment: 'node',
          include: ['{src,local-service,tests}/**/*.test.ts'],
          exclude: ['**/*.browser.test.ts', 'node_modules/**'],
          setupFiles: ['tests/setup-plain.ts'],
        },
      },
      {
        plugins: [vue(), vuetify({ autoImport: true })],
        extends: true,
        // Without this list a clean checkout finds packages half-way, reloads, and the running tests fail.
        optimizeDeps: {
          include: [...packages, 'vitest-browser-vue'],
        },
        test: {
          name: 'browser',
          include: ['src/**/*.browser.test.ts'],
          expect: { poll: { timeout: 10_000 } },
          retry: 1,
          setupFiles: ['tests/setup-browser.ts'],
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            // Nothing has to wait until something has moved to its place.
            provider: playwright({ launchOptions, contextOptions: { reducedMotion: 'reduce' } }),
            instances: [{ browser: 'chromium', viewport: { width: 1280, height: 800 } }],
          },
        },
      },
    ],
  },
})
