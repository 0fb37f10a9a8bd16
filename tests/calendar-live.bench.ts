/**
 * What the hand feels in a full calendar: for how long the page answers nothing while an appointment is dragged over 400
 * others or to another vehicle, and while a colleague copies the weeks of all instructors.
 */
import { addDays, format, getISOWeek, getISOWeekYear, startOfISOWeek } from 'date-fns'
import { chromium, type Locator } from 'playwright'
import { build, preview } from 'vite'
import { launchOptions } from '../scripts/browser.mjs'

const monday = startOfISOWeek(new Date())
/** Milliseconds of a frame. */
const limit = 16
const rounds = 5

const outDir = 'node_modules/.cache/calendar-live'
await build({ build: { outDir }, logLevel: 'error' })
const server = await preview({ build: { outDir }, preview: { port: 0 }, logLevel: 'error' })
const url = server.resolvedUrls!.local[0]!
const browser = await chromium.launch(launchOptions)
const context = await browser.newContext({ viewport: { width: 1600, height: 1000 } })
await context.addCookies([{ name: 'school', value: 'bench', url }])
await context.request.post(`${url}local/school`, { data: { size: 'large' } })
const page = await context.newPage()

/** The longest time between two moments at which the page could have answered. */
async function silence(work: () => Promise<unknown>) {
  const measure = await page.evaluateHandle(() => {
    const measure = { longest: 0, isOver: false }
    const { port1, port2 } = new MessageChannel()
    let last = performance.now()
    port1.onmessage = () => {
      const now = performance.now()
      measure.longest = Math.max(measure.longest, now - last)
      last = now
      if (!measure.isOver) port2.postMessage('')
    }
    port2.postMessage('')
    return measure
  })
  await work()
  return measure.evaluate((measure) => {
    measure.isOver = true
    return measure.longest
  })
}

await page.goto(`${url}login`)
await page.locator('input[name=username]').fill('admin')
await page.locator('input[name=password]').fill('fahrschule')
await page.keyboard.press('Enter')
await page.getByRole('banner').waitFor()
const token = await page.evaluate(
  (day) => {
    localStorage.setItem(
      'activeTeachers',
      JSON.stringify(Array.from({ length: 60 }, (_, index) => index + 1)),
    )
    localStorage.setItem('calendarLayout', 'LAYOUT_DAY')
    localStorage.setItem('calendarActiveDate', day)
    return localStorage.getItem('accessToken')
  },
  format(addDays(monday, 2), 'yyyy-MM-dd'),
)
await page.goto(`${url}calendar`)
const boxes = page.locator('.appointment')
await boxes.nth(300).waitFor({ state: 'attached' })
await page.waitForTimeout(1000)

/** The best round: whatever else the machine does can only slow it down. */
function tell(what: string, silences: number[]) {
  const ms = Math.min(...silences)
  console.log(`${what}: no answer for ${ms.toFixed(0)} ms at most (limit ${limit}, a frame)`)
  if (ms > limit) process.exitCode = 1
}

/** Takes a box in the middle of the window over all others, and back where it was, so that nothing is sent. */
async function drag(boxes: Locator) {
  const { x, y } = await boxes.evaluateAll((all) => {
    // The grid opens at the present hour, which may be at night.
    all[Math.floor(all.length / 2)]!.scrollIntoView({ block: 'center', inline: 'center' })
    const places = all.map((box) => box.getBoundingClientRect())
    const { left, top } = places.find(({ left, top }) => left > 700 && top > 300 && top < 600)!
    return { x: left + 5, y: top + 20 }
  })
  const dragging: number[] = []
  for (let round = 0; round < rounds; round++) {
    await page.mouse.move(x, y)
    dragging.push(
      await silence(async () => {
        await page.mouse.down()
        for (let step = 1; step <= 100; step++)
          await page.mouse.move(x + 3 * step, y + 200 * Math.sin(step / 10))
      }),
    )
    await page.mouse.move(x, y)
    await page.mouse.up()
    await page.waitForTimeout(500)
  }
  tell(`dragging over ${await boxes.count()} boxes`, dragging)
}
await drag(boxes)

let copies = 0
const copying: number[] = []
for (let round = 0; round < rounds; round++)
  copying.push(
    await silence(async () => {
      const answer = await context.request.post(`${url}api/v1/appointments/week-copy`, {
        headers: { authorization: `Bearer ${token}` },
        data: {
          copyForNrOfWeeks: 2,
          nrOfWeek: getISOWeek(monday),
          year: getISOWeekYear(monday),
          eventTypes: ['OFFTIME'],
          exceptedDays: [],
        },
      })
      copies = ((await answer.json()) as { items: unknown[] }).items.length
      await page.waitForTimeout(2000)
    }),
  )
tell(`${copies} appointments that a colleague copies`, copying)

await page.goto(`${url}vehicles/calendar`)
const lessons = page.locator('[data-vehicle] .vehicle-appointment')
await lessons.nth(100).waitFor({ state: 'attached' })
await page.waitForTimeout(1000)
await drag(lessons)

await browser.close()
await server.close()
