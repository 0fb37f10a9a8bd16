/**
 * The speed of the calendar's grid, as a ratio against a well-known calendar component that draws the same week in the same
 * run: machines differ, ratios hardly. Run by `npm run bench`.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { chromium } from 'playwright'
import { build, preview } from 'vite'
import vuetify from 'vite-plugin-vuetify'
import { launchOptions } from '../scripts/browser.mjs'

interface Result {
  draw: number
  change: number
  boxes: number
}
type Bench = Record<'drawOwn' | 'drawOther', (count: number) => Promise<Result>> & {
  idle: () => Promise<number>
}

const limit = 0.3
const rounds = 5

const outDir = mkdtempSync(join(tmpdir(), 'calendar-bench-'))
const config = {
  configFile: false as const,
  root: fileURLToPath(new URL('./calendar-bench', import.meta.url)),
  logLevel: 'error' as const,
  plugins: [vue(), vuetify({ autoImport: true })],
  resolve: { alias: { '@': fileURLToPath(new URL('../src', import.meta.url)) } },
  build: { outDir, emptyOutDir: true, chunkSizeWarningLimit: Infinity },
}
await build(config)
const server = await preview({ ...config, preview: { port: 0 } })
const browser = await chromium.launch(launchOptions)
const page = await browser.newPage({ viewport: { width: 1600, height: 1000 } })
await page.goto(server.resolvedUrls!.local[0]!)
await page.waitForFunction(() => 'drawOwn' in window)

const middle = (values: number[]) => values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? 0

for (const count of [300, 1500]) {
  const results = { drawOwn: [] as Result[], drawOther: [] as Result[] }
  const idle: number[] = []
  for (let round = 0; round < rounds; round++)
    for (const name of ['drawOwn', 'drawOther'] as const) {
      idle.push(await page.evaluate(() => (window as unknown as Bench).idle()))
      results[name].push(
        await page.evaluate(([name, count]) => (window as unknown as Bench)[name](count), [
          name,
          count,
        ] as const),
      )
    }
  const frame = middle(idle)
  const of = (list: Result[], figure: 'draw' | 'change') =>
    Math.max(middle(list.map((result) => result[figure])) - frame, 0)
  const [own, other] = [of(results.drawOwn, 'draw'), of(results.drawOther, 'draw')]
  const [ownChange, otherChange] = [of(results.drawOwn, 'change'), of(results.drawOther, 'change')]
  console.log(
    `${results.drawOwn[0]?.boxes} boxes: ${own.toFixed(0)} ms, ${(own / other).toFixed(2)} times the other calendar (${other.toFixed(0)} ms, limit ${limit}); one change ${ownChange.toFixed(1)} ms (${otherChange.toFixed(0)} ms)`,
  )
  if (own > limit * other) process.exitCode = 1
}

await browser.close()
await server.close()
rmSync(outDir, { recursive: true })
