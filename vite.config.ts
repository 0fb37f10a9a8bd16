import { fileURLToPath, URL } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vite'
import vuetify from 'vite-plugin-vuetify'
import { localService } from './local-service/plugin.ts'
import { packages } from './scripts/packages.ts'
import { slim } from './scripts/slim.ts'

const port = Number(process.env.PORT ?? 5173)

export default defineConfig({
  plugins: [vue(), vuetify({ autoImport: true }), localService(), slim()],
  resolve: { alias: { '@': fileURLToPath(new URL('./src', import.meta.url)) } },
  optimizeDeps: { include: packages },
  server: { port, strictPort: true },
  preview: { port, strictPort: true },
  build: { target: 'es2022', chunkSizeWarningLimit: 900 },
})
