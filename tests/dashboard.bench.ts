/**
 * The administrator's start page of a large school: for how long the page is at work at a stretch while the answers come, the
 * last of which brings 4,000 students, and when another day with 250 appointments is shown.
 */
import { openProgram } from './openProgram'

const { page, measure, close } = await openProgram('dashboard')
const entry = (path: string) => page.locator(`a[href="${path}"]`).first()
const days = page.getByRole('main').locator('button[aria-pressed]')

const leave = () => entry('/teachers').click()
await leave()
await measure(
  'the start page after its last answer',
  async () => {
    const students = page.waitForResponse(/filters=s%2Cv/)
    await entry('/dashboard').click()
    await (await students).finished()
    await page.waitForTimeout(1000)
  },
  { after: leave, limit: 200 },
)

await entry('/dashboard').click()
await days.first().waitFor()
await page.waitForTimeout(3000)
let day = 0
await measure(
  'another day',
  async () => {
    await days.nth(++day % 5).click()
    await page.waitForTimeout(500)
  },
  { limit: 50 },
)
await close()
