import { chromium, type Locator } from 'playwright'
import { build, preview } from 'vite'
import { launchOptions } from '../scripts/browser.mjs'
import { middle } from './openBench'

/** Milliseconds. */
const frame = 16
const rounds = 5
/** Milliseconds in which a quiet machine draws the lines of `slowness`. */
const usual = 46

export type Metric = 'ThreadTime' | 'JSHeapUsedSize' | 'Nodes' | 'JSEventListeners'

interface Point {
  x: number
  y: number
}

interface TraceEvent {
  pid: number
  tid: number
  /** Microseconds on the processor. */
  tdur?: number
  args: { name?: string }
}

/** Builds the program as it is shipped, and signs in to a large school, in order to measure what the hand feels. */
export async function openProgram(name: string) {
  const outDir = `node_modules/.cache/${name}`
  await build({ build: { outDir }, logLevel: 'error' })
  const server = await preview({ build: { outDir }, preview: { port: 0 }, logLevel: 'error' })
  const url = server.resolvedUrls!.local[0]!
  const browser = await chromium.launch(launchOptions)
  const context = await browser.newContext({ viewport: { width: 1600, height: 1000 } })
  await context.addCookies([{ name: 'school', value: 'bench', url }])
  await context.request.post(`${url}local/school`, { data: { size: 'large' } })
  const page = await context.newPage()
  await page.goto(`${url}login`)
  await page.locator('input[name=username]').fill('admin')
  await page.locator('input[name=password]').fill('fahrschule')
  await page.keyboard.press('Enter')
  await page.getByRole('banner').waitFor()
  const authorization = `Bearer ${await page.evaluate(() => localStorage.getItem('accessToken'))}`

  const tools = await context.newCDPSession(page)
  await tools.send('Performance.enable', { timeDomain: 'threadTicks' })
  async function metrics() {
    const { metrics } = await tools.send('Performance.getMetrics')
    return Object.fromEntries(metrics.map(({ name, value }) => [name, value])) as Record<Metric, number>
  }
  /** Milliseconds of the page on the processor, so that it doesn't count what else the machine does. */
  const worked = async () => 1000 * (await metrics()).ThreadTime

  /** How many times as long as on a quiet machine drawing takes just now: what others do there slows down every processor. */
  async function slowness() {
    const start = await worked()
    await page.evaluate(() => {
      const frame = document.body.appendChild(document.createElement('iframe'))
      const { body } = frame.contentDocument!
      for (let line = 0; line < 3000; line++)
        body.appendChild(document.createElement('p')).append(`Row ${line}`)
      void body.offsetHeight
      frame.remove()
    })
    return ((await worked()) - start) / usual
  }

  /**
   * Milliseconds that the page is at work at a stretch, drawing included, and can't answer. Only its own time on the processor
   * counts, not what else the machine does.
   */
  async function longestTask(work: () => Promise<unknown>) {
    await browser.startTracing(page, { categories: ['toplevel'] })
    await work()
    const { traceEvents } = JSON.parse(String(await browser.stopTracing())) as { traceEvents: TraceEvent[] }
    const threadOf = ({ pid, tid }: TraceEvent) => `${pid}-${tid}`
    const pages = new Set(traceEvents.filter(({ args }) => args.name === 'CrRendererMain').map(threadOf))
    const tasks = traceEvents.filter((event) => pages.has(threadOf(event)))
    return Math.max(...tasks.map(({ tdur = 0 }) => tdur)) / 1000
  }

  /** The middle of some rounds, as a quiet machine would take. */
  async function measure(
    what: string,
    work: () => Promise<unknown>,
    { after, limit = frame }: { after?: () => Promise<unknown>; limit?: number } = {},
  ) {
    const tasks: number[] = []
    const slownesses: number[] = []
    while (tasks.length < rounds) {
      tasks.push(await longestTask(work))
      slownesses.push(await slowness())
      await after?.()
    }
    const ms = middle(tasks) / middle(slownesses)
    console.log(`${what}: no answer for ${ms.toFixed(0)} ms at most (limit ${limit})`)
    if (ms > limit) process.exitCode = 1
  }

  return {
    page,
    url,
    tools,
    metrics,
    worked,
    slowness,
    measure,
    /** What a colleague does meanwhile. */
    async ask<Result>(method: string, path: string, data?: object) {
      const answer = await context.request.fetch(`${url}api/v1${path}`, {
        method,
        data,
        headers: { authorization },
      })
      if (!answer.ok()) throw new Error(`${method} ${path}: ${answer.status()}`)
      return (await answer.json()) as Result
    },
    /** Where one of the boxes can be taken hold of, in the middle of the window. */
    placeOf: (boxes: Locator) =>
      boxes.evaluateAll((all): Point => {
        // The page opens at the present hour, which may be at night.
        all[Math.floor(all.length / 2)]!.scrollIntoView({ block: 'center', inline: 'center' })
        const places = all.map((box) => box.getBoundingClientRect())
        const { left, top } = places.find(({ left, top }) => left > 700 && top > 300 && top < 600)!
        return { x: left + 5, y: top + 20 }
      }),
    /** Scrolls down a list of the messenger until so many rows have come, and back to its top. */
    async grow(list: Locator, count: number) {
      const toEnd = (pane: Element) => (pane.scrollTop = pane.scrollHeight)
      while ((await list.evaluate(toEnd)) < 56 * count) await page.waitForTimeout(50)
      await list.evaluate((pane) => (pane.scrollTop = 0))
      await page.waitForTimeout(500)
    },
    /** The mouse goes over all that is around, and back to where it was pressed, so that nothing is sent. */
    async sweep(what: string, { x, y }: Point, { isPressed = true, limit = frame } = {}) {
      await page.mouse.move(x, y)
      await measure(
        what,
        async () => {
          if (isPressed) await page.mouse.down()
          for (let step = 1; step <= 100; step++)
            await page.mouse.move(x + 3 * step, y + 200 * Math.sin(step / 10))
        },
        {
          limit,
          after: async () => {
            await page.mouse.move(x, y)
            await page.mouse.up()
            await page.waitForTimeout(500)
            // What a press without a way has opened.
            await page.keyboard.press('Escape')
            await page.waitForTimeout(500)
          },
        },
      )
    },
    async close() {
      await browser.close()
      await server.close()
    },
  }
}
