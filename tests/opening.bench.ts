/**
 * How long a slow phone takes to open the program: until one can type at the sign-in page, and from Enter to the start page.
 * Each is told as a ratio to the least that its line needs for what it carries.
 */
import { chromium, type CDPSession } from 'playwright'
import { build, preview } from 'vite'
import { launchOptions } from '../scripts/browser.mjs'

/** The line: milliseconds until an answer begins, and what it carries in one. */
const delay = 150
const bytesPerMs = 200
const processorSlowedBy = 4

async function measure(phone: CDPSession, step: () => Promise<unknown>) {
  let bytes = 0
  const count = ({ encodedDataLength }: { encodedDataLength: number }) => (bytes += encodedDataLength)
  phone.on('Network.loadingFinished', count)
  const start = performance.now()
  await step()
  const ms = performance.now() - start
  phone.off('Network.loadingFinished', count)
  return { ms, least: delay + bytes / bytesPerMs }
}

async function openOnce(url: string) {
  const browser = await chromium.launch(launchOptions)
  const page = await browser.newPage({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
  })
  const phone = await page.context().newCDPSession(page)
  await phone.send('Network.enable')
  await phone.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: delay,
    downloadThroughput: bytesPerMs * 1000,
    uploadThroughput: 94_000,
  })
  await phone.send('Emulation.setCPUThrottlingRate', { rate: processorSlowedBy })

  const username = page.locator('input[name=username]')
  const password = page.locator('input[name=password]')
  const typing = await measure(phone, async () => {
    await page.goto(url, { waitUntil: 'commit' })
    await username.click()
  })
  await username.pressSequentially('student', { delay: 100 })
  await password.click()
  await password.pressSequentially('fahrschule', { delay: 100 })
  const entering = await measure(phone, async () => {
    await password.press('Enter')
    await page.getByRole('banner').waitFor()
    await page.locator('main :is(h1, h2)').first().waitFor()
  })
  await browser.close()
  return { typing, entering }
}

const outDir = 'node_modules/.cache/opening'
await build({ build: { outDir }, logLevel: 'error' })
const server = await preview({ build: { outDir }, preview: { port: 0 }, logLevel: 'error' })
const runs: Awaited<ReturnType<typeof openOnce>>[] = []
for (let run = 0; run < 5; run++) runs.push(await openOnce(server.resolvedUrls!.local[0]!))
await server.close()

for (const [name, step, goal] of [
  ['until one can type at the sign-in page', 'typing', 4000],
  ['from Enter to the start page', 'entering', 3000],
] as const) {
  // The best run: whatever else the machine does can only slow it down.
  const { ms, least } = runs.map((run) => run[step]).sort((a, b) => a.ms - b.ms)[0]!
  console.log(
    `${name}: ${(ms / 1000).toFixed(1)} s (goal ${goal / 1000} s), ${(ms / least).toFixed(1)} times the network's least (${(least / 1000).toFixed(1)} s)`,
  )
  if (ms > goal) process.exitCode = 1
}
