import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { chromium } from 'playwright'
import { build, preview } from 'vite'
import vuetify from 'vite-plugin-vuetify'
import { launchOptions } from '../scripts/browser.mjs'

/** Builds the page of a bench, as it is shipped, and opens it. What it offers under `name` in the window can be called. */
export async function openBench<Bench extends Record<string, (argument: never) => Promise<unknown>>>(
  folder: string,
) {
  const outDir = mkdtempSync(join(tmpdir(), 'bench-'))
  const config = {
    configFile: false as const,
    root: fileURLToPath(new URL(folder, import.meta.url)),
    logLevel: 'error' as const,
    plugins: [vue(), vuetify({ autoImport: true })],
    resolve: { alias: { '@': fileURLToPath(new URL('../src', import.meta.url)) } },
    build: { outDir, emptyOutDir: true, chunkSizeWarningLimit: Infinity },
  }
  await build(config)
  const server = await preview({ ...config, preview: { port: 0 } })
  const browser = await chromium.launch(launchOptions)
  const page = await browser.newPage({ viewport: { width: 1600, height: 1000 } })
  page.on('pageerror', (error) => console.error(error))
  await page.goto(server.resolvedUrls!.local[0]!)
  await page.waitForFunction(() => 'bench' in window)

  return {
    run: <Name extends keyof Bench & string>(name: Name, argument?: Parameters<Bench[Name]>[0]) =>
      page.evaluate(
        ([name, argument]) => (window as unknown as { bench: Bench }).bench[name](argument as never),
        [name, argument] as const,
      ) as ReturnType<Bench[Name]>,
    async close() {
      await browser.close()
      await server.close()
      rmSync(outDir, { recursive: true })
    },
  }
}

export const middle = (values: number[]) =>
  values.toSorted((one, other) => one - other)[Math.floor(values.length / 2)] ?? 0
