import { fileURLToPath, URL } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vite'
import vuetify from 'vite-plugin-vuetify'
import { localService } from './local-service/plugin.ts'
import { breakpoints } from './scripts/breakpoints.ts'
import { bundles } from './scripts/bundles.ts'
import { packages } from './scripts/packages.ts'
import { preload } from './scripts/preload.ts'
import { settings } from './scripts/settings.ts'
import { slim } from './scripts/slim.ts'

const port = Number(process.env.PORT ?? 5173)

export default defineConfig(({ mode }) => ({
  // A build for a real service knows its addresses and keys. All else stays with the driving school on this machine.
  envPrefix: mode === 'service' ? 'VITE_' : 'LOCAL_',
  plugins: [
    vue(),
    vuetify({ autoImport: true }),
    localService(),
    settings(),
    preload(),
    breakpoints(),
    slim(),
    bundles(),
  ],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  // The phone projects hold pages, too: built ones.
  optimizeDeps: { include: packages, entries: 'index.html' },
  server: { port, strictPort: true },
  preview: { port, strictPort: true },
  build: {
    // iOS has all of it from 16.4 on, the oldest that `ios/` allows.
    target: 'es2022',
    chunkSizeWarningLimit: 900,
    // On a busy machine it would warn of slow plugins.
    rolldownOptions: { checks: { bundlerTimings: false } },
  },
}))
