/**
 * A day at the office of a large school: an administrator goes by links from the start page through the fullest others, and
 * back, twenty times. How long the program is at work until each is drawn, and what stays behind.
 */
import { middle } from './openBench'
import { openProgram, type Metric } from './openProgram'

const rounds = 20
/** By then all is there that is kept on purpose. */
const warmUp = 3
/** What each page has only when it is there itself, and the milliseconds that the program may be at work for it. */
const pages = [
  { name: 'unpaid students', address: '/unpaid-students', content: '.head', limit: 250 },
  { name: 'payments of a month', address: '/payments', content: 'a[href="/payouts"]', limit: 500 },
  { name: '4,000 conversations', address: '/messenger', content: 'aside a', limit: 300 },
  { name: "the day's vehicles", address: '/vehicles/calendar', content: '.day:not(.unknown)', limit: 600 },
  { name: 'the fullest week', address: '/calendar', content: '.appointment', limit: 200 },
  { name: 'the directory', address: '/students', content: '.tree button', limit: 200 },
  { name: 'the start page', address: '/dashboard', content: 'a[href="/unpaid-students"]', limit: 200 },
]

const { page, url, tools, metrics, worked, slowness, grow, close } = await openProgram('office')

/** Waits until the page does nothing more, and leaves no work to the next one. */
async function rest() {
  let [before, now] = [0, await worked()]
  while (now - before > 10) {
    await page.waitForTimeout(200)
    ;[before, now] = [now, await worked()]
  }
}

/** What the browser itself needs to take in answers, some of which have megabytes. */
async function receive(addresses: string[]) {
  const start = await worked()
  await page.evaluate(async (addresses) => {
    const authorization = `Bearer ${localStorage.getItem('accessToken')}`
    const answers = addresses.map((address) => {
      const request = new XMLHttpRequest()
      request.open('GET', address)
      request.setRequestHeader('authorization', authorization)
      request.send()
      return new Promise((resolve) => request.addEventListener('loadend', resolve))
    })
    await Promise.all(answers)
  }, addresses)
  return (await worked()) - start
}

/** Milliseconds that the program is at work from the click until the page is drawn, as on a quiet machine. */
async function open({ address, content }: (typeof pages)[0]) {
  await page.evaluate(() => performance.clearResourceTimings())
  const start = await worked()
  await page.evaluate((link) => document.querySelector<HTMLElement>(link)!.click(), `a[href="${address}"]`)
  // What is still on its way has a skeleton. The test's own way to look would be part of the work.
  await page.waitForFunction(
    (content) =>
      document.querySelector(content) && !document.querySelector('main [role=status] > .d-sr-only'),
    `main ${content}`,
  )
  await page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn))))
  const time = (await worked()) - start
  const answers = await page.evaluate(() =>
    (performance.getEntriesByType('resource') as PerformanceResourceTiming[])
      .filter(({ initiatorType }) => initiatorType === 'xmlhttprequest')
      .map(({ name }) => name),
  )
  await rest()
  const own = (time - (await receive(answers))) / (await slowness())
  await rest()
  return own
}

// A week shows five instructors at most.
await page.evaluate(() => localStorage.setItem('activeTeachers', '[1,2,3,4,5]'))
// The directory greets each device once.
await page.evaluate(() => localStorage.setItem('openStudentsDirectoryTutorial', 'false'))
await page.goto(`${url}messenger`)
await grow(page.locator('aside .scroller'), 4000)
await open(pages.at(-1)!)

const times = pages.map((): number[] => [])
const kept: Record<Metric, number>[] = []
for (let round = 1; round <= rounds; round++) {
  for (const [index, step] of pages.entries()) times[index]!.push(await open(step))
  await tools.send('HeapProfiler.collectGarbage')
  kept.push(await metrics())
}
await close()

const grown = (metric: Metric) => kept.at(-1)![metric] - kept[warmUp - 1]![metric]
const figures = [
  // Of the later rounds, so that it shows when each takes longer than the one before.
  ...pages.map(({ name, limit }, index) => ({
    figure: `${name}, ms`,
    value: Math.round(middle(times[index]!.slice(rounds / 2))),
    limit,
  })),
  { figure: 'memory left behind, kB', value: Math.round(grown('JSHeapUsedSize') / 1000), limit: 5000 },
  // One in each round would be seventeen.
  { figure: 'elements left behind', value: grown('Nodes'), limit: 10 },
  { figure: 'listeners left behind', value: grown('JSEventListeners'), limit: 10 },
]
console.table(figures)
if (figures.some(({ value, limit }) => value > limit)) process.exitCode = 1
